namespace Willowgate;

/// <summary>The donation ranking in the reward hall: a line for each prize, with its holder at the left
/// and its attributes at the right.</summary>
public sealed class DonationRankPanel : ActivityPanelBase
{
    const int OwnAmountText = 10070026, PlaceText = 10070021;

    static readonly string[] s_colours = ["fdee04", "048bfd", "fd04ee", "04f4fd", "fd7904"];

    [Field] Label myDonateNum = null!, rankLine = null!;
    [Field] UIJuanxianControl inputTip = null!;

    public static string GetRankColor(int rank, string text) => $"[{s_colours.ElementAtOrDefault(rank - 1) ?? "fedbbb"}]{text}[-]";

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIRankingListBroadcastEvent.instance, RankingListBroadcast.Show, (int _) => Draw());
        inputTip.CloseCallBack();
        this.AskWhileShown(static () => RankingListDataManager.instance.Enabled((int)RankingList_Type.Donation));
    }

    protected override void Draw()
    {
        if (m_data is not DonationActivityData donation || RankingListDataManager.instance.donation is not { } board)
            return;
        // The record is never announced, yet it takes donations.
        m_noOpent?.Owner.Active = false;
        myDonateNum.Text = ActivityTexts.Of(OwnAmountText, board.ranking);
        var firstRow = rankLine.Owner.Parent!;
        foreach (var (index, prize) in donation.prize.Index())
        {
            var row = Rows.Take(firstRow, index);
            var entry = board.data.ElementAtOrDefault(index);
            int place = entry?.ranking ?? index + 1;
            Write(row, "rankLine", GetRankColor(place, ActivityTexts.Of(PlaceText, place, Markup.Literal(entry?.name ?? ""))));
            Write(row, "count", GetRankColor(place, $"{entry?.number ?? 0}"));
            Write(row, "attributes", GetRankColor(index + 1, string.Join(' ', prize.reward.Split(';').Select(Describe))));
        }
        Rows.HideFrom(firstRow, donation.prize.Count);

        static void Write(SceneObject row, string label, string text) => row.Child(label)!.Get<Label>()!.Text = text;
    }

    static string Describe(string attribute) => Cells.Numbers(attribute) is [[var id, ..]] && SkillAttribute.IsOfSkill(id)
        ? string.Concat(FunctionDetailTip.AttributeLines(attribute))
        : AttributeDefManager.GetAttributeDes(attribute);

    void OpenTip()
    {
        if (m_data is not DonationActivityData donation)
            return;
        if (donation.Owned < donation.minLimit)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "您的货币数量没有达到捐赠下限，无法捐赠");
        else
            inputTip.Open(donation, donation.minLimit);
    }
}
