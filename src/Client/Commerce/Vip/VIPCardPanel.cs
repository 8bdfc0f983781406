namespace Willowgate;

/// <summary>The week card and the month card.</summary>
public sealed class VIPCardPanel : Component
{
    internal static readonly int[] CardIds = [200, 201];

    [Field] VIPCardItem card = null!;
    [Field] SceneObject empty = null!;

    internal static IEnumerable<CardActivtyData> Cards =>
        CardIds.Select(static id => ActivityManager.instance.GetActivity(id)).OfType<CardActivtyData>();

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ActivitiesRebuilt, Show);
        RedDot_CardActivty.isOpenui = true;
        Show();
    }

    void Show()
    {
        Rows.Fill(card, [.. Cards], static (VIPCardItem item, CardActivtyData data) => item.SetData(data));
        empty.Active = !Cards.Any();
    }

    /// <summary>A record names its card in `daily_gold`.</summary>
    [MessageHandler]
    static void Processergs2c_time_card_info(gs2c_time_card_info message)
    {
        foreach (var record in message.time_card_infos)
            (ActivityManager.instance.GetActivity(record.daily_gold) as CardActivtyData)?.UpdateRestDay(record.left_day);
    }
}

public sealed class VIPCardItem : Component
{
    const int TakenText = 70131, TakeText = 80044, DaysLeftText = 11007;

    [Field] Sprite face = null!;
    [Field] Label title = null!, description = null!, activeLab = null!, price = null!, getRewardLab = null!, restTimeLab = null!;
    [Field] ItemCell daily = null!, atOnce = null!;
    [Field] Button getReward = null!;
    [Field] SceneObject buy = null!;

    /// <summary>Where the buy button stands while the reward button is shown; else it is centred.</summary>
    [Field] Vector3 buyBesideReward = default;

    /// <summary>The title's height alone, and above the days left.</summary>
    const float TitleAlone = 196, TitleAbove = 224;

    CardActivtyData? curData;
    RushVal cutRushVal = null!;

    public void SetData(CardActivtyData data)
    {
        curData = data;
        cutRushVal = new(int.TryParse(data.Args, out int option) ? option : 0);
        var prize = data.prize.FirstOrDefault();
        face.Picture = cutRushVal.GetInfo()?.m_icon ?? "";
        title.Text = data.name;
        description.Text = data.content;
        Rows.Fill(daily, prize?.props ?? [], static (cell, reward) => cell.Show(reward));
        Rows.Fill(atOnce, PropData.Parse(prize?.m_srcItems ?? ""), static (cell, reward) => cell.Show(reward));
        UpdateData(data.id);
    }

    public void UpdateData(int activityId)
    {
        if (curData is not { } data || data.id != activityId)
            return;
        activeLab.Text = ActivityTexts.Of(ActivityTexts.Numbers(data.m_details).ElementAtOrDefault(data.isBuy ? 1 : 0));
        price.Text = $"{cutRushVal.PriceText} {(data.isBuy ? "续费" : "购买")}";
        restTimeLab.Text = data.isBuy ? ItemUse.Text(DaysLeftText, data.day) : "";
        title.Owner.Position = title.Owner.Position with { Y = data.isBuy ? TitleAbove : TitleAlone };
        getRewardLab.Text = Helpers.Language(data.isGetReward ? TakenText : TakeText);
        getReward.Owner.Active = data.isBuy;
        buy.Position = data.isBuy ? buyBesideReward : default;
        getReward.Usable = !data.isGetReward;
    }

    protected override void OnEnabled() => Listen(UIEventEnum.ActivityChanged, UpdateData);

    void ClickGetReward()
    {
        if (curData is { isBuy: true, isGetReward: false })
            GatewayClient.Inst.Send(new c2gs_get_time_card_daily_gold { type = curData.id });
    }

    void ClickBuy() => Payment.Begin(cutRushVal);
}
