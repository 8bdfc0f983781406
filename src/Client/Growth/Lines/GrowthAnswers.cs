namespace Willowgate;

public static partial class UIEventEnum
{
    /// A row of a growth line, or the rebirth level, was stored.
    public static readonly UIEvent GrowthChanged = new(21003);
    public static readonly UIEvent<int> RankChanged = new(21007);

    /// The server has refused a request for its cost.
    public static readonly UIEvent CostNotEnough = new(21014);

    /// The server has refused a growth step for any reason, or its roll has failed.
    public static readonly UIEvent GrowthRefused = new(210102);

    public static readonly UIEvent<int> BossKillCountChanged = new(21016);
    public static readonly UIEvent RealNameConfirmed = new(21020);
    public static readonly UIEvent<int> CastleDonationTotal = new(21031);
    public static readonly UIEvent GiftFlagSet = new(21032);

    /// The value of an answer of type 10, for scripts.
    public static readonly UIEvent<int> ServiceValueAnswered = new(21033);

    /// Negative when the player has broken through.
    public static readonly UIEvent<int> LevelBreakTime = new(21035);
    public static readonly UIEvent FireSacrificeDone = new(21036);
    public static readonly UIEvent StarsTransferred = new(21039);

    /// Whether the ranking allows a transfer to another server.
    public static readonly UIEvent<bool> ServerTransferCondition = new(21041);

    /// The red dot or the worship count of the daily activity with this id has changed.
    public static readonly UIEvent<int> DailyReminderChanged = new(13010);

    /// The server has answered a change of "refuse friend requests".
    public static readonly UIEvent FriendSettingAnswered = new(14006);

    /// `level` and `type` of the answers 74 and 79.
    public static readonly UIEvent<long, int> EscapeTrialTime = new(15003);
    public static readonly UIEvent<int, int> EscapeTrialState = new(60024);
}

/// What the answer to an NPC operation does, by its result code and, for code 0, by its type. Items has the codes 19, 23 and 80.
static class GrowthAnswers
{
    const int CastleMap = 29, CastleGateRow = 17, GiftBoughtText = 70036, Worship = 62, CrossServerWorship = 72;
    const int RealNamePassed = 0, RealNameFailed = 2;

    static GamePlayerInfo Player => Helpers.PlayerInfo;
    static UIEventManager Events => UIEventManager.instance;

    public static void Register()
    {
        RegisterCodes();
        RegisterTypes();
    }

    static void RegisterCodes()
    {
        Refusal(2, "进阶失败");
        Text(3, "兑换成功");
        NpcOperations.OnAnswer(4, static answer => Events.OnEvent(UIEventEnum.ServerTransferCondition, answer.level == 1));
        NpcOperations.OnAnswer(5, static _ => NetworkHelper.RecentServer(NetworkHelper.State.GamePlay));
        Refusal(11, "转生等级没找到");
        Refusal(12, "转生所需等级不足");
        Refusal(13, "消耗不足");
        Raise(13, UIEventEnum.CostNotEnough);
        Refusal(15, "您已经拥有狂暴之力，无法再次购买");
        Text(16, "精炼成功");
        Text(17, "精炼失败");
        Text(20, "附魔成功");
        Text(21, "绑定成功");
        Raise(22, UIEventEnum.FireSacrificeDone);
        Text(22, "火祭装备成功");
        Refusal(24, "验证失败");
        Text(25, "活动还未开启");
        Refusal(26, "强化失败");
        Text(27, "星级转移成功");
        Raise(27, UIEventEnum.StarsTransferred);
        Refusal(62, "兵魂洗炼失败");
        Text(73, "设置失败");
        Raise(73, UIEventEnum.FriendSettingAnswered);
        NpcOperations.OnAnswer(74, static answer => Events.OnEvent(UIEventEnum.EscapeTrialTime, answer.level, answer.type));
        NpcOperations.OnAnswer(75, static answer => SetCastleGate(isClosed: answer.level == 1));
        NpcOperations.OnAnswer(79, static answer => Events.OnEvent(UIEventEnum.EscapeTrialState, (int)answer.level, answer.type));
    }

    static void RegisterTypes()
    {
        Type(0, StoreRow);
        Type(1, StoreRebirth);
        Type(8, static rank => Events.OnEvent(UIEventEnum.RankChanged, Player.m_jobLev = rank));
        Type(9, static time => Events.OnEvent(UIEventEnum.LevelBreakTime, time));
        Type(10, static value => Events.OnEvent(UIEventEnum.ServiceValueAnswered, value));
        Type(11, static total => Events.OnEvent(UIEventEnum.CastleDonationTotal, total));
        Type(12, StoreGiftFlag);
        Type(13, static setting =>
        {
            Player.recycleEquipAttr = setting;
            Events.OnEvent(UIEventEnum.BagItemRemoved);
        });
        Type(15, static pack =>
        {
            GrowthTips.Show("礼包购买成功");
            Player.buyiedGiftPakage.Add(pack);
            Events.OnEvent(UIEventEnum.GiftPackBought);
        });
        Type(20, static count =>
        {
            Player.restMoBiaTime = count;
            Events.OnEvent(UIEventEnum.DailyReminderChanged, Worship);
        });
        Type(21, static count => Events.OnEvent(UIEventEnum.BossKillCountChanged, Player.m_killBossCount = count));
        Type(22, static count =>
        {
            Player.restKFMoBiaTime = count;
            Events.OnEvent(UIEventEnum.DailyReminderChanged, CrossServerWorship);
        });
        Type(73, static flag =>
        {
            Player.isRefuseFriendReq = flag == 1;
            GrowthTips.Show("设置成功");
            Events.OnEvent(UIEventEnum.FriendSettingAnswered);
        });
        Type(79, ShowRealNameResult);
    }

    static void Text(int code, string text) => NpcOperations.OnAnswer(code, _ => GrowthTips.Show(text));
    static void Raise(int code, UIEvent key) => NpcOperations.OnAnswer(code, _ => Events.OnEvent(key));
    static void Type(int type, Action<int> store) => NpcOperations.OnAnswerOfType(type, answer => store((int)answer.level));

    static void Refusal(int code, string text)
    {
        Text(code, text);
        NpcOperations.OnAnswer(code, static _ => SentRequests.Refuse());
        Raise(code, UIEventEnum.GrowthRefused);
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
        if (SceneHelper.s_currentMapType != CastleMap || MapControl.Instance is not { Finder.Grid: { } grid } map)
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

    /// A text of the language table with one value in it.
    public static string Format(int text, long value) => Helpers.Language(text).Replace("{0}", $"{value}", StringComparison.Ordinal);
}
