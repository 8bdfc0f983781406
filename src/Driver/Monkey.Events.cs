using Willowgate.PracticeServer;

namespace Willowgate.Driving;

/// <summary>What happens to the player between his actions.</summary>
public sealed partial class Monkey
{
    public const int LoginScreens = 3;
    const int ActionsPerEvent = 20, MostActionsOutside = 40;

    int _actionsOutside, _slowActions;

    /// <summary>Now and then changes map or role, kills the hero, cuts the connection, or lets the
    /// server do what no button can cause.</summary>
    public void MaybeInterrupt()
    {
        _actionsOutside = IsPlaying ? 0 : _actionsOutside + 1;
        if (_actionsOutside > MostActionsOutside)
            LogInAgain();
        if (--_slowActions == 0)
            EndSlowness();
        if (_slowActions > 0)
            return;
        if (IsPlaying && _random.Next(ActionsPerPage) == 0)
        {
            TryPage();
            return;
        }
        if (_random.Next(ActionsPerEvent) > 0)
            return;
        switch (_random.Next(40))
        {
            case 0: LoseConnection(); break;
            case 1 when IsPlaying: ChangeRole(); break;
            case 2: Command("die"); break;
            case 3: Command($"map {Pick(MapDefManager.data.Keys)}"); break;
            case < 8: SlowDownServer(); break;
            case < 15 when IsPlaying: VisitNpc(); break;
            default: Command(Pick(ServerEvents())); break;
        }
    }

    /// <summary>Plays on each screen before the world, from a first start on.</summary>
    public void VisitLoginScreens(Action actions)
    {
        Note("first start");
        game.Command("realname off");
        game.Launch();
        game.Until(() => Driver.IsOpen<UIPrivacyPolicy>());
        game.Press("UIPrivacyPolicy/accept");
        game.Until(() => Driver.IsOpen<UILogin>(), 60);
        for (int screen = 0; screen < LoginScreens; screen++)
        {
            GoToLoginScreen(screen);
            actions();
        }
    }

    /// <summary>From anywhere to the login form (0), the servers (1) or the roles (2).</summary>
    public void GoToLoginScreen(int screen)
    {
        Note($"to login screen {screen}");
        EndSlowness();
        game.LogOut();
        game.GoToLoginScreen();
        if (screen > 0)
            game.GoToServers();
        if (screen > 1)
            game.GoToRoles();
    }

    string[] ServerEvents()
    {
        string other = Pick(["小满", "楚天阔", "白芷", "燕归来", "阿蛮"]);
        int item = Pick(ItemDefManager.data.Keys), task = Pick(TaskDefManager.data.Keys), activity = Pick(ActivityDefManager.data.Keys);
        return
        [
            $"give {item} {Pick([1, 5, 200])}", $"give {item}", $"loot {item}", $"money {Pick([1, 2, 5])} {Pick([0, 100, 5_000_000])}",
            $"level {Pick([10, 45, 80, 100, 120])}", $"vip {_random.Next(11)}", $"title {Pick(TitleDefManager.data.Keys)}",
            $"buff {Pick(BuffDefManager.data.Keys)}", $"spawn {Pick(MonsterPropertyDefManager.data.Keys)} 2", $"health {Pick([10, 100])}%",
            $"task {task}", $"task {Pick(["done", "push", "drop"])} {task}", $"task {Pick(["none", "bounty"])}",
            $"activity {activity} open", $"activity {activity} {Pick(["open", "close", "end"])}", $"day {_random.Next(1, 40)}",
            $"clock {_random.Next(24)}:59:55", $"boss {Pick(WorldBossDefManager.data.Keys)} {Pick(["alive", "dead"])}", "callboss 60",
            $"copy {Pick(Copy_infoDefManager.data.Keys)}", "leave", $"arena {Pick(["win", "lose"])}", $"rally {other} 1002 40 40",
            $"{Pick(["horn", "whisper", "say world", "voice"])} {other} 你好",
            $"announce {_random.Next(1, 12)} 公告", $"announce {Pick([2, 3])} 公告",
            "mail 3",
            $"friend {Pick(["ask", "online", "offline", "enemy"])} {other}",
            $"team {Pick(["invite", "apply", "hurt", "quit", "expel"])} {other}",
            $"guild {Pick([$"apply {other}", $"quit {other}", "role 0", "role 2", "fund 9000000"])}",
            $"guild {Pick(["boss open", "boss kill", "lot add", "lot outbid"])}",
            $"castle {Pick(["holder 青柳会", "award 1"])}", $"paymode {Pick(["page", "inside", "closed"])}",
            Pick(["pay", "outbid", "sold", "expire", "flash", "market", "fillbag", "gem", "trap", "duel", "partner other", "crowd 20"]),
            Pick(["cross 7", "kick 1", "kick 8", "guild expel", "guild dissolve", "camp 1 2 100", "online 7200", "guide rebate 2"]),
        ];
    }

    /// <summary>A command that does not fit the moment is no fault.</summary>
    void Command(string line)
    {
        Note($"server: {line}");
        game.Server.TryCommand(line, out _);
        Wait(2 * FrameSeconds);
    }

    void VisitNpc()
    {
        var row = Pick(NpcDefManager.data.Values);
        if (Cells.Numbers(row.m_des, least: 3) is not [[_, var x, var z], ..] || !ReturnToMainScreen())
            return;
        Command(row.m_map == GameGlobalData.instance.mapData.m_mapID ? $"place {x + 2} {z}" : $"map {row.m_map} {x + 2} {z}");
        Wait(1);
        if (MonkeyTarget.All().Find(target => target.Name == $"NPC {row.m_id}")?.Point is not { } point)
            return;
        Note($"press NPC {row.m_id}");
        Click(point);
        Wait(1);
    }

    /// <summary>The next actions come before any answer.</summary>
    void SlowDownServer()
    {
        _slowActions = _random.Next(2, 12);
        Note($"the server answers after {_slowActions} actions");
        HoldRequests(true);
    }

    void EndSlowness()
    {
        _slowActions = 0;
        HoldRequests(false);
    }

    void HoldRequests(bool holds) => game.Server.Invoke(() => game.Server.HoldsRequests = holds);

    /// <summary>Sometimes the server then answers nothing for so long that the client gives up.</summary>
    void LoseConnection()
    {
        bool isLong = _random.Next(3) == 0;
        Note(isLong ? "connection lost for long" : "connection lost");
        if (isLong)
            SlowDownServer();
        game.Server.Invoke(() => game.Server.Sessions.ToList().ForEach(session => session.Close()));
        Wait(isLong ? _random.Next(10, 50) : _random.Next(5));
    }

    void ChangeRole()
    {
        Note("change of role");
        LoginFlow.ChangeRole();
        Wait(1);
        var role = Pick(Enum.GetValues<SampleRole>());
        // On another server the list has banned roles, and such as are for sale. The screen lets nobody enter as those.
        if (GameStateMachine.instance.In(GameStateEnum.Choice_Role)
            && ChoiceRoleData.instance.Get((int)role) is { m_msg: { is_forbid: 0, issaling: 0 } })
            game.Enter(role);
    }

    void LogInAgain()
    {
        var role = Pick(Enum.GetValues<SampleRole>());
        Note($"new login as {role}");
        EndSlowness();
        game.LogOut();
        game.Enter(role);
    }
}
