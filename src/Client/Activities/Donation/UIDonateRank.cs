namespace Willowgate;

public static partial class UIEventEnum
{
    public static readonly UIEvent DonationWindowShown = new(29001);
}

[Window(FullScreen = true, Ready = nameof(UIEventEnum.DonationWindowShown), Shown = nameof(UIEventEnum.DonationWindowShown))]
public sealed class UIDonateRank : UIPanelBase<UIDonateRankControl, UIDataInfoBase>;

/// <summary>The donation board or the rewards of its ranks, beside the player's own figures.</summary>
public sealed class UIDonateRankControl : UIPanelControl
{
    const int ActivityId = 55, RulesText = 10070145, Bands = 6, BoardKind = (int)RankingList_Type.Donation;

    [Field] SceneObject rankScroll = null!, attrScroll = null!, donate = null!;
    [Field] DonationRow rankRow = null!, attrRow = null!;
    [Field] Label myDonateNum = null!, myDonateRank = null!, _allRewardNum = null!;
    [Field] Toggle boardTab = null!;
    [Field] UIJuanxianControl Donatepanel = null!;

    static DonationActivityData? Donation => ActivityManager.instance.GetActivity(ActivityId) as DonationActivityData;

    public override void Show()
    {
        if (!UIManager.instance.IsReturning)
            boardTab.Value = true;
        Donatepanel.CloseCallBack();
        Draw();
    }

    protected override void OnEnabled()
    {
        Listen(UIRankingListBroadcastEvent.instance, RankingListBroadcast.Show, (int _) => Draw());
        this.AskWhileShown(static () => RankingListDataManager.instance.Enabled(BoardKind));
    }

    void Draw()
    {
        (rankScroll.Active, attrScroll.Active) = (boardTab.Value, !boardTab.Value);
        var donation = Donation;
        var board = donation is null ? null : RankingListDataManager.instance.donation;
        var entries = board?.data ?? [];
        donate.Active = donation is not null;
        myDonateNum.Text = $"{board?.ranking ?? 0}";
        _allRewardNum.Text = $"{board?.number ?? 0}";
        myDonateRank.Text = entries.Find(static entry => entry.name == Helpers.PlayerInfo.m_name) is { } own ? $"{own.ranking}" : "未上榜";

        Rows.Fill(rankRow, [.. Enumerable.Range(0, entries.Count > 0 ? entries.Count : Bands)], (row, i) =>
            row.ShowDonor(i + 1, entries.ElementAtOrDefault(i)));
        Rows.Fill(attrRow, [.. (donation?.prize ?? []).Take(Bands).Index()], static (row, band) =>
            row.ShowReward(band.Index + 1, band.Index + 1 < Bands ? $"{band.Index + 1}" : $"{Bands}-10", band.Item.reward));
    }

    void OpenDonatePanel()
    {
        if (Donation is { } donation)
            Donatepanel.Open(donation, 0);
    }

    void OpenRule() => UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(ActivityTexts.Of(RulesText));
}

/// <summary>A place of the donation window, with its donor or with its reward.</summary>
public sealed class DonationRow : Component
{
    static readonly (string Top, string Bottom)[] s_gradients =
        [("#fd6464", "#f70101"), ("#fff221", "#dd950b"), ("#fb4afd", "#a40a94"), ("#afe6ff", "#0573f0"), ("#21ff4b", "#0e6f04"),
            ("#c6c4c5", "#393939")];

    [Field] RankMedal medal = null!;
    [Field] Label rankNum = null!;
    [Field] Label? donor = null, donateNum = null, rankDes = null;

    /// <summary>Without an entry the place is vacant.</summary>
    public void ShowDonor(int position, RankingListData? entry)
    {
        ShowPlace(position, $"{entry?.ranking ?? position}");
        donor?.Text = entry is null ? "暂无" : Markup.Literal(entry.name);
        donateNum?.Text = $"{entry?.number ?? 0}";
    }

    public void ShowReward(int position, string places, string attributes)
    {
        ShowPlace(position, places);
        rankDes?.Text = string.Join("  ", FunctionDetailTip.AttributeLines(attributes));
        Colour(rankDes, position);
    }

    void ShowPlace(int position, string places)
    {
        medal.Owner.Active = RankMedal.HasMedal(position);
        medal.Show(position);
        rankNum.Text = $"第{places}名";
        Colour(rankNum, position);
    }

    static void Colour(Label? label, int position)
    {
        var (top, bottom) = s_gradients[Math.Min(position, s_gradients.Length) - 1];
        label?.TopColor = Darkened(top);
        label?.BottomColor = Darkened(bottom);
    }

    /// <summary>The pure colours are hard to read on the light rows.</summary>
    static Vector4 Darkened(string colour) => Maths.Color(colour) * new Vector4(0.45f, 0.45f, 0.45f, 1);
}
