namespace Willowgate.Tests.Social;

/// <summary>Operations that scripts and templates may call, and that no control of ours does.</summary>
public sealed class UnboundOperationTests : InGame
{
    [Fact]
    public void The_chat_scrolls_to_a_row_counts_unread_lines_and_starts_anew_after_a_clear()
    {
        Enter();
        Open<UISocialSystem>();
        Command("flood 60");
        var (page, store) = (Find("UISocialSystem/chat").Get<ChatSystem>()!, SMSManager.instance);
        var world = store.data!;
        page.Position(3);
        Assert.Equal((false, world.data[3]), (world.sv_data.lockScreen, world.sv_data.anchor));
        page.Position(999);
        Assert.True(world.sv_data.lockScreen);
        Assert.Equal((60, 50, 0), (world.newSMS, world.limitNewSMS, world.newSMSValidIndex));
        Assert.True(ChatDraft.IsEmojiTxt("@1@") && !ChatDraft.IsEmojiTxt("@1"));

        page.AnchorChannelOnClick();
        Assert.Equal(ChatChannel_Type.Anchor, store.sendChannel);
        store.Clear();
        Command("flood 1");
        Assert.Single(store.data!.data);

        var banners = MarqueeData.instance;
        foreach (string line in (string[])["announce 2 60003", "announce 2 60003", "announce 3 60003", "horn 小满 一", "horn 小满 二"])
            Command(line);
        Assert.True(banners is { Count: > 0, OtherCount: > 0, HornCount: > 0 });
        HornData.instance.Push(world.data[0]);
        banners.Clear();
        banners.ClearOtherData();
        banners.ClearHornData();
        HornData.instance.Clear();
        Assert.Equal(0, banners.Count + banners.OtherCount + banners.HornCount + HornData.instance.Count);
    }

    [Fact]
    public void The_friend_page_acts_on_the_contact_whose_menu_was_opened()
    {
        Enter();
        Open<UISocial>();
        Press("UISocial/tabs/friend");
        Press("UISocial/options/Validate");
        var page = Find("UISocial/list").Above<Friend>()!;
        page.MenuAgreeOnClick();
        Press("UISocial/燕归来");
        page.MenuAgreeOnClick();
        Press("UISocial/options/Validate");
        Press("UISocial/采薇");
        page.MenuApplyOnClick();
        page.MenuRefuseOnClick();
        Settle();
        Assert.Equal([1, 0], Sent<c2gs_respond_add_friend>().Select(answer => answer.respond));
        Assert.Single(Sent<c2gs_add_friend>());

        page.PrivateChat("");
        Settle();
        Assert.Equal("私聊", Read("UISocialSystem/curChanelLab"));
        Press("UISocialSystem/close");
        Assert.True(IsOpen<UISocial>());
    }

    [Fact]
    public void A_free_place_asks_to_join_another_team_and_to_fill_the_own()
    {
        Enter();
        Open<UITeam>();
        Press("UITeam/NearTeam");
        Press("UITeam/楚天阔/see");
        Find("UITeam/oneTeam/row#1").Get<UITeamInfoNode>()!.Reset(Server.Neighbours[1].Id);
        Press("UITeam/空位");
        Until(() => Sees("UITeam/myTeam/洛清秋"));

        var row = Find("UITeam/myTeam/row#1").Get<UITeamInfoNode>()!;
        row.OutTeamClick();
        row.Reset();
        Assert.False(Sees("UITeam/myTeam/楚天阔") || Sees("UITeam/空位"));
        row.Reset(0);
        Press("UITeam/空位");
        Assert.True(Sees("UITeam/nearPlayers"));
        Assert.Equal(Server.Neighbours[1].Id, Assert.Single(Sent<c2gs_team_kick_out_member>()).member_id);

        Press("UITeam/m_toggs");
        Press("UITeam/MyTeam");
        Press("UITeam/exzitBtn");
        Assert.True(TeamManager.instance is { m_autoTeam: true, m_isCreate: false });
    }
}
