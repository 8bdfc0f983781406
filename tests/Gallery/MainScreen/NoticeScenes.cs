namespace Willowgate.Gallery;

/// <summary>The most that one moment brings. `LayoutCheck` measures it all the while.</summary>
static class NoticeScenes
{
    const int UnlockingTask = 50010;

    /// <summary>As long as the input takes it.</summary>
    const string Horn = "听涛阁今晚八点攻城，有志者速来青柳镇东门集合，带足药品和回城石，迟到的自己跟上！先把背包清空，免得到时候捡不了装备。";

    [Scene("notices")]
    static void OnMainScreen(Driver game)
    {
        game.Enter();
        BringAll(game);
    }

    [Scene("notices-new-role")]
    static void OfNewRole(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("task none");
        BringAll(game);
    }

    [Scene("notices-edge-left")]
    static void AtLeftEdge(Driver game) => AtEdge(game, 8, 52);

    [Scene("notices-edge-right")]
    static void AtRightEdge(Driver game) => AtEdge(game, 94, 70);

    /// <summary>Low, and not so low that the middle of the screen is free.</summary>
    [Scene("notices-edge-bottom")]
    static void AtBottomEdge(Driver game) => AtEdge(game, 50, 90);

    static void AtEdge(Driver game, int x, int z)
    {
        game.Enter(SampleRole.New);
        game.Command("task none");
        game.Command($"teleport {x} {z}");
        BringAll(game);
    }

    /// <summary>Below the map's name, at the foot of a map whose entrance is there.</summary>
    [Scene("notices-arrival")]
    static void OnArrival(Driver game)
    {
        game.Enter();
        game.Command("map 80074");
        game.Until(static () => !SceneHelper.bIsChangeScene && Driver.Sees("UIMain/banner"));
        game.Command("announce 3 60004");
        UIMessageNew.AddString("今天的奖励已经领过了");
        UIMessageNew.AddString("组队已满");
        for (int i = 0; i < 4; i++)
        {
            game.Wait(0.25);
            LayoutCheck.NoteNotices();
        }
    }

    [Scene("notices-dialog")]
    static void OverDialog(Driver game)
    {
        game.Enter();
        game.Command("title 4");
        BringAll(game);
    }

    [Scene("notices-window")]
    static void OverWindow(Driver game)
    {
        game.Enter();
        game.Open<UIEquipUpStar>();
        BringAll(game);
    }

    /// <summary>The longest message of the story comes with many attributes.</summary>
    [Scene("notices-rebirth")]
    static void OnRebirth(Driver game)
    {
        game.Enter(SampleRole.Taoist);
        game.Command("level 100");
        game.Press("Mission_Party/转生之路");
        game.Until(static () => Driver.Sees("UICharacter/rebirth/action"));
        game.Wait(4);
        game.Press("UICharacter/rebirth/action");
        for (int i = 0; i < 6; i++)
        {
            game.Wait(0.2);
            LayoutCheck.NoteNotices();
        }
    }

    /// <summary>The main screen shows beside it.</summary>
    [Scene("notices-bag")]
    static void OverBag(Driver game)
    {
        game.Enter();
        game.Open<UIPlayerBag>();
        BringAll(game);
    }

    /// <summary>Levels, a function, an offer, loot, a star, a broadcast, an announcement and a horn, all in one frame, and
    /// then once more for the picture.</summary>
    static void BringAll(Driver game)
    {
        // The map's name has gone.
        game.Wait(4, 0.2);
        Bring(game, 30, seconds: 4);
        Bring(game, 60, seconds: 0.5);
    }

    static void Bring(Driver game, int level, double seconds)
    {
        foreach (string line in (string[])["announce 2 60003", "announce 3 60004", $"horn 楚天阔 {Horn}", $"level {level}", "give 21100",
            "give 20201 3"])
            game.Server.Command(line);
        UIEventManager.instance.OnEvent(UIEventEnum.TaskHandedIn, UnlockingTask);
        UIMessageNew.AddString("升星成功");
        game.Flush();
        for (double waited = 0; waited < seconds; waited += 0.25)
        {
            game.Wait(0.25);
            LayoutCheck.NoteNotices();
        }
    }
}
