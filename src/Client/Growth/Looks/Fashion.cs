using System.Globalization;

namespace Willowgate;

/// <summary>The page of looks: clothes, weapons and suits. Each look is a growth line whose function id is its item's id.</summary>
public sealed class Fashion : LadderPage
{
    [Field] List<Toggle> btns = [];
    [Field] FashionItem cell = null!;
    [Field] ScrollView scroll = null!;
    /// <summary>Degrees by which a weapon is turned at first: from the front a blade shows its edge.</summary>
    const float WeaponTurn = 60;

    [Field] ModelPreview preview = null!;
    [Field] Button show = null!;

    int curType;
    List<Fashion_costDef> list = [];
    Fashion_costDef? clickFashion;

    protected override int Function => clickFashion?.m_iD ?? 0;
    protected override string ActionCaption => Ladder.IsBegun ? "升级" : "激活";

    static int Sex => LookedAtPlayer.Record?.sex ?? Helpers.PlayerInfo.m_sex;
    static int Career => LookedAtPlayer.Record?.career ?? (int)Helpers.PlayerInfo.m_career;

    /// <summary>The looks of a tab (1 to 4) that a player of this sex can wear.</summary>
    public static IEnumerable<Fashion_costDef> LooksOf(int tab, int sex) => Fashion_costDefManager.data.Values
        .Where(look =>
            look.m_type2 == tab && ItemDefManager.GetDataByID(look.m_iD) is { } item && (item.m_sex == 0 || item.m_sex == sex + 1));

    /// <summary>Whether the shown player wears it; a suit when he wears both its pieces.</summary>
    public static bool IsWorn(Fashion_costDef look) => (Fashion_Type)look.m_type switch
    {
        Fashion_Type.Weapon => Wears(EquipPart.fashionWeapon, look.m_iD),
        Fashion_Type.Suit => ItemDefManager.GetDataByID(look.m_iD) is { } suit && Wears(EquipPart.Fashion, suit.m_param2)
            && Wears(EquipPart.fashionWeapon, suit.m_param3),
        _ => Wears(EquipPart.Fashion, look.m_iD),
    };

    static bool Wears(EquipPart part, int item) => LookedAtPlayer.ShownEquipment(part)?.ItemID == item;

    protected override string NowCaption(int level) => "当前属性加成";
    protected override string NextCaption(int level) => level > 1 ? "下一级属性加成" : "激活后属性加成";
    protected override bool UsesItemFormat => true;

    protected override void OnEnabled()
    {
        if (!UIManager.instance.IsReturning)
        {
            btns[0].SetQuietly(true);
            SetData(1);
        }
        Listen(UIEventEnum.EquipmentChanged, Redraw);
        base.OnEnabled();
    }

    public void ClickFashion(Fashion_costDef look)
    {
        clickFashion = look;
        Draw();
    }

    void ClickFashinType(int tab)
    {
        if (tab == curType)
            return;
        SetData(tab);
        Draw();
    }

    void SetData(int tab)
    {
        foreach (var look in Fashion_costDefManager.data.Values.Where(look =>
            look.m_type2 == tab && ItemDefManager.GetDataByID(look.m_iD) is null))
            Log.Warn($"数据为空物品表找不到该id :{look.m_iD}");
        curType = tab;
        list = [.. LooksOf(tab, Sex)];
        clickFashion = list.FirstOrDefault();
        scroll.ToStart();
    }

    protected override void DrawStage(Ladder ladder)
    {
        Rows.Fill(cell, list, (row, look) => row.SetData(look, look == clickFashion));
        var item = ItemDefManager.GetDataByID(Function);
        stage.Show("", item?.m_name ?? "", "", "");
        show.Owner.Active = IsOwn && ladder.IsBegun;
        if (clickFashion is null || item is null)
        {
            preview.Clear();
            return;
        }
        show.Caption!.Text = IsWorn(clickFashion) ? "不展示" : "展示";
        if (clickFashion.m_type == (int)Fashion_Type.Weapon)
            ShowWeapon(clickFashion);
        else
            preview.ShowPlayer(Career, Sex, clickFashion.m_type == (int)Fashion_Type.Suit ? item.m_param2 : item.m_id,
                clickFashion.m_type == (int)Fashion_Type.Suit ? item.m_param3 : 0);
    }

    /// <summary>`m_position` holds a place and, if need be, three angles.</summary>
    void ShowWeapon(Fashion_costDef look)
    {
        string[] cells = look.m_position.Split(';');
        float At(int i) => float.TryParse(cells.ElementAtOrDefault(i), CultureInfo.InvariantCulture, out float number) ? number : 0;
        preview.ShowModel(GameCharacterInfo.ModelOf(look.m_iD, Sex), ResourceType.DownWeaponRes, new(At(0), At(1), At(2)),
            new(At(3), At(4), At(5)),
            look.m_scale / 100f, turn: WeaponTurn);
    }

    void ClickShow()
    {
        if (clickFashion is null || Ladder.Current is not { } step || ItemDefManager.GetDataByID(Function) is not { } item)
            return;
        if (IsWorn(clickFashion))
            GatewayClient.Inst.Send(new c2gs_unequip_item { part = item.m_equipment });
        else
            GatewayClient.Inst.Send(new c2gs_equip_item { index = step.Id, part = item.m_equipment });
    }
}

/// <summary>One look in the list.</summary>
public sealed class FashionItem : Component
{
    [Field] Sprite icon = null!;
    [Field] Label title = null!;
    [Field] Label level = null!;
    [Field] SceneObject worn = null!;
    [Field] SceneObject selected = null!;
    [Field] SceneObject dot = null!;

    Fashion_costDef? _curData;

    public void SetData(Fashion_costDef look, bool isSelected)
    {
        _curData = look;
        var item = ItemDefManager.GetDataByID(look.m_iD)!;
        var ladder = Ladder.OfShown(look.m_iD);
        icon.Picture = item.m_bagicon;
        title.Text = item.m_name;
        level.Text = !ladder.IsBegun ? "未激活" : ladder.Level > 0 ? $"+{ladder.Level}" : "";
        worn.Active = Fashion.IsWorn(look);
        selected.Active = isSelected;
        dot.Active = !LookedAtPlayer.IsShown && ladder.CanRise;
    }

    void OnClick() => Owner.Above<Fashion>()!.ClickFashion(_curData!);
}
