namespace Willowgate;

public static partial class UIEventEnum
{
    public static readonly UIEvent VipDailyRewardChanged = new(40006);
}

public enum VIPBroadcast
{
    Show, Hide, PageMove, Refresh_VipProgess, VipLvChange, VipMaxLvChange, ClearSelect, GetDailyReward, GetVipReward, PaidByType, PaidPage,
}

/// <summary>The bus of the VIP and recharge windows.</summary>
public sealed class UIVipPrepaidBroadcastEvent : EventControler<VIPBroadcast>
{
    public static UIVipPrepaidBroadcastEvent instance => SingleInstance<UIVipPrepaidBroadcastEvent>.instance;
}

/// <summary>The states of a level's reward, then those of its daily reward.</summary>
public enum VipAwardState_Type { CantGet, CanGet, IsGet, DayilyCantGet, DayilyCanGet, DayilyIsGet }

public sealed record VipAward(int itemId, int number)
{
    /// <summary>Entries that are not "id,count,bound" are skipped.</summary>
    public static List<VipAward> Build(string text) =>
        [.. Cells.Numbers(text).Where(static entry => entry.Length == 3).Select(static entry => new VipAward(entry[0], entry[1]))];
}

/// <summary>One VIP level.</summary>
public sealed class VIP(int level)
{
    public int Level { get; } = level;
    public VipDef? m_info { get; } = level > 0 ? VipDefManager.GetDataByID(level) : null;
    public bool CanLevelUP => Level < VIPHelper.HighestLevel;

    public VipAwardState_Type state { get; internal set; }
    public List<VipAward> vipReward => VipAward.Build(m_info?.m_vipReward ?? "");

    /// <summary>Each day gives the level's reward list again.</summary>
    public List<VipAward> DailyReward => vipReward;

    public VipAwardState_Type dailyState => m_info is null || Level > VIPHelper.PlayerLevel ? VipAwardState_Type.DayilyCantGet
        : IsDailyTaken ? VipAwardState_Type.DayilyIsGet : VipAwardState_Type.DayilyCanGet;

    /// <summary>The item that reaching this level takes, and how many.</summary>
    public (int Item, int Count)? Cost =>
        Cells.Numbers(m_info?.m_upLevelNum ?? "") is [[var item, var count, ..], ..] ? (item, count) : null;

    internal bool IsDailyTaken { get; set; }
}

/// <summary>The player's VIP levels and first-recharge gifts.</summary>
public sealed partial class VIPHelper() : RoleStore<VIPHelper>(ResetStep.Role)
{
    public static int HighestLevel => VipDefManager.data.Count;
    public static int PlayerLevel => Helpers.playerData.m_vipLevel;

    /// <summary>By level; entry 0 has no row.</summary>
    public IReadOnlyList<VIP> Datas { get; } = [.. Enumerable.Range(0, HighestLevel + 1).Select(static level => new VIP(level))];

    /// <summary>The level that the player can reach next.</summary>
    public VIP? Next => Datas.ElementAtOrDefault(Math.Max(PlayerLevel, 0) + 1);

    /// <summary>The first level with a daily reward to take, else the next level, else the highest.</summary>
    public int PageToShow =>
        (Datas.FirstOrDefault(static level => level.dailyState == VipAwardState_Type.DayilyCanGet) ?? Next ?? Datas[^1]).Level;

    public int guestState { get; private set; }

    public bool DailyGet
    {
        get;
        set
        {
            field = value;
            UIEventManager.instance.OnEvent(UIEventEnum.VipDailyRewardChanged);
        }
    }

    public static int BuyMoney(int id) => VipDefManager.GetDataByID(Helpers.instance.GetID(id))?.m_vipLevel ?? 0;

    /// <summary>Bit 0 of the mask belongs to level 1.</summary>
    public void InitGetAward(long mask)
    {
        foreach (var level in Datas.Skip(1))
            level.state = RewardActivityDataBase.HasBit(mask, level.Level - 1) ? VipAwardState_Type.IsGet : VipAwardState_Type.CanGet;
    }

    /// <summary>Bit 0 of the mask belongs to level 1.</summary>
    public void InitGetDailyAward(long mask)
    {
        foreach (var level in Datas)
            level.IsDailyTaken = RewardActivityDataBase.HasBit(mask, level.Level - 1);
        UIEventManager.instance.OnEvent(UIEventEnum.VipDailyRewardChanged);
    }

    public void ClaimDailyReward(int level) =>
        GatewayClient.Inst.Send(new c2gs_get_vip_award { type = (int)VipAwardKind.Daily, vip_level = level });

    /// <summary>For script patches.</summary>
    public void VipChange(int level) { }

    /// <summary>For script patches.</summary>
    public void InitVIPGuest(int state) { }

    internal void SetGuestState(int state)
    {
        guestState = state;
        InitVIPGuest(state);
    }

    [MessageHandler]
    static void Processergs2c_get_vip_award(gs2c_get_vip_award message)
    {
        if (message.ret_code != 0)
        {
            Helpers.TellRewardRefused();
            return;
        }
        // The new mask may come after this answer.
        if (message.type != (int)VipAwardKind.Level)
            instance.Datas.ElementAtOrDefault(message.vip_level)?.IsDailyTaken = true;
        var granted = message.type == (int)VipAwardKind.Level ? VIPBroadcast.GetVipReward : VIPBroadcast.GetDailyReward;
        UIVipPrepaidBroadcastEvent.instance.OnEvent(granted, message.vip_level);
    }
}
