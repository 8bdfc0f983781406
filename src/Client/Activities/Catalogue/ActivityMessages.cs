namespace Willowgate;

static class ActivityMessages
{
    public const int RewardSound = 4022;

    /// <summary>A text with more parts than a schedule has is a call to arms.</summary>
    const int PartsOfSchedule = 4;

    static ActivityManager Catalogue => ActivityManager.instance;
    static UIEventManager Events => UIEventManager.instance;

    [MessageHandler]
    static void Processergs2c_active_info(gs2c_active_info message) => Catalogue.SetActivity(message);

    [MessageHandler]
    static void Processergs2c_get_active_award(gs2c_get_active_award message)
    {
        if (message.ret_code != 0)
        {
            Helpers.TellRewardRefused(message.ret_code);
            Events.OnEvent(UIEventEnum.PrizeRefused, message.id, message.order);
            return;
        }
        Catalogue.ChangeState(message.id, message.order, ActivityPrizeState_Type.Yet);
        Events.OnEvent(UIEventEnum.PrizeClaimed, message.id, message.order);
        AudioPlayHelper.PlaySFX(RewardSound);
    }

    [MessageHandler]
    static void Processergs2c_get_award(gs2c_get_award message) =>
        Events.OnEvent(UIEventEnum.FightAwardsChanged, message.gui_shu == 1, message.yong_dou == 1, message.can_yu == 1,
            message.gui_shu_name ?? "");

    [MessageHandler]
    static void Processergs2c_get_string_value(gs2c_get_string_value message)
    {
        string[] parts = message.value.Split(';');
        if (parts.Length <= PartsOfSchedule)
        {
            (Catalogue.GetActivity(Activity_Type.ForThePlace) as ForThePlaceData)?.GetActivityTime(message.value);
            return;
        }
        ReminderStore.instance.zhaojiInfo = parts;
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Zhaoji, true);
    }

    [MessageHandler]
    static void Processergs2c_init_activity_of_buy_record(gs2c_init_activity_of_buy_record message)
    {
        using var changes = ActivityChanges.Gather();
        switch (Catalogue.GetActivity(message.activity_id))
        {
            case GrowthFundActivityData fund:
                fund.IniteData(message);
                break;
            case RewardActivityDataBase { type: Activity_Type.TotalRushValCheck or Activity_Type.DailyTotalCheck } recharge:
                recharge.SetAmount(message.is_buy);
                recharge.ApplyStates(message.flags);
                break;
        }
    }

    /// <summary>Its entries name prizes by their row, not by their index.</summary>
    [MessageHandler]
    static void Processergs2c_first_blood_explosion(gs2c_first_blood_explosion message)
    {
        if (Catalogue.GetActivity(message.type) is not RewardActivityDataBase record)
            return;
        (record as SpecialPreferentialData)?.ChangeRestNum(message);
        if (record.type is not (Activity_Type.FirstEquip or Activity_Type.FirstKill or Activity_Type.LevelCompetition)
            && !ActivityIds.IsBuyLimit(record.id))
            return;
        using var changes = ActivityChanges.Gather();
        foreach (var entry in message.remaining_number)
        {
            var prize = record.GetActivityPrizeDataByID(entry.id);
            prize?.restCount = entry.value2;
            record.RewardStateChange(prize, (ActivityPrizeState_Type)entry.value);
        }
        record.StateChange();
    }

    [MessageHandler]
    static void Processergs2c_reset_online_award(gs2c_reset_online_award message) => Catalogue.ResetOnline();

    [MessageHandler]
    static void Processergs2c_rushval_reported(gs2c_rushval_reported message)
    {
        Log.Info("买东西完成");
        IPlatformServices.Current.Report("payment",
            $"{message.productTypes};{message.productName};{message.productID};"
            + $"{message.productCount};{message.PayChannel};¥;{message.moneys}");
        GatewayClient.Inst.Send(new c2gs_is_rushval());
        Log.Info("买东西上报");
    }

    // These four are accepted and change nothing: rows and prizes come from the client's own tables.

    [MessageHandler]
    static void Processergs2c_activity_data(gs2c_activity_data message) { }

    [MessageHandler]
    static void Processergs2c_activity_prize(gs2c_activity_prize message) { }

    [MessageHandler]
    static void Processergs2c_rushval_rebate(gs2c_rushval_rebate message) { }

    [MessageHandler]
    static void Processergs2c_rushval_time(gs2c_rushval_time message) { }
}
