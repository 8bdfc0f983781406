namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIForge : UIPanelBase<UINewForge, UIDataInfoBase>;

/// <summary>Rerolls the attributes of a worn piece, and replaces the present ones when the player likes the result.</summary>
public sealed class UINewForge : WorkPage
{
    /// <summary>Where the requests say that the piece is, and the kind of reroll.</summary>
    const int Worn = 2, UsualReroll = 2;

    static readonly int[] s_bestValueOrder = [2, 6, 7, 8, 9, 10, 11, 13, 12, 21, 27, 26, 14, 15, 28, 17, 16, 29, 22, 36, 37, 35];

    [Field] WorkLine currentLine = null!;
    [Field] WorkLine nextLine = null!;
    [Field] SceneObject noForge = null!;
    [Field] SceneObject noResult = null!;
    [Field] SceneObject changeBtn = null!;
    [Field] SceneObject bestValues = null!;
    [Field] SceneObject maxAttrTips = null!;
    [Field] Label maxAttrLabel = null!;

    /// <summary>The selected piece has attributes that a replacement would take.</summary>
    internal bool IsRerolled => Selected is { RandBaptizeAttribute.Count: > 0 };

    protected override WorkRule Rule => WorkRule.Reroll;
    protected override string Substitutes => Helpers.globalVariable?.m_zb_xilain ?? "";

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.equipBaptizeResultEvent, (_, isReroll, _) => OnResult(playsEffect: isReroll));
        maxAttrTips.Active = false;
        base.OnEnabled();
    }

    protected override void Draw(Item item)
    {
        var current = item.RandBaptizeAttribute;
        var next = item.RandNextAttribute;
        Rows.Fill(currentLine, [.. current.Select(LineOf).Distinct()], static (WorkLine line, string text) => line.Show(text));
        List<(string Text, WorkLine.Mark Mark)> compared = [.. next.Select(entry => (LineOf(entry), MarkOf(entry, current))).Distinct()];
        Rows.Fill(nextLine, compared, static (line, entry) => line.Show(entry.Text, entry.Mark));
        noForge.Active = current.Count == 0;
        noResult.Active = next.Count == 0;
        changeBtn.Active = next.Count > 0;
        bestValues.Active = Equip_rand_propDefManager.GetDataByID(item.ItemID) is not null;
    }

    static WorkLine.Mark MarkOf(SkillAttribute next, List<SkillAttribute> current)
    {
        int index = current.FindIndex(entry => entry.attrID == next.attrID && entry.skillID == next.skillID);
        return index < 0 || current[index].val < next.val
            ? WorkLine.Mark.Better
            : current[index].val == next.val ? WorkLine.Mark.Equal : WorkLine.Mark.Worse;
    }

    static string LineOf(SkillAttribute entry) =>
        SkillAttribute.IsOfSkill(entry.attrID) ? Item.SkillLine(entry, separator: "") : Item.RerolledText(entry.attrID, entry.val);

    static string? BestValueOf(Item item, int attribute) => Cells.Numbers(item.RandRanges(attribute), least: 2) is [.., [_, var best, ..]]
        ? Item.RerolledText(attribute, best, "")
        : null;

    void UpStarBtnClick()
    {
        if (Selected is null)
            return;
        var request = new c2gs_equip_xilian { index = Worn, equip_id = Selected.ID, type = UsualReroll };
        request.fix_props.AddRange(bindSendList);
        GatewayClient.Inst.Send(request);
    }

    void ChangeBtnClick()
    {
        if (Selected is not null)
            GatewayClient.Inst.Send(new c2gs_equip_replace_prop { index = Worn, equip_id = Selected.ID });
    }

    void showMaxAttrTips()
    {
        if (Selected is not { } item)
            return;
        maxAttrTips.Active = true;
        maxAttrLabel.Text = string.Join('\n', s_bestValueOrder.Select(attribute => BestValueOf(item, attribute)).OfType<string>());
    }

    void closeMaxAttrTips() => maxAttrTips.Active = false;
}
