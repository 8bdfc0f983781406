namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>A row of a growth line, or the rebirth level, was stored.</summary>
    public static readonly UIEvent GrowthChanged = new(21003);
    public static readonly UIEvent<int> RankChanged = new(21007);

    /// <summary>The server has refused a request for its cost.</summary>
    public static readonly UIEvent CostNotEnough = new(21014);

    /// <summary>The server has refused a growth step for any reason, or its roll has failed.</summary>
    public static readonly UIEvent GrowthRefused = new(210102);

    public static readonly UIEvent<int> BossKillCountChanged = new(21016);
    public static readonly UIEvent RealNameConfirmed = new(21020);
    public static readonly UIEvent<int> CastleDonationTotal = new(21031);
    public static readonly UIEvent GiftFlagSet = new(21032);

    /// <summary>For scripts.</summary>
    public static readonly UIEvent<int> ServiceValueAnswered = new(21033);

    /// <summary>Negative when the player has broken through.</summary>
    public static readonly UIEvent<int> LevelBreakTime = new(21035);
    public static readonly UIEvent FireSacrificeDone = new(21036);
    public static readonly UIEvent StarsTransferred = new(21039);

    /// <summary>Whether the ranking allows a transfer to another server.</summary>
    public static readonly UIEvent<bool> ServerTransferCondition = new(21041);

    /// <summary>The red dot or the worship count of the daily activity with this id has changed.</summary>
    public static readonly UIEvent<int> DailyReminderChanged = new(13010);

    /// <summary>The server has answered a change of "refuse friend requests".</summary>
    public static readonly UIEvent FriendSettingAnswered = new(14006);

    /// <summary>`level` and `type` of the answer.</summary>
    public static readonly UIEvent<long, int> EscapeTrialTime = new(15003);

    /// <summary>`level` and `type` of the answer.</summary>
    public static readonly UIEvent<int, int> EscapeTrialState = new(60024);
}

/// <summary>What the answer to an NPC operation does. Items handles synthesis and stored values.</summary>
static class GrowthAnswers
{
    const int CastleGateRow = 17, GiftBoughtText = 70036, Worship = 62, CrossServerWorship = 72;
    const int RealNamePassed = 0, RealNameFailed = 2;

    static GamePlayerInfo Player => Helpers.PlayerInfo;
    static UIEventManager Events => UIEventManager.instance;

    public static void Register()
    {
        RegisterResults();
        RegisterValues();
    }

    static void RegisterResults()
    {
        Refusal(NpcResult.RollFailed, "进阶失败");
        Text(NpcResult.Exchanged, "兑换成功");
        NpcOperations.On(NpcResult.ServerChangeState, static answer =>
            Events.OnEvent(UIEventEnum.ServerTransferCondition, answer.level == 1));
        NpcOperations.On(NpcResult.ServerChanged, static _ => NetworkHelper.RecentServer(NetworkHelper.State.GamePlay));
        Refusal(NpcResult.NoRebirthRow, "转生等级没找到");
        Refusal(NpcResult.LevelTooLow, "转生所需等级不足");
        Refusal(NpcResult.CostNotEnough, "消耗不足");
        Raise(NpcResult.CostNotEnough, UIEventEnum.CostNotEnough);
        Refusal(NpcResult.HasRage, "您已经拥有狂暴之力，无法再次购买");
        Text(NpcResult.Refined, "精炼成功");
        Text(NpcResult.RefiningFailed, "精炼失败");
        Text(NpcResult.Enchanted, "附魔成功");
        Text(NpcResult.Bound, "绑定成功");
        Raise(NpcResult.FireSacrificed, UIEventEnum.FireSacrificeDone);
        Text(NpcResult.FireSacrificed, "火祭装备成功");
        Refusal(NpcResult.Invalid, "验证失败");
        Text(NpcResult.ActivityNotOpen, "活动还未开启");
        Refusal(NpcResult.StarFailed, "强化失败");
        Text(NpcResult.StarsTransferred, "星级转移成功");
        Raise(NpcResult.StarsTransferred, UIEventEnum.StarsTransferred);
        Refusal(NpcResult.SoulRefiningFailed, "兵魂洗炼失败");
        Text(NpcResult.SettingFailed, "设置失败");
        Raise(NpcResult.SettingFailed, UIEventEnum.FriendSettingAnswered);
        NpcOperations.On(NpcResult.TrialTime, static answer => Events.OnEvent(UIEventEnum.EscapeTrialTime, answer.level, answer.type));
        NpcOperations.On(NpcResult.CastleGate, static answer => SetCastleGate(isClosed: answer.level == 1));
        NpcOperations.On(NpcResult.TrialState, static answer =>
            Events.OnEvent(UIEventEnum.EscapeTrialState, (int)answer.level, answer.type));
    }

    static void RegisterValues()
    {
        Store(NpcValue.LineRow, StoreRow);
        Store(NpcValue.Rebirth, StoreRebirth);
        Store(NpcValue.Rank, static rank => Events.OnEvent(UIEventEnum.RankChanged, Player.m_jobLev = rank));
        Store(NpcValue.BreakTime, static time => Events.OnEvent(UIEventEnum.LevelBreakTime, time));
        Store(NpcValue.ServiceValue, static value => Events.OnEvent(UIEventEnum.ServiceValueAnswered, value));
        Store(NpcValue.CastleDonation, static total => Events.OnEvent(UIEventEnum.CastleDonationTotal, total));
        Store(NpcValue.GiftBought, StoreGiftFlag);
        Store(NpcValue.RecyclingBonus, static setting =>
        {
            Player.recycleEquipAttr = setting;
            Events.OnEvent(UIEventEnum.BagItemRemoved);
        });
        Store(NpcValue.PackBought, static pack =>
        {
            GrowthTips.Show("礼包购买成功");
            Player.buyiedGiftPakage.Add(pack);
            Events.OnEvent(UIEventEnum.GiftPackBought);
        });
        Store(NpcValue.WorshipsLeft, static count =>
        {
            Player.restMoBiaTime = count;
            Events.OnEvent(UIEventEnum.DailyReminderChanged, Worship);
        });
        Store(NpcValue.Kills, static count => Events.OnEvent(UIEventEnum.BossKillCountChanged, Player.m_killBossCount = count));
        Store(NpcValue.CrossServerWorshipsLeft, static count =>
        {
            Player.restKFMoBiaTime = count;
            Events.OnEvent(UIEventEnum.DailyReminderChanged, CrossServerWorship);
        });
        Store(NpcValue.RefusesFriendRequests, static flag =>
        {
            Player.isRefuseFriendReq = flag == 1;
            GrowthTips.Show("设置成功");
            Events.OnEvent(UIEventEnum.FriendSettingAnswered);
        });
        Store(NpcValue.RealName, ShowRealNameResult);
    }

    static void Text(NpcResult result, string text) => NpcOperations.On(result, _ => GrowthTips.Show(text));
    static void Raise(NpcResult result, UIEvent key) => NpcOperations.On(result, _ => Events.OnEvent(key));
    static void Store(NpcValue value, Action<int> store) => NpcOperations.On(value, answer => store((int)answer.level));

    static void Refusal(NpcResult result, string text)
    {
        Text(result, text);
        NpcOperations.On(result, static _ => SentRequests.Refuse());
        Raise(result, UIEventEnum.GrowthRefused);
    }

    static void StoreRow(int id)
    {
        if (Attribute_summaryDefManager.GetDataByID(id) is { } row)
            Player.npcFuncUpLevFunIds[row.m_tipy] = id;
        Events.OnEvent(UIEventEnum.GrowthChanged);
    }

    static void StoreRebirth(int level)
    {
        Player.m_reinLev = level;
        if (MainCharacter.instance?.controller is { } hero)
        {
            hero.m_info.m_reinLev = level;
            hero.mBind?.Refresh();
        }
        Events.OnEvent(UIEventEnum.GrowthChanged);
        Events.OnEvent(UIEventEnum.RebirthChanged);
        // Some equipment waits in the bag for it.
        ItemManager.instance.CheckEquip();
    }

    static void StoreGiftFlag(int flag)
    {
        Player.isBuyGiftPakage = flag > 0;
        if (flag < 1)
            return;
        Events.OnEvent(UIEventEnum.GiftFlagSet);
        GrowthTips.Show(Helpers.Language(GiftBoughtText));
    }

    static void ShowRealNameResult(int result)
    {
        if (result == RealNameFailed)
            UIMessageNew.AddString("认证失败");
        if (result != RealNamePassed)
            return;
        LoginData.instance.isRealNameConfirm = true;
        UIManager.instance.CloseUI<UIRealNameConfirm>();
        Events.OnEvent(UIEventEnum.RealNameConfirmed);
        UIMessageNew.AddString("认证成功");
    }

    static void SetCastleGate(bool isClosed)
    {
        if (SceneHelper.s_currentMapType != Map_Type.Castle || MapControl.Instance is not { Finder.Grid: { } grid } map)
            return;
        foreach (int[] cell in Cells.Numbers(Map_conditonDefManager.GetDataByID(CastleGateRow)?.m_function ?? "", least: 2))
            if (grid.Has(cell[0], cell[1]))
                map.SetObstacle(cell[0], cell[1], isClosed);
            else
                Log.Warn($"-------------------x:{cell[0]},y:{cell[1]},坐标数据有问题");
    }
}

static class GrowthTips
{
    public static void Show(string text) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);

    /// <summary>A text of the language table with one value in it.</summary>
    public static string Format(int text, long value) => Helpers.Language(text).Replace("{0}", $"{value}", StringComparison.Ordinal);
}
