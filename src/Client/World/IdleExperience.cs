namespace Willowgate;

/// <summary>The experience that low-level heroes gain every second.</summary>
public static class IdleExperience
{
    const int Bonus = 98, Reason = 13;

    static TimeTask? s_next;

    static IdleExperience() => WorldReset.Register(ResetStep.Stop, DeletepaodianTimeTask);

    /// <summary>The last gain without its bonus.</summary>
    public static long addPaidianVal { get; private set; }

    /// <summary>The bonus of the last gain.</summary>
    public static long jiachengVal { get; private set; }

    /// <summary>Repeats every second until the hero reaches the level limit.</summary>
    public static void SetPaodianExp()
    {
        DeletepaodianTimeTask();
        var player = GameGlobalData.instance.playerData;
        if (player.m_info.m_level >= (Helpers.globalVariable?.m_paodian_lv ?? 0))
            return;
        if (IHeroUnit.Current.Unit is not null && PlayerExpDefManager.GetDataByID(player.m_info.m_level) is { m_easyExp: > 0 } row
            && player.m_info.m_exp < row.m_exp)
            Gain(player, row.m_easyExp);
        s_next = TimeTaskManager.instance.AddTask(static _ => SetPaodianExp(), 1, null);
    }

    public static void DeletepaodianTimeTask()
    {
        TimeTaskManager.instance.RemoveTask(s_next);
        s_next = null;
    }

    /// <summary>Adds that much, plus the bonus from the player's attributes.</summary>
    internal static void Gain(PlayerData player, int gain)
    {
        addPaidianVal = gain;
        jiachengVal = (long)(gain - gain / (player.GetByBaseDataId(Bonus) / 10000f + 1));
        UIEventManager.instance.OnEvent(UIEventEnum.SideTip, $"[E3C062]泡点经验+{gain}{(jiachengVal < 1 ? "" : $"(加成{jiachengVal})")}");
        player.ExpChange(player.m_info.m_exp + gain + jiachengVal, 0, Reason);
    }
}
