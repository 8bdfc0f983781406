namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIEquipUpStar : UIPanelBase<UIEquipUpStarControl, UIDataInfoBase>
{
    public override void Show()
    {
        base.Show();
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.EquipUpStar, false);
        UIEventManager.instance.OnEvent(UIEventEnum.StarUpShown);
    }
}

/// <summary>Raises the stars of a worn piece, one at a time.</summary>
public sealed class UIEquipUpStarControl : WorkPage
{
    [Field] Sprite star = null!;
    [Field] string litStar = "", darkStar = "";
    [Field] WorkLine currentLine = null!;
    [Field] WorkLine nextLine = null!;
    [Field] Label tipsLb = null!;
    [Field] SceneObject atTop = null!;
    [Field] StarUpBuyButton buyButton = null!;

    protected override WorkRule Rule => WorkRule.StarUp;
    protected override string Substitutes => Helpers.globalVariable?.m_zb_qianghua ?? "";
    protected override bool KeepsSelection => false;

    protected override Item? FirstChoice(List<Item> pieces) => pieces.Find(Rule.IsAffordable) ?? base.FirstChoice(pieces);

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.StarUpResult, OnStarResult);
        var sold = Cells.Numbers(Helpers.globalVariable?.m_zb_qianghua_shop ?? "", least: 2);
        Rows.Fill(buyButton, sold, static (button, entry) => button.Show(entry));
        base.OnEnabled();
    }

    protected override void Draw(Item item)
    {
        var next = WorkRule.NextStar(item);
        DrawStars(item.EquipStart,
            next is null ? item.EquipStart : Equip_starDefManager.GetMaxDataByType(next.m_type)?.m_lever ?? next.m_lever);
        Rows.Fill(currentLine, item.EquipStart < 1 ? LinesOf(next, isZero: true) : LinesOf(item.StarRow), static (line, text) =>
            line.Show(text));
        Rows.Fill(nextLine, LinesOf(next), static (line, text) => line.Show(text));
        atTop.Active = next is null;
        tipsLb.Text = $"当前成功率: {next?.m_suggest_rate}%\n 失败会降星哟";
    }

    static List<string> LinesOf(Equip_starDef? row, bool isZero = false)
    {
        Dictionary<int, int> attributes = [];
        List<string> lines = [];
        Item.AssemblyEquipStartAttribute(row, attributes, lines);
        if (isZero)
        {
            lines.Clear();
            attributes = attributes.ToDictionary(entry => entry.Key, _ => 0);
        }
        Item.GetAttrDes(attributes, lines);
        return lines;
    }

    void DrawStars(int lit, int all)
    {
        Rows.Fill(star, [.. Enumerable.Range(0, all)], (Sprite slot, int index) => slot.Picture = index < lit ? litStar : darkStar);
        var row = star.Owner.Parent!;
        row.Position = row.Position with { X = (1 - all) * row.Get<Grid>()!.CellWidth / 2 };
    }

    void OnStarResult(bool hasRisen)
    {
        UIMessageNew.AddString(hasRisen ? "升星成功" : "[ff0000]升星失败[-]");
        OnResult(playsEffect: hasRisen);
    }

    void UpStarBtnClick()
    {
        if (Selected is null)
            return;
        var request = new c2gs_equip_star { equip_id = Selected.ID, pos = WorkRule.PartOf(Selected) };
        request.replaceItems.AddRange(bindSendList.Select(id => (long)id));
        GatewayClient.Inst.Send(request);
    }
}
