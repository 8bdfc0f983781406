using Willowgate.PracticeServer;

namespace Willowgate.Tests.Social;

public sealed class TransferTests : InGame
{
    const string Window = "UIChangeServer/";
    const int Ferryman = 60001;

    int UnmetConditions => FindAll(Window + "mark").Count(mark => mark.Get<Sprite>()!.Picture == "cuo");
    int Transfers => Sent<c2gs_npc_operator>().Count(request => request.operator_type == (int)NpcOperation.ChangeServer);

    void VisitFerryman()
    {
        TaskManager.instance.OpenPathOf(NpcDefManager.GetDataByID(Ferryman)!);
        Settle();
    }

    void EnterWorldOn(int server)
    {
        Until(() => ServerDataManager.instance.choiceServer?.id == server && !LoginFlow.IsRunning);
        Settle();
        var roles = LoginFlow.To(LoginGoal.Roles, new(Server: ServerDataManager.instance.choiceServer));
        Until(() => roles.IsCompleted);
        Assert.Equal("莫问尘", Game.mPlayerList![0].name);

        // The first of the list, whatever sample it is.
        Enter(SampleRole.New);
    }

    [Fact]
    public void The_ferryman_takes_a_role_to_an_older_server_for_a_thousand_silver()
    {
        Enter(SampleRole.Taoist);
        VisitFerryman();
        Press(Window + "choose");
        Assert.True(Sees(Window + "noServers"));
        Press(Window + "back");

        OnServer(session => session.Of<Mailbox>().Mails.ToList().ForEach(session.Of<Mailbox>().Remove));
        Command("moveto 7");
        EnterWorldOn(7);
        Command("level 89");
        VisitFerryman();
        Assert.Equal(1, UnmetConditions);
        Press(Window + "close");
        Command("level 95");
        VisitFerryman();
        Assert.Equal(0, UnmetConditions);
        Command("level 89");
        Assert.Equal(1, UnmetConditions);
        Command("level 95");

        Press(Window + "choose");
        Assert.Equal("S1 青柳|S2 听雨|S3 望舒", Read(Window + "list"));
        Press(Window + "S2 听雨");
        Command("money 5 999");
        Press(Window + "transfer");
        Assert.True(IsOpen<UICommonHint>() && Transfers == 0);
        UIManager.instance.CloseUI<UICommonHint>();

        Command("money 5 1000");
        DoubleClick(Window + "transfer");
        EnterWorldOn(2);
        Assert.Equal((1, 0), (Transfers, Helpers.playerData.m_yinliang));
    }

    /// <summary>The list of roles has four places.</summary>
    [Fact]
    public void A_role_stays_where_it_can_be_chosen()
    {
        Enter(SampleRole.Taoist);
        OnServer(static session =>
        {
            var (role, accounts) = (session.Of<Role>(), session.Server.Shared<Accounts>());
            accounts.Find(role.Owner)!.Roles.AddRange(Enumerable.Range(1, 4).Select(_ => new Role { Server = 7, Owner = role.Owner }));
        });

        Assert.False(Server.TryCommand("moveto 7", out string error));

        Assert.Contains("4 roles", error, StringComparison.Ordinal);
    }
}
