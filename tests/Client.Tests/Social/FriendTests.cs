using Willowgate.PracticeServer;

namespace Willowgate.Tests.Social;

public sealed class FriendTests : InGame
{
    const string Confirm = "UICommonHint/确定";

    static FriendManager Store => FriendManager.instance;

    void AddByName(string name)
    {
        Press("UIFriend/m_addFriend");
        Type("UIFriend/m_input", name);
        Press("UIFriend/yes");
    }

    [Fact]
    public void Each_new_request_reminds_also_while_an_older_one_waits()
    {
        Enter();
        Press("UIMain/reminders/Friend");
        Press("UIFriend/close");
        Assert.False(Sees("UIMain/reminders/Friend"));
        Assert.NotEmpty(Store.validate);
        Command("friend ask 孟千山");
        Assert.True(Sees("UIMain/reminders/Friend"));
    }

    [Fact]
    public void Friends_are_added_accepted_refused_looked_at_and_deleted()
    {
        Enter();
        Press("UIMain/reminders/Friend");
        AddByName("半夏");
        Until(() => Read("UIFriend/m_number") == "9/20");
        Assert.Equal(["白芷", "韩铁衣", "半夏"], Store.friend.Take(3).Select(friend => friend.name));

        Press("UIFriend/tabs/Validate");
        Press("UIFriend/燕归来/selectToggle");
        Press("UIFriend/tabs/Validate");
        Command("friend ask 阿蛮");
        Press("UIFriend/采薇/selectToggle");
        Press("UIFriend/m_agree");
        Assert.Equal((11, "阿蛮"), (Store.friend.Count, Assert.Single(Store.validate).name));

        Press("UIFriend/refuseReqToggle");
        Command("friend ask 孟千山");
        Assert.True(Helpers.PlayerInfo.isRefuseFriendReq && Store.validate.Count == 1);

        Press("UIFriend/tabs/Friend");
        Press("UIFriend/白芷");
        Press("UIFriend/m_menu/查看");
        Assert.Equal("白芷", UICharacter.LookPlayerInfo?.name);
        Press("UICharacter/close");
        Press("UIFriend/白芷");
        Press("UIFriend/m_menu/删除好友");
        Press(Confirm);
        Assert.False(Sees("UIFriend/白芷"));

        Command($"refuse {nameof(c2gs_add_friend_by_name)} -3");
        AddByName("阿蛮");
        Assert.Contains("已经是你的好友", Read("UICommonHint"), StringComparison.Ordinal);
        Press(Confirm);
        Command($"refuse {nameof(c2gs_del_friend)} 1");
        FriendDialogs.DeleteFriend(Store.friend[0]);
        Press(Confirm);
        Assert.Contains("操作失败", Read("UICommonHint"), StringComparison.Ordinal);
        Assert.Equal(10, Store.friend.Count);
    }

    [Fact]
    public void Several_requests_that_are_agreed_to_at_once_do_not_overfill_the_list()
    {
        const int Capacity = 20;
        Enter(SampleRole.New);
        OnServer(session =>
        {
            var (contacts, all) = (session.Of<Contacts>(), session.Server.Neighbours);
            contacts.Friends.AddRange(all.Take(Capacity - 1));
            contacts.Requests.AddRange(all.Skip(Capacity - 1).Take(3));
        });
        Enter(SampleRole.New);
        Open<UIFriend>();
        Press("UIFriend/tabs/Validate");
        foreach (var request in Store.validate.ToArray())
            Press($"UIFriend/{request.name}/selectToggle");
        Press("UIFriend/m_agree");
        Wait(0.5);
        Assert.Equal((Capacity, 2), (Store.friend.Count, Store.validate.Count));
    }

    [Fact]
    public void The_request_of_somebody_whom_the_hero_has_added_himself_is_answered()
    {
        const string Name = "燕归来";
        Enter();
        Assert.Contains(Store.validate, static request => request.name == Name);
        Open<UIFriend>();
        AddByName(Name);
        Until(() => Store.friend.Any(static friend => friend.name == Name));
        Assert.DoesNotContain(Store.validate, static request => request.name == Name);
        Enter(SampleRole.Mage);
        Enter();
        Assert.DoesNotContain(Store.validate, static request => request.name == Name);
    }

    [Theory]
    [InlineData("秦破岳", "对方不在线")]
    [InlineData("无名氏", "该玩家不存在")]
    public void The_guild_leader_who_is_away_is_no_unknown_player(string name, string answer)
    {
        Enter(SampleRole.Mage);
        Open<UIFriend>();
        AddByName(name);
        Assert.Contains(answer, Read("UICommonHint"), StringComparison.Ordinal);
    }

    [Fact]
    public void A_friend_who_comes_to_the_hero_is_the_one_in_the_list()
    {
        Enter(SampleRole.Mage);
        Command("partner");
        Settle();
        var partner = PlayerManager.instance.All.Single(player => player.m_info.m_name == "霍去寒");
        Store.AddFriend(partner.m_info.m_ID);
        Settle();
        Assert.Contains("已经是你的好友", Read("UICommonHint"), StringComparison.Ordinal);
        Press(Confirm);
        Store.Team(partner.m_info.m_ID);
        Until(() => TeamManager.instance.HaveID(partner.m_info.m_ID), 4);
    }

    [Fact]
    public void A_friend_nearby_reads_the_same_in_both_lists()
    {
        Enter();
        Open<UIFriend>();
        string[] asFriend = Columns();
        Press("UIFriend/tabs/Nearby");
        Assert.Equal(asFriend, Columns());

        string[] Columns() => [.. new[] { "m_level", "car", "funcName" }.Select(column => Read($"UIFriend/白芷/{column}"))];
    }

    [Theory]
    [InlineData("白芷", "Friend")]
    [InlineData("石敢当", "Enemy")]
    public void A_contact_who_goes_offline_moves_down_and_keeps_his_other_values(string name, string tab)
    {
        Enter();
        Command("friend enemy 石敢当");
        Open<UIFriend>();
        Press($"UIFriend/tabs/{tab}");
        var list = Store.ListOf(Store.mainOption);
        var contact = list.Single(listed => listed.name == name);
        var before = (contact.level, contact.m_reinLev, contact.funcName);
        Command($"friend offline {name}");
        Assert.Equal(before, (contact.level, contact.m_reinLev, contact.funcName));
        Assert.Contains(contact, list.SkipWhile(listed => listed.IsOnline));
        Assert.Equal("离线", Read($"UIFriend/{name}/m_OnlineLabel"));
    }

    [Fact]
    public void A_player_is_found_and_blacklisted_and_then_not_heard()
    {
        Enter();
        Open<UISocialSystem>();
        Press("UISocialSystem/contacts");
        Press("personCheck/togs/search");
        Type("personCheck/inputName", "无此人");
        Press("personCheck/find");
        Assert.Contains("没有找到该玩家", Tips, StringComparison.Ordinal);
        Type("personCheck/inputName", "阿蛮");
        Press("personCheck/find");
        Assert.False(Sees("personCheck/inputName"));
        Press("personCheck/togs/search");
        Press("personCheck/find");
        Press("personCheck/intoBlackList");
        Command("whisper 阿蛮 喂");
        Assert.Empty(SMSManager.instance.privateData);

        Press("personCheck/togs/blackList");
        Press("personCheck/一壶酒/outBlackList");
        Assert.Equal(["阿蛮"], Store.BlackList.Keys);
    }

    [Fact]
    public void A_friend_who_rises_shows_his_new_level_among_the_contacts_of_the_chat()
    {
        Enter();
        Open<UISocialSystem>();
        Press("UISocialSystem/contacts");
        var friend = Store.friend[0];
        Push(new gs2c_friend_update { player_id = friend.friendId, level = 7 });
        Flush();
        Assert.Equal("LV:7", Read($"personCheck/{friend.name}/lvLab"));
    }

    /// <summary>It asks each frame whether its player is still listed.</summary>
    [Fact]
    public void An_open_menu_allocates_nothing()
    {
        Enter();
        Press("UIMain/MinChat/friends");
        Press("UIFriend/row");
        int allocating = 0;
        for (int i = 0; i < 500; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            App.Step();
            allocating += GC.GetAllocatedBytesForCurrentThread() > before ? 1 : 0;
        }
        Assert.True(Sees("UIFriend/m_menu"));
        // The first frames fill caches.
        Assert.InRange(allocating, 0, 250);
    }

    [Fact]
    public void The_switch_that_refuses_requests_is_right_when_its_answer_came_behind_another_page()
    {
        Enter();
        Open<UIFriend>();
        Press("UIFriend/tabs/Validate");
        Command($"late {gs2c_zhuan_sheng.Id} 2000");
        Press("UIFriend/refuseReqToggle");
        Press("UIFriend/燕归来");
        Press("UIFriend/m_menu/查看");
        Until(static () => Helpers.PlayerInfo.isRefuseFriendReq);
        Press("UICharacter/close");
        Assert.True(Find("UIFriend/refuseReqToggle").Get<Toggle>()!.Value);
    }

    /// <summary>It would lie beside another player.</summary>
    [Theory]
    [InlineData(nameof(UIFriend), "UIFriend/m_menu")]
    [InlineData(nameof(UIRankingList), nameof(UIButtonList))]
    public void The_menu_of_a_player_closes_when_the_list_is_scrolled(string window, string menu)
    {
        Enter();
        Open(window);
        // In the very frame in which it opens.
        PressDown(window + "/row/m_name#2");
        Step();
        Fake.Wheel(3);
        Release();
        Settle();
        Assert.False(Sees(menu));
        Press(window + "/row#2");
        Assert.True(Sees(menu));
        Wheel(window + "/row#5", -3);
        Assert.False(Sees(menu));
    }

    [Fact]
    public void Who_kills_him_becomes_his_enemy()
    {
        Enter(SampleRole.New);
        Command("map 1002");
        Settle();
        Command("duel");
        Until(() => Hero.mDead);
        Assert.Equal("霍去寒", Assert.Single(Store.enemydata).name);
    }

    [Fact]
    public void An_enemy_is_marked_and_revenge_leads_to_him()
    {
        Enter();
        var enemy = PlayerManager.instance.All.First(player => Server.Neighbours.Find(player.m_info.m_ID) is { } other && !Store.IsMyEnemy(other.Id));
        var (id, name, cell) = (enemy.m_info.m_ID, enemy.m_info.m_name, enemy.m_info.m_pos);
        List<long> redrawn = [];
        UIEventEnum.FellowsChanged.Subscribe(redrawn.Add);
        Command($"friend enemy {name}");
        Command($"friend enemy {name}");
        Assert.True(Relations.instance.IsEnemy(id) && redrawn.Contains(id) && Store.enemydata.Count == 3);

        int gold = Helpers.playerData.m_gold;
        Open<UISocial>();
        Press("UISocial/tabs/friend");
        Press("UISocial/options/Enemy");
        Press("UISocial/钓雪翁/revengeBtn");
        Press(Confirm);
        Assert.Empty(Sent<c2gs_revenge_army>());
        Press($"UISocial/{name}/revengeBtn");
        Press(Confirm);
        Until(() => Sent<c2gs_transfer_shoes>() is [{ line_id: 1 }]);
        Settle();
        Assert.InRange(Vector3.Distance(Hero.m_info.m_pos, cell), 2, 6);
        Assert.Equal((gold - 1, false), (Helpers.playerData.m_gold, IsOpen<UISocial>()));

        redrawn.Clear();
        Open<UIFriend>();
        Press("UIFriend/tabs/Enemy");
        Press($"UIFriend/{name}");
        Press("UIFriend/m_menu/移除仇人");
        Press(Confirm);
        Assert.True(!Relations.instance.IsEnemy(id) && redrawn.Contains(id));
    }

    /// <summary>As on a touchpad, or in a slow frame.</summary>
    [Theory]
    [InlineData("UIRankingList", "UIButtonList")]
    [InlineData("UIFriend", "UIFriend/m_menu")]
    public void The_menu_of_a_player_opens_and_closes_at_a_tap_within_one_frame(string window, string menu)
    {
        Enter();
        Open(window);
        for (int row = 1; row <= 2; row++)
        {
            Tap(FindAll($"{window}/row/m_name")[row]);
            Assert.True(Sees(menu));
        }
        Tap(Find($"{window}/title"));
        Assert.False(Sees(menu));

        void Tap(SceneObject target)
        {
            Fake.Press(UiQuery.CentreOf(target));
            Fake.Release();
            Settle();
        }
    }
}
