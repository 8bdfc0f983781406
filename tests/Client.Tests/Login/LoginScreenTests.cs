namespace Willowgate.Tests.Login;

/// <summary>The forms and lists of the login screens, used with pointer and keys.</summary>
public class LoginScreenTests : InGame
{
    public LoginScreenTests()
    {
        Prefs.Set("AndroidAgreement", "true");
        Prefs.Set("curAgreementToggle", "true");
        Launch();
        Until(IsOpen<UINotice>, 60);
        Settle();
    }

    [Fact]
    public void A_registered_account_logs_in_and_reads_notices_openings_and_the_welcome_tip()
    {
        Assert.Contains(NoticeDataManager.instance.notice[0].title, Read("UINotice/heading"));
        Press("UINotice/close");
        Press("UILogin/look");
        Press("UILogin/new");
        Type("UIRegister/name", "newcomer1");
        Type("UIRegister/password", "secret123");
        Type("UIRegister/again", "secret123");
        Type("UIRegister/safe", "recovery1");
        // The account is made, and the answer lost with the connection.
        Command($"late {ls2c_register_ret.Id} 600000");
        PressKey(Key.Enter);
        Command("clear");
        Command("drop 0");
        Press("UICommonHint/center");
        Press("UIRegister/register");
        Press("UIRealNameConfirm/close");
        Assert.True(Find("UILogin/password").Get<TextField>()!.Masked);

        Press("UILogin/login");
        Until(() => Sees("UIRecentServer/soon/row"));
        Assert.Matches(@"^\d\d月\d\d\|\d\d:\d\d\|.", Read("UIRecentServer/soon/row"));
        Press("UIRecentServer/enter");
        Press("UICreateRole/返回");
        Assert.False(Sees("UIChoiceRole/enter") || Sees("UIChoiceRole/delete"));
        int career = 0;
        EventDeleManager.instance.careerItemEvent += chosen => career = chosen.career;
        Press("UIChoiceRole/role");
        Press("UICreateRole/法师");
        Press("UICreateRole/女");
        Press("UICreateRole/法师");
        Assert.Equal((2, true), (career, Find("UICreateRole/woman").Get<Toggle>()!.Value));
        var name = Find("UICreateRole/name").Get<TextField>()!;
        // A pasted book would be laid out whole before the form cuts it.
        int longest = 0;
        name.Changed.Add((_, text) => longest = Math.Max(longest, text.Length));
        Type("UICreateRole/name", new string('长', 5000));
        Assert.Equal((7, true), (name.Value.Length, longest < 100));
        // She walks the town.
        name.Value = "小满";
        Press("UICreateRole/create");
        Press("UICommonHint/center");
        name.Value = "😀 😀 😀 😀";
        Assert.Equal("😀😀😀", name.Value);
        Press("UICreateRole/create");
        Until(IsOpen<UIGameStartTip>, 60);
        Press("UIGameStartTip/go");
        Assert.False(GameStartTip.IsWaiting(ChoiceRoleData.instance.usePlayerId));
    }

    [Fact]
    public void A_long_title_of_an_announcement_fits_its_paper()
    {
        string title = new('长', 30);
        Press("UINotice/close");
        Define.NoticeUrl = "";
        NoticeDataManager.instance.notice.Add(new(9, title));
        Press("UILogin/notice");
        Press($"UINotice/{title}");
        Assert.True(Width("UINotice/heading") < Width("UINotice/paper"));

        int Width(string path) => (int)Ui.Bounds(Find(path), Find(path)).Width;
    }

    [Fact]
    public void Announcements_that_are_opened_again_begin_with_the_first()
    {
        Press("UINotice/close");
        Define.NoticeUrl = "";
        NoticeDataManager.instance.notice.AddRange(Enumerable.Range(3, 9).Select(static number => new NoticeData(number, $"公告{number}")));
        Press("UILogin/notice");
        Wheel("UINotice/list", -20);
        Press("UINotice/公告11");
        Press("UINotice/close");
        Press("UILogin/notice");
        Assert.Equal(0, Find("UINotice/list/scroll").Get<ScrollView>()!.Offset.Y);
    }

    /// <summary>By the time of the second answer he may be reading the last one.</summary>
    [Fact]
    public void Announcements_that_were_asked_for_twice_are_shown_once()
    {
        Press("UINotice/close");
        NoticeDataManager.instance.notice.Clear();
        int shown = 0;
        EventDeleManager.instance.noticeItemEvent += _ => shown++;
        UIManager.instance.OpenUI<UINotice>();
        UIManager.instance.CloseUI<UINotice>();
        Open<UINotice>();
        Assert.Equal(1, shown);
    }

    [Fact]
    public void A_guest_deletes_his_account_without_knowing_its_password()
    {
        Press("UINotice/close");
        // A server's own text may also have a place for the password.
        const int CreatedText = 901126;
        LanguageDefManager.Load([.. LanguageDefManager.data.Values.Where(static row => row.m_languageID != CreatedText),
            new() { m_languageID = CreatedText, m_chinese = "账号：{0}/n密码：{1}" }]);
        LanguageManager.instance.Load();
        Press("UILogin/guest");
        Assert.Contains($"密码：{new string('*', 12)}", Dump("UICommonHint"));
        Press("UICommonHint/center");
        Press("UIRecentServer/delete");
        Press("UICommonHint/left");
        Command($"refuse {nameof(c2ls_cancellation_test)} 1");
        Press("UIAccountCancellation/give");
        Assert.Contains("用户名或密码错误", Tips);

        Command("clear");
        Press("UIAccountCancellation/give");
        Assert.Empty(LocallySaveFile.instance.AccList);
        Assert.Equal("", Find("UILogin/account").Get<TextField>()!.Value);
    }

    [Fact]
    public void The_oldest_of_many_accounts_can_be_chosen()
    {
        Press("UINotice/close");
        for (int number = 11; number <= 21; number++)
        {
            LocallySaveFile.instance.GetAcc($"player{number}");
            LocallySaveFile.instance.Account = $"player{number}";
        }
        Press("UILogin/look");
        Press("UILogin/more");
        Wheel("UILogin/player21", -10);
        Press("UILogin/player11");
        Assert.Equal("player11", Find("UILogin/account").Get<TextField>()!.Value);
        Assert.True(Find("UILogin/password").Get<TextField>()!.Masked);
    }

    [Fact]
    public void The_links_open_pages_that_are_there()
    {
        HasBrowser = true;
        Define.AgreementPage = Define.ChangePasswordPage;
        Press("UINotice/close");
        Press("UILogin/修改密码");
        Press("UILogin/找回密码");
        Press("UILogin/《用户协议》");
        Assert.Equal(3, OpenedPages.Count);
        Assert.All(OpenedPages, address =>
        {
            var page = Http.Get(address);
            Until(() => page.Done);
            Assert.Contains("练习服务器", page.Text);
        });
    }

    [Fact]
    public void A_real_name_that_was_confirmed_in_the_world_is_not_asked_for_again()
    {
        Command("realname off");
        Enter();
        Open<UIRealNameConfirm>();
        Type("UIRealNameConfirm/nameInput", "柳初行");
        Type("UIRealNameConfirm/idCardInput", "11010119900101123x");
        Press("UIRealNameConfirm/confirmBtn");
        Assert.True(LoginData.instance.isRealNameConfirm);

        Command($"refuse {nameof(c2gs_reconnect)} 1");
        Command("drop 0");
        Until(() => Sent<c2ls_login_test>().Count == 2 && IsInWorld);
        Assert.True(LoginData.instance.isRealNameConfirm);
    }

    [Fact]
    public void The_second_half_of_a_double_click_presses_nothing_on_the_next_screen()
    {
        Press("UINotice/close");
        Type("UILogin/account", "player02");
        Type("UILogin/password", "secret123");
        // The upper rim of the button, where the next screen has its own.
        var login = Find("UILogin/login");
        Rect area = login.Get<Sprite>()!.Area;
        Vector2 point = Ui.ToScreen(login.ToWorld(new(area.X + area.Width / 2, area.Top - 8, 0)));
        Click();
        Until(() => Sees("UIRecentServer/enter"));
        Wait(0.1);
        Assert.Equal(Find("UIRecentServer/enter"), Ui.Top(point));
        Click();
        Settle();
        Assert.True(IsOpen<UIRecentServer>() && !LoginFlow.IsRunning);
        Press("UIRecentServer/enter");
        Until(IsOpen<UICreateRole>);

        void Click()
        {
            Fake.Press(point);
            Step(0);
            Fake.Release();
            Step(0);
        }
    }
}

public class LoginDataTests : ClientTest
{
    [Theory]
    [InlineData("[]", "")]
    [InlineData("0", "")]
    [InlineData("""{"data":{"20":"b","1700000000000":"milliseconds","10":"a"}}""", "a b")]
    public void The_list_of_server_openings_skips_invalid_entries(string body, string names) =>
        Assert.Equal(names, string.Join(' ', OpenServerList.Read(body).Select(opening => opening.name)));

    [Fact]
    public void Announcements_without_texts_or_with_numbers_as_texts_are_listed()
    {
        const string body = """{"list":[{"sort":"2","title":"b","content":null,"state":"1"},null,{"sort":1,"title":"a","content":"c"}]}""";
        Assert.True(NoticeDataManager.instance.Read(body));
        Assert.Equal([("a", "c", 0), ("b", "", 1)],
            NoticeDataManager.instance.notice.Select(static notice => (notice.title, notice.content, notice.state)));
    }

    [Fact]
    public void The_chosen_server_closes_with_its_line_in_the_list()
    {
        const int Closed = 100;
        ls2c_gameserverlist_ret list = new();
        list.game_servers.Add(new() { id = 3, region_name = "初柳区" });
        ServerDataManager.instance.Init(list);
        list.game_servers[0] = new() { id = 3, region_name = "初柳区", status = Closed };
        ServerDataManager.instance.Merge(list);
        Assert.Equal(Closed, ServerDataManager.instance.choiceServer!.state);
    }

    [Fact]
    public void A_server_without_name_and_area_is_listed()
    {
        var list = new ls2c_gameserverlist_ret();
        list.game_servers.Add(new() { id = 3 });
        var wire = new WireWriter();
        list.WriteTo(ref wire);
        var received = new ls2c_gameserverlist_ret();
        received.ReadFrom(wire.Written.ToArray());
        wire.Dispose();
        ServerDataManager.instance.Init(received);
        Assert.Equal(("", ""), ServerDataManager.instance.choiceServer!.Parts);
    }
}
