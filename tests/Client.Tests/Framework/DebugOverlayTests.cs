namespace Willowgate.Tests.Framework;

public sealed class DebugOverlayTests : InGame
{
    [Theory]
    [InlineData("Debug", 6, true)]
    [InlineData("Debug", 5, false)]
    [InlineData("Release", 6, false)]
    public void Six_quick_clicks_in_the_corner_open_it_outside_release(string mode, int clicks, bool opens)
    {
        Files.Write(Define.ModeFilePath, System.Text.Encoding.UTF8.GetBytes(mode));
        GoToLoginScreen();
        for (; clicks > 0; clicks--)
        {
            Fake.Press(new(20, Screen.Height - 20));
            Step();
            Fake.Release();
            Step();
        }
        Settle();
        Assert.Equal(opens, IsOpen<UIDebugView>());
    }

    [Fact]
    public void It_names_the_resource_version_and_stays_until_it_is_closed()
    {
        GoToLoginScreen();
        AppInfo.ResourceVersion = "37";
        Open<UIDebugView>();
        Assert.True(Sees("UIDebugView/调试面板 版本[0.7.0.37]"));
        Enter();
        Assert.True(IsOpen<UIDebugView>());
        Press("UIDebugView/关闭");
        Assert.False(IsOpen<UIDebugView>());
    }

    [Fact]
    public void A_script_adds_rows_and_is_dropped_when_it_fails()
    {
        Files.Write(Define.ModeFilePath, "Debug"u8.ToArray());
        GoToLoginScreen();
        File.WriteAllText(Path.Combine(Files.Data, "__debug__.lua"), """
            clicks = 0
            function __debugView__(view)
              if view:Button("count") then clicks = clicks + 1 end
              view:Label("clicks " .. clicks)
              assert(clicks < 2, "too many")
            end
            """);
        Open<UIDebugView>();
        Until(() => Sees("UIDebugView/加载Lua调试面板"));
        Press("UIDebugView/加载Lua调试面板");
        Press("UIDebugView/count");
        Assert.True(Sees("UIDebugView/clicks 1"));
        Press("UIDebugView/count");
        Wait(0.2);
        Assert.Contains("too many", Assert.Single(TakeErrors()));
        Assert.False(Sees("UIDebugView/count"));
        Press("UIDebugView/日志");
        Assert.True(IsOpen<DebugWindows>());
    }

    [Fact]
    public void The_notes_have_a_page_of_handled_messages()
    {
        Files.Write(Define.ModeFilePath, "Debug"u8.ToArray());
        Enter();
        Open<DebugWindows>();
        while (!Sees("DebugWindows/MsgLog"))
            Press("DebugWindows/next");
        Assert.True(Sees("DebugWindows/gs2c_"));
    }

    /// <summary>Each button of the GM panel, and what it changes.</summary>
    [Fact]
    public void The_practice_server_does_what_each_gm_button_says()
    {
        Enter();
        int mails = MailManager.instance.data.Count;
        Open<UIGMPanel>();
        Press("UIGMPanel/升到一百级");
        Press("UIGMPanel/一千万金币");
        Press("UIGMPanel/十万元宝");
        Press("UIGMPanel/收到五封邮件");
        Assert.Equal((100, 10_000_000, 100_000), (Helpers.PlayerInfo.m_level, Helpers.playerData.m_coin, Helpers.playerData.m_gold));
        Assert.Equal(mails + 5, MailManager.instance.data.Count);
        Press("UIGMPanel/前往郊野");
        Until(static () => GameGlobalData.instance.mapData.m_mapID == 1002);
        Open<UIGMPanel>();
        Press("UIGMPanel/回到青柳镇");
        Until(static () => GameGlobalData.instance.mapData.m_mapID == 1001);
    }

    [Fact]
    public void Its_buttons_change_the_speed_and_send_a_command()
    {
        Enter();
        Open<UIDebugView>();
        Press("UIDebugView/加速游戏");
        Press("UIDebugView/加速游戏");
        Assert.True(Sees("UIDebugView/当前游戏速度：1.2"));
        Press("UIDebugView/GM");
        Press("UIGMPanel/升到一百级");
        Assert.Equal((2, "@level 100"), Sent<c2gs_chat>().Select(chat => (chat.channel_id, chat.msg)).Single());
        Assert.Equal(100, Helpers.PlayerInfo.m_level);

        Define.GmRestrictedAddress = Game.IP;
        UIManager.instance.CloseUI<UIGMPanel>();
        Settle();
        Open<UIGMPanel>();
        Assert.Equal($"[u]{GmButtonDefManager.data.Values.ElementAt(3).m_des}", Find("UIGMPanel/cells").Below<Label>()!.Text);
        Assert.False(Sees("UIGMPanel/升到一百级"));
    }
}
