/*
 * Brings the running game into states of its main screen, map, coachman's window and settings.
 * Each scene first enters the game through the Driver; then it sends commands, presses controls by
 * their path or opens windows. Some scenes also write to the game's own stores and raise its
 * events, to show what play would seldom bring together. The order matters, since a step relies on
 * what the steps before it have loaded or opened.
 */
using Willowgate.Tables;

namespace Willowgate.Gallery;

static class MainScreenScenes
{
    [Scene("main-screen")]
    static void Town(Driver game)
    {
        game.Enter();
        game.Wait(4, 0.2);
        // First throws on an empty list, so the wait above must have let the players arrive.
        GameGlobalData.instance.mSeleteCharacter = PlayerManager.instance.All.First();
        game.Wait(0.4);
    }

    /// <summary>More than a player ever sees at once.</summary>
    [Scene("main-screen-all-buttons")]
    static void AllButtons(Driver game)
    {
        game.Enter();
        ReminderStore.instance.TeamRequest = new(1, "小满", IsInvitation: true);
        // The request is stored before the event is raised, so that a handler reading the store
        // finds it.
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Team, true);
        game.Press("UIMain/menuBtn");
        List<FunctionManageItem> buttons = [];
        game.Find("UIMain").AllBelow(buttons);
        // Each button is switched on, whatever state the role left it in.
        buttons.ForEach(button => button.Owner.Active = true);
        ReminderStore.instance.Due.UnionWith(Enum.GetValues<BottomRemindType>());
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Mail, true);
        List<Grid> grids = [];
        game.Find("UIMain").AllBelow(grids);
        // The buttons just switched on change what the grids hold, so the grids are asked last.
        grids.ForEach(grid => grid.Request());
    }

    [Scene("main-screen-boss")]
    static void Boss(Driver game)
    {
        game.Enter();
        game.Command("map 1002 144 70");
        // Waits until the monster has arrived after the change of map. The next line uses the same
        // test, so its First finds a match.
        game.Until(() => MonsterManager.instance.All.Any(IsWolfKing));
        GameGlobalData.instance.mSeleteCharacter = MonsterManager.instance.All.First(IsWolfKing);
        game.Flush();
        game.Command("owner 小满");
        game.Command("prop 6 900");
        game.Press("UIMain/growBtn");
        game.Command("power 130000");

        static bool IsWolfKing(MonsterBase monster) => monster.m_info.m_name == "苍狼王";
    }

    [Scene("main-screen-new")]
    static void NewRole(Driver game) => game.Enter(SampleRole.New);

    [Scene("main-screen-gestures")]
    static void Gestures(Driver game)
    {
        game.Enter();
        game.Press("UIMain/auto");
        game.Press("UIMain/gestures");
    }

    [Scene("map")]
    static void Map(Driver game)
    {
        game.Enter();
        game.Command("map 1002");
        game.Press("UIMain/map");
        game.Press("UIMap/places/沙场");
    }

    [Scene("map-world")]
    static void World(Driver game)
    {
        game.Enter();
        game.Open<UIMap>();
        game.Press("UIMap/世界");
    }

    [Scene("map-coachman")]
    static void Coachman(Driver game)
    {
        game.Enter();
        game.Open<UINPCTrans>().SetNPCData(NpcDefManager.GetDataByID(95001)!);
    }

    [Scene("settings")]
    static void General(Driver game) => OpenSettings(game, "基础");

    [Scene("settings-display")]
    static void Display(Driver game) => OpenSettings(game, "画面");

    [Scene("settings-protection")]
    static void Protection(Driver game) => OpenSettings(game, "保护");

    [Scene("settings-battle")]
    static void Battle(Driver game) => OpenSettings(game, "战斗");

    /// <summary>
    /// The page is the caption of a tab and becomes the last part of the control's path.
    /// </summary>
    static void OpenSettings(Driver game, string page)
    {
        game.Enter();
        game.Open<UISetting>();
        game.Press("UISetting/tabs/" + page);
    }
}
