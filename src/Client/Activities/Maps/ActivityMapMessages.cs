namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>The server has listed, or updated, what the player has won on this activity's map.</summary>
    public Action<DailyActivityDataBase>? activityAwardOpen, activityAwardUpdate;

    /// <summary>The feast's figures have come, on the arrival at any activity's map.</summary>
    public Action<FeastActivityData>? feastActivityDataEvent;
}

static class ActivityMapMessages
{
    [MessageHandler]
    static void Processergs2c_pre_enter_map_activity(gs2c_pre_enter_map_activity message)
    {
        UIManager.instance.CloseUI<UIDailyActivity>();
        MapMessages.Go(ChangeMapTypeEnum.Activity_Map, message.map_data_id, message.x, message.y);
    }

    /// <summary>It answers the arrival on any activity's map, but its figures are those of the feast.</summary>
    [MessageHandler]
    static void Processergs2c_enter_map_activity(gs2c_enter_map_activity message)
    {
        if (FeastActivityData.Current is not { } feast)
            return;
        (feast.exp, feast.gold) = (message.exp, message.coin);
        feast.Set(Math.Max(message.@double, 1));
        if (IMapRules.Current.Type == Map_Type.Feast)
            feast.StartAccrual();
        EventDeleManager.instance.feastActivityDataEvent?.Invoke(feast);
    }

    [MessageHandler]
    static void Processergs2c_buy_map_exp(gs2c_buy_map_exp message) => FeastActivityData.Current?.NextStep();

    [MessageHandler]
    static void Processergs2c_activity_map_award(gs2c_activity_map_award message) =>
        StoreAwards(message.activity_id, message.items, EventDeleManager.instance.activityAwardOpen);

    [MessageHandler]
    static void Processergs2c_activity_map_award_update(gs2c_activity_map_award_update message) =>
        StoreAwards(message.activity_id, message.items, EventDeleManager.instance.activityAwardUpdate);

    // These two are accepted and change nothing.

    [MessageHandler]
    static void Processergs2c_copy_complete(gs2c_copy_complete message) { }

    [MessageHandler]
    static void Processergs2c_need_buy_copy_map_cd(gs2c_need_buy_copy_map_cd message) { }

    static void StoreAwards(int activity, List<activity_map_award> awards, Action<DailyActivityDataBase>? announce)
    {
        if (ActivityManager.instance.GetActivity(activity) is not DailyActivityDataBase record)
            return;
        awards.ForEach(award => record.UpdateAwardNumber(award.item_id, award.item_number));
        announce?.Invoke(record);
    }
}

sealed class ActivitiesMapFeature : IFeature
{
    static ActivityMapState State => ActivityMapState.instance;

    public void Register()
    {
        ActivityKinds.Own(Activity_Type.Feast, static def => new FeastActivityData(def, Helpers.globalVariable ?? new()));
        StateValues.On(PlayerValue.FeastCoins, static value => FeastActivityData.Current?.gold = (int)value);
        StateValues.On(PlayerValue.FeastExperience, static value =>
        {
            FeastActivityData.Current?.exp = (int)value;
            UIEventManager.instance.OnEvent(UIEventEnum.FeastChanged);
        });

        UIEventEnum.EscapeTrialState.Subscribe(static (score, count) => State.SetTrial(score, count));
        UIEventEnum.EscapeTrialTime.Subscribe(static (seconds, kind) => State.SetCountdown(seconds, kind));
        UIEventEnum.CastleHolderChanged.Subscribe(static guild => State.SetHolder(guild));
        UIEventEnum.BossKillCountChanged.Subscribe(static count => State.SetPlayersLeft(count));
        UIEventEnum.FightAwardsChanged.Subscribe(static (owner, fighter, participant, name) =>
            State.SetAwards([owner, fighter, participant], name));

        // The server begins each day with single gains.
        UIEventEnum.UpdateServiceOpenDays.Subscribe(static () =>
        {
            FeastGains.instance.Multiplier = 1;
            UIEventManager.instance.OnEvent(UIEventEnum.FeastChanged);
        });

        SceneHelper.At(Stage.Clear, LeaveMap);
        SceneHelper.At(Stage.Close, static () => TargetManager.Current?.OpenTarget());
    }

    static void LeaveMap()
    {
        FeastGains.instance.Stop();
        TargetManager.Current?.CloseTarget();
        State.Clear();
    }
}
