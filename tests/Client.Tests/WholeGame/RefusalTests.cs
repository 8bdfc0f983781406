using System.Reflection;
using Willowgate.Tests.Net;

namespace Willowgate.Tests.WholeGame;

/// <summary>Presses everything that sends a request, while the server refuses every deed in words, so that nothing changes.</summary>
public sealed class RefusalTests : InGame
{
    const string Refusal = "请求被拒绝";

    /// <summary>Of rows and cells that look alike only the first are pressed, of a menu's entries all.</summary>
    const int MostAlike = 2, MostEntries = 8, LongestPath = 6;

    /// <summary>Some buttons rest for a moment after each press, answered or not.</summary>
    const double LongestRest = 3.5;

    /// <summary>What these show depends on the button that has opened them.</summary>
    static readonly string[] s_shared = ["UICommonHint/", "m_menu/", "UIBuy/", "UIGoodsTips/", "UIButtonList/"];

    /// <summary>Windows of the login, and those that show only what another window hands them.</summary>
    static readonly string[] s_notOpened =
    [
        "UIChoiceRole", "UIChoiceServer", "UICreateRole", "UIRegister", "UIAccountCancellation", "UIRecentServer", "UIPrivacyPolicy", "UINetworkTimeout",
        "UILogin", "UIMessage", "UIMessageNew", "UILoading", "UIHoldOn", "UIHotFix", "UIGameStartTip", "UIGuide", "UINpcTask", "UINpcTalk", "UINpcTip",
        "BuyTypePanel", "UIBuy", "UIMallInfo", "UIDiscountInfo", "JingpaiPanel", "yikoujiaPanel", "ShangjiaPanel", "BiddingPanel", "VipBuyItemPanel",
        "UIGoodsTips", "UIEquipUpStarBuyPanel", "UIDuihuanPanel", "UIItemList", "UIButtonList", "UIDebugView", "DebugWindows", "UIGMPanel",
        "UIEquipmentTips", "UISkillTips", "UIMain",
    ];

    /// <summary>Buttons that send once and then rest longer, or have nothing more to send.</summary>
    static readonly string[] s_resting = ["buttons/sort", "CurrentMapObj/well/minimap", "chat/contacts", "m_copyBtn", "requests/"];

    /// <summary>What needs a choice first: its window, and what is pressed in it.</summary>
    static readonly (string Window, string[] Presses)[] s_byHand =
    [
        ("UIPlayerBag", ["UIPlayerBag/decompose", "UIPlayerBag/choose", "UIPlayerBag/split"]),
        ("UIAuctionHouse", ["UIAuctionHouse/tab#2", "UIAuctionHouse/bagCell", "UIAuctionHouse/putUp"]),
        ("UIAuctionHouse", ["UIAuctionHouse/tab#4", "UIAuctionHouse/takeDown", "UICommonHint/确定"]),
        ("UISocial", ["UISocial/新打的兵甲", "UISocial/m_receive"]),
        ("UIFriend", ["UIFriend/Enemy", "UIFriend/row", "UIFriend/m_menu/移除仇人", "UICommonHint/确定"]),
        ("UIGuild", ["UIGuild/tab_2", "UIGuild/韩铁衣", "UIGuild/operate", "UIButtonList/转让会长", "UICommonHint/确定"]),
        ("UIGuild", ["UIGuild/tab_4", "UIGuild/skillCard/enter", "UIGuild/row/raise", "UICommonHint/确定"]),
        ("UIGuild", ["UIGuild/tab_4", "UIGuild/donate", "UIGuild/card1/give"]),
        ("UIGuild", ["UIGuild/tab_4", "UIGuild/bonusCard/enter", "UIGuild/m_upBtn", "UICommonHint/确定"]),
        ("UITeam", ["UITeam/exzitBtn"]),
        ("UITeam", ["UITeam/jiesanBtn"]),
        ("UITeam", ["UITeam/小满", "UITeam/m_menu/转让队长"]),
        ("UITeam", ["UITeam/小满", "UITeam/m_menu/踢出队伍"]),
    ];

    /// <summary>Deeds that no button here sends twice, and why.</summary>
    static readonly Dictionary<string, string[]> s_exceptions = new()
    {
        ["on the login's screens, which have answers of their own"] =
            ["c2ls_register_test", "c2ls_cancellation_test", "c2gs_create_player", "c2gs_delete_player", "c2gs_return_select_role"],
        ["only scripts send them"] =
            ["c2gs_change_skill_state", "c2gs_change_career", "c2gs_role_or_price_sell", "c2gs_getback_role", "c2gs_trade_require", "c2gs_change_line"],
        ["no window leads to them yet"] =
        [
            "c2gs_copy_league", "c2gs_pre_enter_league", "c2gs_apply_castle_war", "c2gs_get_castle_war_award", "c2gs_league_auction",
            "c2gs_league_warehouse_up", "c2gs_league_warehouse_buy", "c2gs_league_warehouse_recover", "c2gs_league_warehouse_level",
        ],
        ["sent by a step, a drag, a double click, or by the game itself"] =
        [
            "c2gs_pre_changemap_at_transport", "c2gs_exchange_bag_item", "c2gs_exchang_special_item", "c2gs_bag_to_warehouse", "c2gs_bag_sell_items",
            "c2gs_mail_op", "c2gs_complete_task", "c2gs_rushval_buy", "c2gs_get_rushval_rebate",
        ],
        ["the entry leaves the list with the press"] = ["c2gs_accept_or_refuse_team_invite", "c2gs_aprove_or_refuse_join_team"],
        ["only on the map of a copy or an activity, before an NPC, or in death"] =
        [
            "c2gs_recover_life", "c2gs_pre_enter_copy_map", "c2gs_pre_leave_copy_map", "c2gs_pre_transport_by_npc", "c2gs_cross_req",
            "c2gs_pre_enter_map_activity", "c2gs_buy_map_exp", "c2gs_offer_item_task",
        ],
        ["only without challenges left, or with a higher level"] = ["c2gs_buy_challenge_arena", "c2gs_buy_fund"],
    };

    static readonly HashSet<int> s_deeds =
        [.. WireModel.Schema.Ids.Where(id => id.IsSent && !id.IsStreamed && !id.IsQuestion).Select(id => id.Number)];

    readonly HashSet<string> _sent = [], _known = [];
    readonly List<string> _faults = [];
    readonly Queue<string[]> _paths = [];
    string[] _at = [];

    [Fact]
    public void No_button_is_dead_or_silent_after_a_refusal()
    {
        var end = UIEventEnum.RequestBlocked.Subscribe(() => _faults.Add($"waits: {string.Join(" > ", _at)}"));
        Enter();
        // The story would open its talks in between.
        Command("task none");
        MakeTeam();
        PressByHand();
        PressAll([.. Windows()]);
        Enter(SampleRole.Taoist);
        _known.Clear();
        FoundTeamAndGuild();
        PressAll("UIGuild", "UITeam");
        end();

        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
        var pressed = _sent.Concat(s_exceptions.Values.SelectMany(names => names)).ToList();
        Assert.Empty(_sent.Intersect(s_exceptions.Values.SelectMany(names => names)));
        string unpressed = string.Join(' ',
            WireModel.Schema.Ids.Where(id => s_deeds.Contains(id.Number) && !id.IsRepeatable).Select(id => id.Class!).Except(pressed));
        Assert.True(unpressed.Length == 0, $"No button was found for {unpressed}");
    }

    [Fact]
    public void After_a_refused_flight_the_hero_is_free_and_hears_of_no_time_out()
    {
        Enter();
        Refuse();
        Assert.True(Travel.Fly(1002, 0, 0, Travel.ToMap));
        Wait(0.2);
        Assert.False(Travel.IsPending);
        Wait(SentRequests.TimeoutSeconds + 0.5, 0.1);
        Assert.DoesNotContain("没有响应", Tips);
    }

    [Fact]
    public void The_player_hears_of_a_refusal_with_an_unknown_code()
    {
        const int Unknown = 9;
        Enter();
        Command($"refuse {nameof(c2gs_npc_operator)} {Unknown}");
        Assert.True(NpcOperations.Send(NpcOperation.ExchangeGold));
        Wait(0.3);
        Assert.Contains("操作失败", Tips);
    }

    [Theory]
    [InlineData(nameof(c2gs_shop_buy), true)]
    [InlineData(nameof(c2gs_get_shop_items), false)]
    public void The_player_hears_of_a_purchase_that_was_lost_with_the_line(string lostWith, bool isTold)
    {
        Enter();
        bool isBack = false;
        var end = UIEventEnum.Reconnected.Subscribe(() => isBack = true);
        Command($"drop {lostWith}");
        GatewayClient.Inst.Send(isTold ? new c2gs_shop_buy { shop_id = 1, num = 1 } : new c2gs_get_shop_items());
        Until(() => isBack);
        end();
        Assert.Equal(isTold, Tips.Contains("刚才的操作可能没有完成", StringComparison.Ordinal));
    }

    [Fact]
    public void Free_bag_rows_that_a_lost_connection_has_swallowed_are_asked_for_again()
    {
        Enter(SampleRole.New);
        Refuse();
        Command("level 30");
        Server.Invoke(() => Server.Denied = null);
        int cells = ItemManager.instance.CurGridNum;
        OnServer(session => session.Drop());
        Until(() => GatewayClient.Inst.IsAccepted && Server.Playing.Any());
        Wait(1);
        Command("level 35");
        Command("level 40");
        Assert.Equal((42, 63), (cells, ItemManager.instance.CurGridNum));
    }

    [Fact]
    public void Equipment_whose_card_ran_out_without_a_connection_is_offered_again()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("level 30");
        Command("give 10113");
        Wait(7);
        Assert.True(IsOpen<UIEquipmentTips>());
        Command($"silent {nameof(c2gs_equip_item)}");
        Wait(5);
        Assert.False(IsOpen<UIEquipmentTips>());
        Command("clear");
        Command("drop 0");
        Until(() => IsOpen<UIEquipmentTips>());
        Wait(11);
        Assert.Equal(10113, EquipMents.instance.GetEquipMentItem(EquipPart.Clothe)?.ItemID);
    }

    [Fact]
    public void An_item_that_is_offered_waits_until_the_line_is_restored()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("give 20201");
        Server.Command("drop node");
        Server.Command("drop 0");
        Wait(15);
        Server.Command("clear");
        Until(static () => !ClientSession.IsRestoring);
        Assert.True(Sees("UISkillTips/accept"));
    }

    void Refuse() => Server.Invoke(() => Server.Denied = static request => IsDeed(request) && request is not c2gs_mail_op);

    void MakeTeam()
    {
        TeamManager.instance.RequestCreate();
        Wait(0.5);
        FriendManager.instance.Team(Server.Neighbours.Find("小满")!.Id);
        Until(() => TeamManager.instance.Count == 2);
    }

    void PressByHand()
    {
        Refuse();
        foreach (var (window, presses) in s_byHand)
        {
            _at = presses;
            UIManager.instance.CloseAllUI();
            for (int round = 0; round < 2; round++)
            {
                // What was chosen is still there after the refusal, unless a menu or a dialog has closed.
                if (!Sees(presses[^1]))
                {
                    UIManager.instance.CloseAllUI();
                    Open(window);
                    Array.ForEach(presses[..^1], Press);
                }
                PressRefused(presses[^1]);
            }
        }
        UIManager.instance.CloseAllUI();
        Press("UIMain/pk");
        PressRefused("UIMain/mode2");
        PressRefused("UIMain/mode2");
        Server.Invoke(() => Server.Denied = null);
    }

    void FoundTeamAndGuild()
    {
        Refuse();
        Open("UITeam");
        PressRefused("UITeam/createBtn");
        PressRefused("UITeam/createBtn");
        // The name is taken, and so is the next one.
        Open("UIGuild");
        Press("UIGuild/create");
        foreach (string name in (string[])["问尘居", "听雨楼"])
        {
            Type("UIGuild/createDialog/m_name", name);
            PressRefused("UIGuild/m_createButton");
        }
    }

    void PressRefused(string path)
    {
        // Some buttons rest for a second.
        Wait(1, 0.1);
        ClearSent();
        Press(path);
        var deeds = Sent<IMessage>().Where(IsPressed).ToList();
        _sent.UnionWith(deeds.Select(request => request.GetType().Name));
        if (deeds.Count == 0 || !Tips.Contains(Refusal))
            _faults.Add($"dead or silent: {path}, {deeds.Count} sent, {Tips}");
    }

    static IEnumerable<string> Windows() => typeof(UIManager).Assembly.GetTypes()
        .Where(type => !type.IsAbstract && type.GetCustomAttribute<WindowAttribute>() is not null)
        .Select(type => type.Name).Where(UIManager.Exists).Except(s_notOpened).Order(StringComparer.Ordinal);

    static bool IsDeed(IMessage request) => s_deeds.Contains(request.MessageId) && !Answers.IsQuestion(request);

    /// <summary>Recycling and handing in go on by themselves, as does what is done several times in a row.</summary>
    static bool IsPressed(IMessage request) =>
        IsDeed(request) && !Answers.IsRepeatable(request) && request is not (c2gs_bag_sell_items or c2gs_complete_task);

    void PressAll(params string[] windows)
    {
        Refuse();
        foreach (string window in windows)
        {
            Open([window], isFresh: true);
            Note([window]);
        }
        while (_paths.TryDequeue(out var path))
            Try(path);
        Server.Invoke(() => Server.Denied = null);
    }

    void Try(string[] path)
    {
        if (!Reach(path[..^1]) || !Targets().TryGetValue(path[^1], out var point))
            return;
        _at = path;
        var deeds = Press(point);
        if (deeds.Count > 0)
        {
            _sent.UnionWith(deeds);
            if (!Tips.Contains(Refusal))
                _faults.Add($"silent: {string.Join(" > ", path)}");
            if (!s_resting.Any(path[^1].Contains) && !SendsAgain(path, deeds))
                _faults.Add($"dead: {string.Join(" > ", path)} ({string.Join(' ', deeds)})");
            _at = path;
        }
        if (path.Length < LongestPath)
            Note(path);
    }

    /// <summary>Also when it cannot be reached again in the same way.</summary>
    bool SendsAgain(string[] path, HashSet<string> deeds)
    {
        bool isPressed = false;
        for (double end = Clock.Real + LongestRest; Clock.Real < end;)
            if (Reach(path[..^1], anew: true) && Targets().TryGetValue(path[^1], out var point))
            {
                if (deeds.IsSubsetOf(Press(point)))
                    return true;
                isPressed = true;
            }
        return !isPressed;
    }

    void Note(string[] path)
    {
        foreach (string name in Targets().Keys)
            if (_known.Add(s_shared.Any(name.Contains) ? $"{path[^1]} > {name}" : name))
                _paths.Enqueue([.. path, name]);
    }

    /// <summary>Opens the window and presses again what led there. A window remembers its page; a fresh one does not.</summary>
    bool Reach(string[] path, bool anew = false) =>
        (!anew && _at.AsSpan().SequenceEqual(path)) || Open(path, isFresh: false) || Open(path, isFresh: true);

    bool Open(string[] path, bool isFresh)
    {
        UIManager.instance.CloseAllUI();
        // A button may have sent the hero to somebody, whose talk would cover the next window.
        AutoRealize.instance.CloseReset();
        // Their cards lie over other buttons.
        Offers.instance.Equipment.Clear();
        Offers.instance.Usable.Clear();
        UIManager.instance.CloseUI<UIEquipmentTips>();
        UIManager.instance.CloseUI<UISkillTips>();
        if (isFresh)
            UIManager.instance.OpenUI(path[0])!.GetSceneObject().Destroy();
        UIManager.instance.OpenUI(path[0]);
        Wait(0.3, 0.1);
        foreach (string name in path[1..])
        {
            if (!Targets().TryGetValue(name, out var point))
                return false;
            Press(point);
        }
        _at = path;
        return true;
    }

    /// <summary>Returns the deeds that the press has sent.</summary>
    HashSet<string> Press(Vector2 point)
    {
        Until(() => Ui.TakesPress(point));
        ClearSent();
        Fake.Press(point);
        Step();
        Fake.Release();
        // An item shows its tip when no second click follows.
        Wait(ItemCell.SecondClickSeconds + 0.2, 0.1);
        return [.. Sent<IMessage>().Where(IsPressed).Select(request => request.GetType().Name)];
    }

    static Dictionary<string, Vector2> Targets()
    {
        Dictionary<string, Vector2> targets = [];
        Dictionary<string, int> alike = [];
        foreach (var o in UiQuery.Visible(Ui.Root!.Owner))
        {
            string path = UiQuery.PathOf(o, Ui.Root.Owner);
            // A press on a scroll bar would take the first entries away.
            if (o.Get<Box>() is null || o.Get<Slider>() is { Vertical: true } || path.Contains("close")
                || path.StartsWith(nameof(UIMain), StringComparison.Ordinal) || UiQuery.PointOn(o) is not { } point)
                continue;
            int number = alike[path] = alike.GetValueOrDefault(path) + 1;
            if (number <= (s_shared.Any(path.Contains) ? MostEntries : MostAlike))
                targets.Add($"{path}#{number}", point);
        }
        return targets;
    }
}
