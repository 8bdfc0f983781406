namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UISiXiang : UIPanelBase<UIPanelControl, UIDataInfoBase>;

[Window(FullScreen = true)]
public sealed class UIZijue : UIPanelBase<UIPanelControl, UIDataInfoBase>;

/// <summary>Four lines with consecutive function ids behind four side tabs. Each opening begins with the first.</summary>
public abstract class FourLinesPage(int firstFunction, BottomRemindType reminder) : LadderPage
{
    [Field] protected List<Toggle> tabs = [];

    int _index;

    protected override int Function => firstFunction + _index;
    protected override BottomRemindType Reminder => reminder;

    protected override int RebirthsNeeded(GrowthStep next) => next.ConditionValue;

    protected override void OnEnabled()
    {
        if (!UIManager.instance.IsReturning)
            _index = 0;
        tabs[_index].SetQuietly(true);
        for (int i = 0; i < tabs.Count; i++)
            ((Label)tabs[i].Caption!).Text = FunctionDefManager.GetDataByID(firstFunction + i)?.m_name ?? "";
        base.OnEnabled();
    }

    protected void leftBtnClick(int index)
    {
        _index = index;
        Draw();
    }
}

public sealed class UISixiangUpLevel() : FourLinesPage(FirstFunction, BottomRemindType.SiXiang)
{
    public const int FirstFunction = 27;
}

public sealed class UIZijueUpLevel() : FourLinesPage(FirstFunction, BottomRemindType.Zijue)
{
    public const int FirstFunction = 31;
}

/// <summary>The role window's summary of four lines: sixiang, weapon souls or zijue.</summary>
public sealed class CharacterSiXiangPanel : GrowthPage
{
    [Field] List<int> funcId = [];
    [Field] List<GrowthStage> items = [];
    [Field] FunctionDetailTip detailTip = null!;
    [Field] SceneObject go = null!;
    [Field] string window = "";
    [Field] BottomRemindType reminder = BottomRemindType.None;

    protected override BottomRemindType Reminder => reminder;

    protected override void OnEnabled()
    {
        detailTip.Owner.Active = false;
        base.OnEnabled();
    }

    protected override void Draw()
    {
        go.Active = IsOwn;
        for (int i = 0; i < funcId.Count; i++)
            items[i].Show(funcId[i], Ladder.OfShown(funcId[i]).Level is > 0 and var level ? $"{level}阶" : "");
    }

    void ClickItem(int index)
    {
        int function = funcId[index];
        if (Array.Exists(WeaponSoul.All, soul => soul.Function(SoulLine.Stage) == function))
            detailTip.SetData([function, function + 1, function + 2]);
        else if (Ladder.OfShown(function).Current is { Level: > 0 } step && FunctionDefManager.GetDataByID(function) is { } row)
            detailTip.SetData($"{step.Level}阶{row.m_title}", row.m_base_map, step.Attributes);
    }

    void ClickGo() => UIManager.instance.OpenFromHere(window);
}
