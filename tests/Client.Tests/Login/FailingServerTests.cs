using Willowgate.Tests.WholeGame;

namespace Willowgate.Tests.Login;

public class FailingServerTests
{
    const int Visits = 3, Actions = 50, LongestWait = 12;

    /// <summary>Identity, login, servers, their choice, new and given up accounts; game login, new role, entry, deleted role.</summary>
    static readonly int[] s_requests = [1, 10001, 10004, 10007, 10012, 10021, 25001, 25003, 25005, 25008];

    /// <summary>Requests are dropped, refused or never answered while somebody presses what he sees. Then all is well again.</summary>
    [Fact]
    public void Nobody_is_left_behind_on_the_login_screens()
    {
        for (int visit = 0; visit < Visits * LongRun.Times; visit++)
        {
            using var game = new Driver(ClientHost.Headless);
            LongRun.Prepare(game);
            int seed = LongRun.Seed * 10_000 + visit;
            var random = new Random(seed);
            var monkey = new Monkey(game, seed, new());
            game.GoToLoginScreen();
            monkey.GoToLoginScreen(visit % 3);
            for (int action = 0; action < Actions && !GameStateMachine.instance.In(GameStateEnum.Game_Play); action++)
            {
                if (random.Next(4) == 0)
                    game.Command(Drill(random));
                monkey.Act();
                if (random.Next(4) == 0)
                    game.Wait(random.Next(LongestWait), 0.2);
            }

            game.Command("clear");
            game.Wait(45, 0.2);
            Assert.False(Driver.IsOpen<UIHoldOn>() || Driver.IsOpen<UINetworkTimeout>(), monkey.LastSteps);
            for (int dialogs = 0; dialogs < 5 && Driver.IsOpen<UICommonHint>(); dialogs++)
            {
                game.Press(Driver.Sees("UICommonHint/right") ? "UICommonHint/right" : "UICommonHint/center");
                game.Wait(1, 0.2);
            }
            game.LogOut();
            game.Enter();
        }
    }

    static string Drill(Random random)
    {
        int request = s_requests[random.Next(s_requests.Length)];
        return random.Next(6) switch
        {
            0 => "drop 0",
            1 => "drop node",
            2 => $"drop {request}",
            3 => $"silent {request}",
            4 => $"refuse {request} {random.Next(-3, 10)}",
            _ => "clear",
        };
    }
}
