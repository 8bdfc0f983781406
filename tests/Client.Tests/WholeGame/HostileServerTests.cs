using Xunit.Abstractions;

namespace Willowgate.Tests.WholeGame;

/// <summary>Every handled message with hostile values, twice over and in random order, before and after entering, with windows open.</summary>
public sealed class HostileServerTests(ITestOutputHelper output) : WithHostileServer
{
    const int Logins = 2, PassesInWorld = 9, MessagesInFrame = 8, MessagesPerWindow = 64;

    /// <summary>These begin a change of map, which takes long: they come in every third pass.</summary>
    static readonly int[] s_mapChanges =
    [
        gs2c_pre_changemap_at_transport.Id, gs2c_pre_transport_by_npc.Id, gs2c_pre_transfer_shoes.Id, gs2c_pre_leave_copy_map.Id, gs2c_pre_enter_copy_map.Id,
    ];

    [Fact]
    public void No_message_breaks_the_game_and_a_new_login_works()
    {
        GoToLoginScreen();
        for (int login = 0; login < Logins * LongRun.Times; login++)
        {
            Monkey.GoToLoginScreen(login % Monkey.LoginScreens);
            SendAll(Routes, Monkey.Act);
            LogInAndWalk((SampleRole)(login % 4));
            for (int pass = 1; pass <= PassesInWorld; pass++)
                SendAll(Routes.Where(route => LastWords.Contains(route.Id) ? pass == PassesInWorld : pass % 3 == 0 || !s_mapChanges.Contains(route.Id)),
                    UseAnyWindow);
            ForgetHistory();
        }
        LogInAndWalk(SampleRole.Warrior);
        output.WriteLine($"{SentCount} messages of {Routes.Length} kinds, {SentInWorld} of them while the hero stood on a map");
        Faults.AssertNone();
    }

    void LogInAndWalk(SampleRole role)
    {
        LogOut();
        Enter(role);
        Command("task none");
        var start = Hero.At;
        PressKey(Key.Right, 0.6);
        if (Hero.At == start || !Monkey.ReturnToMainScreen())
            Faults.Add([$"The game does not work after a new login; open are {string.Join(", ", OpenWindows)}"], LastSteps);
    }

    /// <summary>Opens a window by its name, as tables and scripts can, or goes on in those that are open.</summary>
    void UseAnyWindow()
    {
        if (Dice.Next(2) == 0 && GameStateMachine.instance.In(GameStateEnum.Game_Play))
        {
            UIManager.instance.CloseAllUI();
            if (Dice.Next(4) > 0)
                OpenByName(Windows[Dice.Next(Windows.Length)]);
            Flush();
        }
        Monkey.Act();
        Monkey.Act();
    }

    /// <summary>The second copy of a message comes at once, or at any other time.</summary>
    void SendAll(IEnumerable<MessageRoute> routes, Action between)
    {
        var turns = routes.Select(Make).SelectMany(message => Dice.Next(2) == 0
            ? [[message, message]]
            : new[] { new[] { message }, [message] });
        foreach (var message in Shuffled(turns).SelectMany(turn => turn))
        {
            Send(message);
            if (SentCount % MessagesInFrame == 0)
                Step(0.06);
            if (SentCount % MessagesPerWindow == 0)
                between();
        }
        Wait(1, frame: 0.2);
    }
}
