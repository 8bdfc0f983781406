namespace Willowgate;

/// <summary>A page that lies beside the podium in the bag's place, or over another page of the role window.</summary>
public abstract class RoleSubPage : Component
{
    public void CloseThisUI()
    {
        if (Owner.Above<EquipPanel>() is { } page)
            page.CloseAllPnanel();
        else
            Owner.Active = false;
    }
}

/// <summary>The attributes of the hero or of a looked-up player.</summary>
public sealed class characterAttributePanel : RoleSubPage
{
    [Field] AttributeRow row = null!;

    /// <summary>A looked-up player has no bag to go back to.</summary>
    [Field] SceneObject back = null!;

    public static string GetAttrVal(int id, int value) => AttributeDefManager.GetPlayerAttributeVal(id, value);

    /// <summary>The rating at which the hero, at his level, would move at this speed.</summary>
    public static float Speed(float speed)
    {
        float surplus = (speed - 4) * 0.25f;
        return MathF.Floor((surplus * 1000 + surplus * Helpers.level * 6) / (1 - surplus * 3));
    }

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.playerDataEvent, _ => Draw());
        back.Active = !LookedAtPlayer.IsShown;
        Draw();
    }

    void Draw() => Rows.Fill(row, AttributeDefManager.GetShowAttrList(), static (row, attribute) =>
        row.Show(attribute.m_name, RangeText(attribute.m_id)));

    static string RangeText(int id) => Item.PairOf(id) is var (least, most) ? $"{ValueText(least)}-{ValueText(most)}" : ValueText(id);

    static string ValueText(int id) =>
        LookedAtPlayer.IsShown ? LookedAtPlayer.AttributeText(id) : GetAttrVal(id, Helpers.playerData.GetByBaseDataId(id));
}

public sealed class AttributeRow : Component
{
    [Field] Label title = null!;
    [Field] Label amount = null!;

    public void Show(string name, string value) => (title.Text, amount.Text) = (name, value);
}

/// <summary>The twelve zodiac pieces. Its slots draw themselves.</summary>
public sealed class ShengxiaoPanel : RoleSubPage;

/// <summary>The equipment and the gems of inner power, on two tabs.</summary>
public sealed class EquipmentUpdate : RoleSubPage
{
    const int EquipmentTab = 1, GemTab = 2;

    [Field] Toggle neigongequip = null!;
    [Field] Toggle neigognbaoshi = null!;
    [Field] SceneObject equipment = null!;
    [Field] SceneObject gems = null!;

    public void OpenNeigong(int type)
    {
        Owner.Active = true;
        neigongequip.SetQuietly(type != GemTab);
        neigognbaoshi.SetQuietly(type == GemTab);
        equipment.Active = type != GemTab;
        gems.Active = type == GemTab;
    }

    public void CloseNeigong() => CloseThisUI();

    protected override void OnEnabled() => OpenNeigong(EquipmentTab);
}

/// <summary>The four pieces of the god set, and what the set gives.</summary>
public sealed class GodEquipmentPanel : Component
{
    const int SetLevelText = 32000005;

    static readonly EquipPart[] s_parts = [EquipPart.hat, EquipPart.Assistant, EquipPart.SurfaceMai, EquipPart.Cloak];

    [Field] SceneObject noGMLev = null!;
    [Field] SceneObject bonus = null!;
    [Field] Label GMlev = null!;
    [Field] Label attibute = null!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.EquipmentChanged, Draw);
        Draw();
    }

    /// <summary>The lowest use level of the four; 0 while one is missing.</summary>
    static int SetLevel()
    {
        var pieces = s_parts.Select(LookedAtPlayer.ShownEquipment).OfType<Item>().ToList();
        return pieces.Count < s_parts.Length
            ? 0
            : pieces.Aggregate(0, (level, piece) => level == 0 ? piece.UseLevel : Math.Min(level, piece.UseLevel));
    }

    void Draw()
    {
        int level = SetLevel();
        int hundredths =
            Array.Find(Cells.Numbers(Helpers.globalVariable?.m_shenqi_taozhuang ?? "", least: 2), entry => entry[0] == level)?[1] ?? 0;
        noGMLev.Active = level < 1;
        bonus.Active = level >= 1;
        GMlev.Text = string.Format(null, Helpers.Language(SetLevelText), level);
        attibute.Text = $"{Maths.Text(hundredths / 100f)}%";
    }
}
