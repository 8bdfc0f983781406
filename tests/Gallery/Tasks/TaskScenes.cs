using Willowgate.Tables;

namespace Willowgate.Gallery;

static class TaskScenes
{
    const int Villager = 3003, Mayor = 50001, Healer = 50003, BountyOfficer = 50004;

    static NpcDef Npc(int id) => NpcDefManager.data[id];

    [Scene("task-tracker")]
    static void Tracker(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        game.Command("map 1002");
        game.Wheel("Mission_Party/task_2", -3);
        game.Press("Mission_Party/task_6");
    }

    [Scene("task-banner")]
    static void Banner(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("task none");
        UIEventManager.instance.OnEvent(UIEventEnum.TaskHandedIn, 50006);
        game.Settle();
    }

    /// <summary>At level 3 the bag is open, the skills are locked and the guild is hidden.</summary>
    [Scene("task-locked-button")]
    static void LockedButton(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("level 3");
        game.Press("skill/lockFuncName");
    }

    [Scene("task-window")]
    static void Window(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        game.Open<UITask>();
        game.Press("UITask/sideTab");
    }

    [Scene("task-window-explanation")]
    static void Explanation(Driver game)
    {
        game.Enter(SampleRole.Taoist);
        game.Open<UITask>();
        game.Press("UITask/guildTab");
    }

    [Scene("task-window-empty")]
    static void EmptyWindow(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("task none");
        game.Open<UITask>();
    }

    [Scene("task-npc-list")]
    static void NpcList(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        UINpcTask.Open(Npc(Villager));
        game.Settle();
    }

    [Scene("task-npc-detail")]
    static void NpcDetail(Driver game)
    {
        NpcList(game);
        game.Press("UINpcTask/row");
    }

    [Scene("task-npc-turn-in")]
    static void TurnIn(Driver game)
    {
        NpcDetail(game);
        game.Press("UINpcTask/m_receiveAward");
        game.Press("UINpcTask/bag/cell#2");
    }

    [Scene("task-npc-empty")]
    static void NpcWithoutTasks(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        UINpcTask.Open(Npc(BountyOfficer));
        game.Settle();
    }

    [Scene("task-npc-talk")]
    static void Talk(Driver game)
    {
        game.Enter(SampleRole.New);
        UINpcTalk.Open(Npc(Mayor));
        game.Settle();
    }

    [Scene("task-npc-tip")]
    static void Tip(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        game.Open<UINpcTip>().SetNPCData(Npc(Healer));
    }

    [Scene("task-popup")]
    static void Popup(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("task 50002");
        game.Wait(3, frame: 0.2);
        game.Press("Mission_Party/task_1");
    }

    [Scene("guide-welcome")]
    static void Welcome(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Press("Mission_Party/task_1");
    }

    [Scene("guide-rebate")]
    static void Rebate(Driver game)
    {
        Welcome(game);
        game.Command("guide rebate 3");
        game.Press("UIGuide/BeginBtn");
    }

    [Scene("guide-joystick")]
    static void Joystick(Driver game)
    {
        Welcome(game);
        game.Press("UIGuide/BeginBtn");
    }

    [Scene("guide-tracker")]
    static void TrackerStep(Driver game)
    {
        Joystick(game);
        game.Drag("run_Control/GameObject", 60, 0);
    }
}
