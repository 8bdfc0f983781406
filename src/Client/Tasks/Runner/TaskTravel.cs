namespace Willowgate;

/// <summary>Gets the hero to a task's map or NPC.</summary>
static class TaskTravel
{
    const int NpcAwayText = 10041066;

    /// <summary>He talks from so many cells away.</summary>
    const int TalkDistance = 2;

    public static void StopHero()
    {
        AutoRealize.instance.StopFindWay(false);
        AutoRealize.instance.CloseAutoFight();
        IHeroUnit.Current.Stop();
    }

    /// <summary>Asks the server to move the hero to that map.</summary>
    public static void ToMap(int map)
    {
        StopHero();
        NpcOperations.Send(NpcOperation.GoToMap, $"{map},0,0");
    }

    /// <summary>Walks up to the place on this map that the NPC's row names, and makes him the current NPC. For the task under way an NPC
    /// who is not in sight is awaited, and so is the end of what the player reads.</summary>
    public static void ToNpc(NpcDef row, Action arrived, bool isAwaited = false)
    {
        if (row.Place is not var (_, place) || MainCharacter.instance?.controller is not { } hero)
            return;
        var goal = ClickCheck.IsWithin(hero.At, place, TalkDistance) ? hero.At : MapControl.Instance.CellBeside(place);
        Action? broken = isAwaited ? TaskUnderWay.instance.OnRouteBroken : null;
        TaskAutoRoute.instance.AutoRoute(new(GameGlobalData.instance.mapData.m_mapID, goal), broken, () =>
        {
            if (NpcManager.instance.Find(row.m_id) is not { } npc)
            {
                if (!isAwaited || !TaskUnderWay.instance.TryAgain())
                    Helpers.SendMessage(NpcAwayText);
                return;
            }
            if (isAwaited && TaskUnderWay.instance.WaitForReader())
                return;
            UIManager.instance.CloseAllUI();
            NpcManager.instance.CurrentNpc = npc;
            arrived();
        });
    }
}

/// <summary>Opens the window that a task's `m_taskjump` names: "window", "window,command",
/// "UICharacter,tab,page" or "UINPCTrans,npc".</summary>
static class TaskJump
{
    public static void Open(string jump)
    {
        switch (jump.Split(','))
        {
            case [""]:
                break;
            case [var name, ..] when WindowKind.Named(name) is null && !Assets.Has<Template>($"UI/{name}"):
                Log.Warn($"A task names the unknown window \"{name}\".");
                UIMessageNew.AddString("功能暂未开放");
                break;
            case ["UINPCTrans", .. var rest]:
                if (NpcDefManager.GetDataByID(TaskTarget.NumberIn(rest.FirstOrDefault(""))) is { } npc)
                    OpenTransport(npc);
                break;
            case ["UICharacter", var tab, var page]:
                UIManager.instance.OpenUI("UICharacter")?.SetCommand($"{tab};{page}");
                break;
            case [var window, var command]:
                UIManager.instance.OpenUI(window)?.SetCommand(command);
                break;
            case [var window, ..]:
                UIManager.instance.OpenUI(window);
                break;
        }
    }

    /// <summary>The page's request names the current NPC, who must not remain the one that was tapped last.</summary>
    static void OpenTransport(NpcDef npc)
    {
        NpcManager.instance.CurrentNpc = NpcManager.instance.Find(npc.m_id);
        UIManager.instance.OpenUI<UINPCTrans>().SetNPCData(npc);
    }
}

public partial class Helpers
{
    /// <summary>What the button of an activity's task does.</summary>
    public static void ActivityTaskProcess(GameTask task) => task.Process();
}
