namespace Willowgate;

/// <summary>Says that a step of some work is affordable, and switches that work's reminder on the main screen.</summary>
public abstract class WorkRedDot(BottomRemindType reminder) : RedDotBase
{
    /// <summary>The test alone, whether the function is unlocked or not.</summary>
    public abstract bool CheckRedPoint();

    public override void AddEvent()
    {
        base.AddEvent();
        Listen(UIEventEnum.BagReplaced, CheckRedState);
        Listen(UIEventEnum.EquipmentChanged, CheckRedState);
        Listen(UIEventEnum.StarUpResult, CheckRedState);
    }

    public override bool ShowRedDot(object[]? args) => base.ShowRedDot(args) && Remind(reminder, CheckRedPoint());
}

public sealed class RedDot_EquipForge() : WorkRedDot(BottomRemindType.None)
{
    public override RedDotType GetRedDotType() => RedDotType.Equip_Forge;
    public override bool CheckRedPoint() => WorkRule.Reroll.IsAnyAffordable();
    public override void OpenUI() => UIManager.instance.OpenUI<UIForge>();
}

public sealed class RedDot_EquipUpStar() : WorkRedDot(BottomRemindType.EquipUpStar)
{
    public override RedDotType GetRedDotType() => RedDotType.Equip_UpStar;
    public override bool CheckRedPoint() => WorkRule.StarUp.IsAnyAffordable();
    public override void OpenUI() => UIManager.instance.OpenUI<UIEquipUpStar>();
}

public sealed class RedDot_Hechengcheng() : WorkRedDot(BottomRemindType.Hecheng)
{
    /// <summary>The first detail type with an affordable recipe; 0 when there is none.</summary>
    public static int HechengType() => SynthesisDefManager.types.Values.SelectMany(details => details).FirstOrDefault(HasAffordableRecipe);

    public static bool HasAffordableRecipe(int detailType) =>
        SynthesisDefManager.GetItemsbyType(detailType).Any(recipe => SynthesisDefManager.IsMatEnough(recipe.m_material, notify: false));

    public override RedDotType GetRedDotType() => RedDotType.Hechengcheng;
    public override bool CheckRedPoint() => HechengType() > 0;
    public override void OpenUI() => UIManager.instance.OpenUI<UIZhongjiHecheng>().SetCommand($"{Math.Max(HechengType(), 1)}");
}
