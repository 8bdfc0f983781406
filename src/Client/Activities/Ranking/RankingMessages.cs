namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A player's details have come while the ranking window is open.</summary>
    public static readonly UIEvent<gs2c_rank_look> RankPlayerInfoShow = new(21034);
}

static class RankingMessages
{
    [MessageHandler]
    static void Processergs2c_rank_open(gs2c_rank_open message) => RankingListDataManager.instance.Update(message);

    [MessageHandler]
    static void Processergs2c_rank_flip(gs2c_rank_flip message) => RankingListDataManager.instance.Update(message);

    /// <summary>A reply that comes after the ranking window has closed opens nothing.</summary>
    [MessageHandler]
    static void Processergs2c_rank_look(gs2c_rank_look message)
    {
        if (Helpers.SeeType == BeforeSee_Type.RankList_See)
        {
            UIEventManager.instance.OnEvent(UIEventEnum.RankPlayerInfoShow, message);
            return;
        }
        if (!UIManager.instance.MayOpenAnswer(nameof(UICharacter)))
            return;
        UICharacter.LookPlayerInfo = message;
        Helpers.SetPanelBeforeSee();
    }

    [MessageHandler]
    static void Processergs2c_rank_reward_info(gs2c_rank_reward_info message)
    {
        if (ActivityManager.instance.GetActivity(message.id) is not RankingActivityDataBase record)
            return;
        using var changes = ActivityChanges.Gather();
        foreach (var band in message.reward_list)
        {
            if (!string.IsNullOrEmpty(band.name))
                record.GetActivityPrizeData(band.index)?.des = band.name;
            record.RewardStateChange(band.index, band.state switch
            {
                0 => ActivityPrizeState_Type.Not,
                1 => ActivityPrizeState_Type.Can,
                _ => ActivityPrizeState_Type.Yet,
            });
        }
        record.StateChange();
    }
}
