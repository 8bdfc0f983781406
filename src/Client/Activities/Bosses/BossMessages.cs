namespace Willowgate;

static class BossMessages
{
    const int SummonWithTravel = 1;

    static WorldBossManager Bosses => WorldBossManager.instance;

    [MessageHandler]
    static void Processergs2c_all_boss_info(gs2c_all_boss_info message)
    {
        Bosses.ChangeAllStates(message.boss_infos);
        ShowStates();
    }

    [MessageHandler]
    static void Processergs2c_boss_info_update(gs2c_boss_info_update message)
    {
        Bosses.ChangeBossState(message.boss_info);
        ShowStates();
    }

    [MessageHandler]
    static void Processergs2c_challenge_boss_times(gs2c_challenge_boss_times message) => message.times.ForEach(Bosses.GetBossChallengeTime);

    [MessageHandler]
    static void Processergs2c_call_boss_info(gs2c_call_boss_info message)
    {
        Logging.Text($" 显示boss： {message.monster_id} : lefttime {message.left_time}   type : {message.type}");
        var summon = SummonManager.instance;
        bool isOver = message is { type: 0, left_time: 0 };
        var place = isOver ? new() : message;
        (summon.m_mapID, summon.m_lineID, summon.m_monsterID) = (place.map_data_id, place.line_id, place.monster_id);
        (summon.m_posX, summon.m_posY) = (place.x, place.y);
        if (isOver)
            summon.CloseWorldBoss();
        else
            summon.OpenWorldBoss(message.left_time, message.type == SummonWithTravel);
    }

    static void ShowStates()
    {
        UIEventManager.instance.OnEvent(UIEventEnum.WorldBossesReported);
        if (MainCharacter.instance?.controller is not null && !SceneHelper.bIsChangeScene)
            UIWorldBossRefresh.FollowQueue();
    }
}

/// <summary>The notice waits while the map changes.</summary>
sealed class ActivitiesBossFeature : IFeature
{
    public void Register()
    {
        SceneHelper.At(Stage.Clear, UIWorldBossRefresh.Dismiss);
        SceneHelper.At(Stage.Close, UIWorldBossRefresh.FollowQueue);
    }
}
