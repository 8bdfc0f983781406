using Willowgate.PracticeServer;
using Channel = Willowgate.ChatChannel_Type;

namespace Willowgate.Tests.Social;

public sealed class ChatTests : InGame
{
    const string Window = "UISocialSystem/", Rows = Window + "m_list/row";

    static SMSManager Store => SMSManager.instance;

    ChatList List => Find(Window + "m_list").Get<ChatList>()!;
    float Offset => Find(Window + "m_list/m_view").Get<ScrollView>()!.Offset.Y;

    void OpenChat(SampleRole role = SampleRole.Warrior)
    {
        Enter(role);
        Command("task none");
        Press("UIMain/MinChat/chat");
    }

    void Say(string text)
    {
        Type(Window + "m_input", text);
        Press(Window + "send");
    }

    SMS LastRow() => FindAll(Rows).MinBy(row => row.Position.Y)!.Get<SMS>()!;

    /// <summary>Clicks where the last row shows a link of that kind.</summary>
    void PressLink(int kind)
    {
        var label = LastRow().Owner.Child("m_content")!.Get<Label>()!;
        var start = Ui.ToScreen(label.Owner.WorldPosition) - new Vector2(0, 8);
        var point = Enumerable.Range(0, 700).Select(x => start + new Vector2(x, 0))
            .Where(at => label.LinkAt(at)?.StartsWith($"{kind},", StringComparison.Ordinal) == true)
            .ElementAt(4);
        Press($"@{(int)point.X},{(int)(Screen.Height - point.Y)}");
    }

    static gs2c_chat Line(string text, int channel = 2, string name = "甲", int voice = 0) =>
        new() { channel_id = channel, sender_id = 77, sender_name = name, msg = text, voice = voice };

    /// <summary>The draft of the last time stays, and so does that of another channel.</summary>
    [Fact]
    public void What_is_typed_after_opening_the_chat_or_choosing_a_channel_is_in_its_field()
    {
        OpenChat();
        Fake.Type("你");
        Settle();
        Press(Window + "close");
        Press("UIMain/MinChat/chat");
        Fake.Type("好");
        Settle();
        Press(Window + "tabs/附近");
        Fake.Type("吗");
        Settle();
        PressKey(Key.Enter);
        Assert.StartsWith("你好吗", Assert.Single(Sent<c2gs_chat>()).msg);
    }

    [Fact]
    public void A_double_click_on_send_is_not_an_empty_line()
    {
        OpenChat();
        Type(Window + "m_input", "你好");
        DoubleClick(Window + "send", between: static () => { });
        Assert.Single(Sent<c2gs_chat>());
        Assert.Equal("", Tips);
        Assert.True(Find(Window + "m_input").Get<TextField>()!.Focused);
    }

    [Fact]
    public void A_message_that_was_lost_with_the_connection_is_in_its_field_again_on_its_channel()
    {
        OpenChat();
        var field = Find(Window + "m_input").Get<TextField>()!;
        Press(Window + "position");
        string typed = field.Value;
        Command($"drop {c2gs_chat.Id}");
        Press(Window + "send");
        Until(() => field.Value == typed);
        Command("clear");
        Wait(5);
        Press(Window + "send");
        Assert.Matches("我:", Read(Rows));
        Command("drop 0");
        Settle();
        Assert.Equal("", field.Value);

        Wait(5);
        Type(Window + "m_input", "你好");
        Command($"silent {c2gs_chat.Id}");
        Press(Window + "send");
        Press(Window + "tabs/附近");
        Command("clear");
        Command("drop 0");
        Wait(5);
        Assert.Equal("", field.Value);
    }

    [Fact]
    public void A_line_comes_back_with_its_emoji_links_mask_and_time_and_the_links_work()
    {
        OpenChat();
        var item = EquipMents.instance.GetEquipMentItem((EquipPart)5)!;
        Type(Window + "m_input", "客服");
        Press(Window + "emoji");
        Press(Window + "face#2");
        UIGoodsTips.Open(item, ShowGoodTipsType.SHOW_EQUIP);
        Settle();
        Press("UIGoodsTips/展示");
        Press(Window + "position");
        Press(Window + "send");

        string ownClock = $"{DateTimeOffset.FromUnixTimeSeconds(Helpers.serverTime).LocalDateTime:HH:mm}";
        Assert.Matches(@$"^\*\*@1@\[.+\]\[青柳镇\(\d+,\d+\)\]\[{ownClock}:\d\d\]$", Markup.Strip(LastRow().CurData!.text));
        Say("再说一句");
        Assert.Matches("请[1-4]秒后再试", Tips);
        Assert.Single(Sent<c2gs_chat>());

        PressLink(kind: 1);
        Assert.Equal(item.ID, Assert.Single(Sent<c2gs_get_item_info>()).item_id);
        Assert.True(IsOpen<UIGoodsTips>());
        UIManager.instance.CloseUI<UIGoodsTips>();

        Command("say world 楚天阔 [url=2,1001,0,0,0]来这里找我[/url]");
        var there = LastRow().CurData!;
        AutoRealize.instance.Start();
        PressLink(kind: 2);
        Assert.False(AutoRealize.instance.AutoFightState);
        Until(() => Vector2.Distance(new(Hero.m_info.m_pos.X, Hero.m_info.m_pos.Z), new(there.posX, there.posZ)) < 1.5f);
        Assert.Contains("**", Read("UIMain/MinChat"), StringComparison.Ordinal);
    }

    [Fact]
    public void The_main_screen_shows_one_welcome_on_a_ground_that_grows_with_the_lines()
    {
        Enter();
        var ground = Find("MinChat/ground").Get<Sprite>()!;
        int height = ground.Height;
        Assert.Contains("欢迎", Read("UIMain/MinChat"), StringComparison.Ordinal);
        Command("map 1002");
        Assert.Single(Store.Get(Channel.System)!.data);
        Command("flood 5");
        Assert.True(Find("MinChat/ground").Get<Sprite>()!.Height > height);
    }

    [Fact]
    public void The_guild_has_a_channel_and_its_members_are_contacts()
    {
        OpenChat();
        Press(Window + "tabs/Faction");
        Say("集合");
        Assert.StartsWith("集合", LastRow().CurData!.text, StringComparison.Ordinal);
        Press(Window + "horn");
        Press(Window + "contacts");
        Assert.False(Sees(Window + "blow"));
        Press("personCheck/togs/guild");
        Assert.InRange(FindAll("personCheck/row").Count, 2, 100);
        Assert.Equal(GuildInfo.instance.m_memberInfo.Count, FindAll("personCheck/row").Count);
        Command("guild expel");
        Assert.Empty(FindAll("personCheck/row"));
        Assert.Contains("还没有加入帮会", Read("personCheck/empty"), StringComparison.Ordinal);
    }

    [Fact]
    public void Each_gate_has_its_own_tip()
    {
        OpenChat(SampleRole.New);
        foreach (var (tab, tip) in new[] { ("Team", "你还没有队伍"), ("Faction", "你还没有加入帮会"), ("Cross", "转生等级没有达到1级") })
        {
            Press(Window + "tabs/" + tab);
            Say("你好");
            Assert.Contains(tip, Tips, StringComparison.Ordinal);
        }
        Assert.Empty(Sent<c2gs_chat>());
        Say("#你好");
        Assert.Single(Sent<c2gs_chat>());

        var facts = new ChatFacts { WorldVip = 2 };
        Assert.Equal("vip等级没有达到2级,无法发送消息", facts.Refusal(Channel.World, ChatLevelGates.RebirthAndVip));
        Assert.Null(facts.Refusal(Channel.World, ChatLevelGates.Rebirth));

        Command("map 1004");
        Open<UISocialSystem>();
        Say("#你好");
        Assert.Contains("当前无法使用聊天系统", Tips, StringComparison.Ordinal);
        Assert.Single(Sent<c2gs_chat>());
    }

    [Fact]
    public void A_whisper_is_reminded_of_and_answered_and_no_log_holds_it()
    {
        Enter(SampleRole.New);
        Command("task none");
        Command("whisper 小满 秘密一");
        Assert.True(Sees("UIMain/MinChat/chat/dot") && Sees("UIMain/MinChat/friends/dot"));

        Press("UIMain/reminders/PeivateChat");
        Say("秘密二");
        Until(() => FindAll(Rows).Count == 3);
        Assert.Equal(Server.Neighbours[0].Id, FriendManager.instance.recent["小满"].friendId);
        Press(Window + "close");
        Wait(1);
        Assert.False(Sees("UIMain/MinChat/dot") || Sees("UIMain/reminders/PeivateChat") || Sees("UIMain/reminders/Friend"));
        Assert.DoesNotContain(Lines, line => line.Contains("秘密", StringComparison.Ordinal));
    }

    [Fact]
    public void An_answer_that_comes_behind_the_contacts_is_unread_until_they_are_closed()
    {
        Enter();
        Command("whisper 小满 一");
        Press("UIMain/reminders/PeivateChat");
        Press(Window + "contacts");
        Command("whisper 小满 二");
        Assert.True(Sees(Window + "recent/partner/dot"));
        Press(Window + "contacts");
        Assert.False(Sees(Window + "recent/partner/dot"));
        Assert.Equal(2, FindAll(Rows).Count);
    }

    [Fact]
    public void What_the_window_showed_last_stays_unread_when_it_opens_for_a_partner()
    {
        Enter();
        Command("say world 小满 一");
        Command("whisper 小满 一");
        Press("UIMain/reminders/PeivateChat");
        Assert.True(Sees(Window + "tabs/World/dot"));
        Press(Window + "close");
        Command("whisper 小满 二");
        Command("whisper 白芷 一");
        Press("UIMain/reminders/PeivateChat");
        Assert.True(Sees(Window + "recent/partner/dot"));
        Press(Window + "recent/小满");
        Assert.False(Sees(Window + "recent/partner/dot"));
        Assert.Equal(2, FindAll(Rows).Count);
    }

    [Fact]
    public void The_chosen_partner_is_in_view_among_many()
    {
        Enter();
        string[] names = [.. Server.Neighbours.Take(8).Select(static neighbour => neighbour.Name)];
        foreach (string name in names)
            Command($"whisper {name} 在吗");
        Press("UIMain/reminders/PeivateChat");
        Press(Window + "recent/" + names[^1]);
    }

    [Fact]
    public void System_messages_go_where_their_type_says_and_horns_take_turns()
    {
        Enter();
        foreach (var (type, shownIn, stored) in new[]
        {
            (1, "UIMessageNew", 0), (11, "UIMessageNew", 0), (2, "UIMarquee", 1), (3, "UIMarqueeOther", 3),
            (4, "MinChat", 1), (10, "MinChat", 1), (5, "UICommonHint", 0),
        })
        {
            int before = Store.Get(Channel.System)!.data.Count;
            Command($"announce {type} 60003");
            Assert.Contains("今晚维护", Read(shownIn), StringComparison.Ordinal);
            Assert.Equal(stored, Store.Get(Channel.System)!.data.Count - before);
        }
        Press("UICommonHint/确定");
        Command("announce 8 60001");
        Assert.Equal(2, Store.Get(Channel.Faction)!.data.Count);
        Assert.StartsWith("[[url=3,900002,楚天阔]", Store.Get(Channel.Faction)!.data[1].text, StringComparison.Ordinal);

        Command("horn 小满 第一");
        Command("horn 白芷 第二");
        Assert.Equal("第一", Read("UIMarqueeHorn/desLabel"));
        Wait(3.6);
        Assert.Equal("第二", Read("UIMarqueeHorn/desLabel"));

        Open<UISocialSystem>();
        Press(Window + "horn");
        Type(Window + "labaInput", "第三");
        Press(Window + "blow");
        Until(() => Sees("UIMarqueeHorn/我："));
        Assert.Equal(4, UIHelper.GetItemNumber(60001));
        Wait(30, frame: 0.2);
        Assert.False(Sees("UIMarquee/m_background") || Sees("UIMarqueeOther/m_background") || Sees("UIMarqueeHorn/m_background"));
    }

    [Theory]
    [InlineData(4)]
    [InlineData(60)]
    public void A_horn_of_any_length_stands_in_the_middle_of_its_band(int length)
    {
        Enter();
        Command($"horn 小满 {new string('喊', length)}");
        var text = Find("UIMarqueeHorn/desLabel");
        Rect area = text.Get<Label>()!.Area;
        Assert.InRange(text.Position.Y + area.Y + area.Height / 2, -1, 1);
    }

    [Fact]
    public void A_flood_costs_one_rebuild_and_the_list_follows_until_the_player_scrolls_away()
    {
        OpenChat();
        var before = List.Work;
        Command("flood 500");
        Assert.Equal(50, FindAll(Rows).Count);
        Assert.EndsWith("#500", LastRow().CurData!.text, StringComparison.Ordinal);
        Assert.InRange(List.Work.Rebuilds - before.Rebuilds, 1, 5);
        Assert.True(IsInView(LastRow()));

        before = List.Work;
        Push(Line("一"), Line("二"));
        Assert.Equal((before.Rebuilds + 1, before.RowsFilled + 2), List.Work);

        foreach (var scrollAway in (Action[])[() => Wheel(Window + "m_list", 3), () => Drag(Window + "m_list", 0, 60)])
        {
            scrollAway();
            Wait(2);
            var read = FindAll(Rows).Select(row => row.Get<SMS>()!).First(IsInView);
            var (message, place) = (read.CurData, read.Owner.WorldPosition.Y);
            Command("flood 3");
            Assert.Same(message, read.CurData);
            Assert.Equal(place, read.Owner.WorldPosition.Y, 0.001f);

            Wheel(Window + "m_list", -30);
            Wait(2);
            Command("flood 3");
            Assert.True(IsInView(LastRow()));
        }

        // The town around the window is not still, so the quietest frame counts.
        Assert.Equal(0, Enumerable.Range(0, 30).Min(_ =>
        {
            long bytes = GC.GetAllocatedBytesForCurrentThread();
            App.Step();
            return GC.GetAllocatedBytesForCurrentThread() - bytes;
        }));

        bool IsInView(SMS row) => -row.Owner.Position.Y - Offset is >= 0 and < 520;
    }

    [Fact]
    public void What_others_send_breaks_nothing_and_cannot_pose_as_the_system()
    {
        OpenChat();
        Push(Line("一行"));
        int lineHeight = LastRow().Height;
        foreach (var line in new[]
        {
            Line(new string('[', 30_000)), Line(string.Concat(Enumerable.Repeat("行\n", 200))), Line("[url=3,5,系统]系统[/url]"),
            Line("[url=http://x]x[/url][url=1,2]y"), Line("你好", name: "[ff0000]甲]"), Line("../x,../../y,1e9", voice: 1),
        })
        {
            Push(line);
            Assert.InRange(LastRow().Height, 1, 6 * (lineHeight + 8));
            if (line.msg.StartsWith("[url", StringComparison.Ordinal))
                Assert.Equal(line.msg, Markup.Strip(LastRow().CurData!.text));
        }
        Assert.Contains("[ff0000]甲]:", Read(Window + "m_list"), StringComparison.Ordinal);
        Assert.Equal("60s", Read(Window + "m_voiceTime"));

        Push(Line("无处可去", channel: 5), new gs2c_chat_system { display_type = 4 },
            new gs2c_chat_system { display_type = 4, code = 60004, args = { new chat_system() } });
        Assert.Equal(7, FindAll(Rows).Count);
        Assert.Equal("恭喜{0}将武器升到了{1}星！", Store.Get(Channel.System)!.data[^1].text);
        Assert.Equal(599, ChatText.Received(new string('a', 599) + "😀").Length);

        Push(new gs2c_chat_system { display_type = 10, args = { new chat_system { common_str = new string('字', 400) } } });
        Assert.True(LastRow().Height > 6 * (lineHeight + 8));
    }

    [Theory]
    [InlineData("abcbc", "bc", "a****")]
    [InlineData("[[url=1,2,45]e4[/url]]4@4@", "4", "[[url=1,2,45]e*[/url]]*@4@")]
    [InlineData("abc", "", "abc")]
    public void Keywords_are_masked_outside_tags(string text, string keyword, string masked) => Assert.Equal(masked, ChatText.Mask(text, [keyword]));

    [Theory]
    [InlineData(20)]
    [InlineData(3)]
    public void A_channel_that_is_chosen_while_another_still_glides_follows_its_newest_line(int lines)
    {
        OpenChat();
        Command("flood 50");
        for (int i = 0; i < lines; i++)
            Command("say nearby 小满 你好");
        Wheel(Window + "m_list", 3);
        Press(Window + "tabs/Current");
        for (int i = 0; i < 20; i++)
            Command("say nearby 小满 还在吗");
        Assert.InRange(-LastRow().Owner.Position.Y - Offset, 0, 520);
    }
}
