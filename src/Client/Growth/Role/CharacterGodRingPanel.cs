using Page = Willowgate.CharacterDetailPanelType;

namespace Willowgate;

/// <summary>One of the six rings: a growth line, or with function 0 an item that is activated by wearing it.</summary>
sealed record GodRing(Page Page, RedDotType Dot, int Function, string Picture, int ItemId = 0)
{
    public const int Paralysis = 459, SuperParalysis = 460;

    public static readonly GodRing[] All =
    [
        new(Page.baoji, RedDotType.Character_SJ_bj, 47, "crit"), new(Page.mabi, RedDotType.Character_SJ_mb, 0, "stun", Paralysis),
        new(Page.kuangfeng, RedDotType.Character_SJ_kf, 48, "wind"), new(Page.hongmo, RedDotType.Character_SJ_hm, 49, "rainbow"),
        new(Page.hushen, RedDotType.Character_SJ_hs, 50, "guard"),
        new(Page.chaoma, RedDotType.Character_SJ_cmb, 0, "great", SuperParalysis),
    ];

    public string Frames { get; } = $"ring.{Picture}.1/ring.{Picture}.2/ring.{Picture}.3/ring.{Picture}.2";
    public string Cost => $"{ItemId},1";

    /// <summary>The super ring needs the plain one first.</summary>
    public bool CanActivate => (EquipMents.instance.GetEquipMentItem(EquipPart.MaBiKing)?.ItemID ?? 0) is var worn
        && (ItemId == Paralysis ? !IsActiveWith(worn) : worn == Paralysis) && SynthesisDefManager.IsMatEnough(Cost, notify: false);

    /// <summary>The super ring includes the plain one.</summary>
    public bool IsActiveWith(int wornItem) => wornItem == ItemId || wornItem == SuperParalysis;
}

/// <summary>The six ring pages of the role window.</summary>
public sealed class CharacterGodRingPanel : LadderPage, ISharedRolePage
{
    [Field] SceneObject discount = null!;
    [Field] SceneObject package = null!;

    GodRing Ring => Array.Find(GodRing.All, ring => ring.Page == Owner.Above<UICharacter>()?.detailPanelType) ?? GodRing.All[0];

    static int WornRing => LookedAtPlayer.ShownEquipment(EquipPart.MaBiKing)?.ItemID ?? 0;

    protected override int Function => Ring.Function;
    protected override BottomRemindType Reminder => BottomRemindType.GodRing;

    public void OpenPanel() => Draw();

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.EquipmentChanged, Redraw);
    }

    protected override bool UsesItemFormat => true;

    protected override void DrawStage(Ladder ladder)
    {
        var ring = Ring;
        Owner.Above<characterLeft>()!.ShowTab(Page.chaoma, WornRing != 0 || ring.Page == Page.chaoma);
        discount.Active = ring.Page == Page.hongmo;
        package.Active = ring.Page == Page.kuangfeng;
        if (ItemDefManager.GetDataByID(ring.ItemId) is { } item)
            stage.Show(ring.Frames, item.m_name, "", new Item(ring.ItemId).Description);
        else
            stage.Show(Function, LevelLabel(ladder, "级"), ring.Frames);
    }

    protected override GrowthView View(Ladder ladder)
    {
        var ring = Ring;
        if (ring.Function > 0)
            return base.View(ladder);
        // The super ring takes the place of the plain one: what is worn counts on both pages.
        var worn = LinesOf(WornRing);
        if (ring.IsActiveWith(WornRing))
            return new() { NowCaption = "当前属性加成", Now = worn, NextNotice = "已激活" };
        var view = new GrowthView
        {
            NowCaption = WornRing == 0 ? "未激活" : "当前属性加成",
            Now = WornRing == 0 ? FunctionDetailTip.ZeroLines(CellOf(ring.ItemId)) : worn,
            NextCaption = "激活后属性加成",
            Next = LinesOf(ring.ItemId),
        };
        return IsOwn ? view with { Cost = ring.Cost, Action = "激活", HasDot = ring.CanActivate } : view;
    }

    static string CellOf(int item) => EquipmentDefManager.GetDataByID(item)?.m_attr ?? "";
    static List<string> LinesOf(int item) => FunctionDetailTip.AttributeLines(CellOf(item));

    public override void OnClickUpLevel()
    {
        var ring = Ring;
        if (ring.Function > 0)
            base.OnClickUpLevel();
        else if (SynthesisDefManager.IsMatEnough(ring.Cost, notify: true)
            && ItemManager.instance.GetPackageItemByConID(ring.ItemId) is { } item)
            GatewayClient.Inst.Send(new c2gs_equip_item { index = item.PackagePos, part = (int)EquipPart.MaBiKing });
    }
}
