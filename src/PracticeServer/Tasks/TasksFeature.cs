namespace Willowgate.PracticeServer;

/// <summary>Gives tasks, counts deeds for them and takes them in. Accepting is never asked for: the next task comes by itself.</summary>
sealed class TasksFeature : IServerFeature
{
    public const int FirstTask = 50001;
    public const int MainType = 1;

    const int Refused = 1, LeastDailyType = 3, ErrandType = 5, BountyType = 6;
    const int Herb = 50001, Fang = 50002, FangMap = 1002;

    const double ResupplySeconds = 5;

    /// <summary>In cells; the client's own reach and a little more.</summary>
    const int Reach = 8;

    /// <summary>After the features whose state the tasks count.</summary>
    public int Order => 10;

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.Entered += Enter;
        server.Deed += Count;
        server.DayBegan += BeginDay;
        server.Every(ResupplySeconds, () => Array.ForEach([.. server.Playing], static session => session.Of<TaskBook>().Resupply()));
        server.On<c2gs_complete_task>(static (session, request) => HandIn(session, request.task_data_id, null));
        server.On<c2gs_offer_item_task>(static (session, request) => HandIn(session, request.task_id, request));
        server.On<c2gs_give_up_task>(static (session, request) => TakeReport(session, (TaskKind)request.task_data_id));
        server.On<c2gs_do_gather_task>(Gather);
        server.OnNpcOperation(NpcOperation.GoToMap, GoToMap);
        server.On<c2gs_new_handler_guide>(static (session, request) => session.Of<TaskBook>().GuideProgress = request.guide);
    }

    public static bool IsBounty(TaskDef row) => row.m_secondType == BountyType;

    /// <summary>A guild's errands follow each other.</summary>
    public static bool IsErrand(TaskDef row) => row.m_secondType == ErrandType;

    /// <summary>The main tasks in their order.</summary>
    public static IEnumerable<TaskDef> Story()
    {
        for (var row = TaskDefManager.GetDataByID(FirstTask); row is not null;
            row = Successors(row).FirstOrDefault(next => next.m_type == MainType))
            yield return row;
    }

    /// <summary>The guide's text with the steps of these tasks finished.</summary>
    public static string GuideProgressAfter(IEnumerable<TaskDef> tasks)
    {
        var ids = tasks.Select(row => row.m_id).ToHashSet();
        var steps = new List<int>();
        foreach (var first in GuideDefManager.data.Values.Where(step => ids.Contains(step.m_trigger)))
            for (var step = first; step is not null; step = GuideDefManager.GetDataByID(step.m_next))
                steps.Add(step.m_index);
        return $"{string.Concat(steps.Select(step => $"_{step}"))}@0";
    }

    /// <summary>The story counts as done up to the rebirth, without its rewards, and the guide has nothing left to show.</summary>
    public static void SkipStory(TaskBook book)
    {
        book.HasBegun = true;
        book.Completed.UnionWith(Story().TakeWhile(static row => !new HeldTask(row).IsRebirth).Select(static row => row.m_id));
        book.GuideProgress = GuideProgressAfter(TaskDefManager.data.Values);
    }

    static IEnumerable<TaskDef> Successors(TaskDef row) => Cells.Numbers(row.m_nextId).Select(next => TaskDefManager.data[next[0]]);

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        var book = session.Of<TaskBook>();
        SkipStory(book);
        if (sample == SampleRole.Warrior)
            session.Give(new Goods(Herb));
        foreach (var row in Story().Where(IsCompleted).SelectMany(Successors).Where(row => !IsCompleted(row)))
            book.Hold(row);

        bool IsCompleted(TaskDef row) => book.Completed.Contains(row.m_id);
    }

    static void Enter(Session session)
    {
        var book = session.Of<TaskBook>();
        if (!book.HasBegun && session.Of<Progress>().Level > 1)
            SkipStory(book);
        else if (!book.HasBegun)
            book.Hold(TaskDefManager.data[FirstTask]);
        book.HasBegun = true;
        if (!book.IsWatching)
        {
            session.Of<Bag>().CountChanged += _ => book.Recount();
            session.Of<Progress>().Changed += book.Recount;
            book.IsWatching = true;
        }
        book.SendAll();
        session.Send(new gs2c_new_handler_guide { guide = book.GuideProgress });
    }

    static void Count(Deed deed)
    {
        var book = deed.Session.Of<TaskBook>();
        foreach (var task in book.Held)
        {
            if (task.Count(deed))
                book.SendProgress(task);
            else if (task is { FirstGoalId: Fang, IsMet: false } && YieldsFang(deed))
                Give(deed.Session, Fang);
        }
        book.Recount();
    }

    static void Give(Session session, int item)
    {
        if (!session.Give(new Goods(item)))
            session.Tip(Bag.NoRoomIn(Bag.KindOf(item)));
    }

    /// <summary>Every monster of the map does: for a collection the client hunts the nearest, and
    /// may never come back to the wolves.</summary>
    static bool YieldsFang(Deed deed) => deed.Kind == DeedKind.Killed && deed.Session.Of<RoleLocation>().Map == FangMap;

    static void HandIn(Session session, int id, c2gs_offer_item_task? offer)
    {
        var book = session.Of<TaskBook>();
        if (session.Refusal != 0 || book.Find(id) is not { } task || !CanHandIn(session, task, offer))
        {
            session.Send(new gs2c_complete_task { task_data_id = id, ret_code = session.Refusal != 0 ? session.Refusal : Refused });
            return;
        }
        book.Reward(task.Row);
        if (task.FirstGoalId == Fang)
            session.TryPay(new Goods(Fang, (int)session.CountOf(Fang)));
        if (offer is not null)
        {
            var stack = session.Of<Bag>()[(BagKind)offer.type][offer.bag_index];
            session.Of<Bag>().SetCount((BagKind)offer.type, stack, stack.count - 1);
        }
        session.Send(new gs2c_complete_task { task_data_id = id });
        // A command may have begun the next one already.
        foreach (var next in Successors(task.Row).Where(next => book.Find(next.m_id) is null))
            book.Accept(next);
    }

    static bool CanHandIn(Session session, HeldTask task, c2gs_offer_item_task? offer)
    {
        bool isOfferRight = task.Kind == TaskKind.TurnIn
            ? offer is { type: (int)BagKind.Materials or (int)BagKind.Equipment } && offer.item_id == task.FirstGoalId
                && session.Of<Bag>()[(BagKind)offer.type].GetValueOrDefault(offer.bag_index)?.item_id == offer.item_id
            : offer is null;
        bool isMet = task.IsMet || (task.Kind == TaskKind.Guild && session.Of<Role>().Guild.Length > 0);
        if (!isOfferRight || !isMet)
            return false;
        var rewards = session.Of<TaskBook>().RewardsOf(task.Row);
        bool hasRoom = session.HasRoomFor(rewards);
        if (!hasRoom)
            session.Tip(session.NoRoomFor(rewards));
        return hasRoom;
    }

    /// <summary>The client says that a window was opened, an NPC talked to, or a place visited.</summary>
    static void TakeReport(Session session, TaskKind kind)
    {
        var book = session.Of<TaskBook>();
        foreach (var task in book.Held.Where(task => task.Kind == kind && session.Refusal == 0))
        {
            bool isDone = kind switch
            {
                TaskKind.OpenWindow => true,
                TaskKind.Talk => IsNear(session, NpcDefManager.GetDataByID(task.Row.m_endNpc)?.m_des),
                TaskKind.Visit => IsNear(session, task.Row.m_path),
                _ => false,
            };
            if (isDone && task.Advance())
                book.SendProgress(task);
        }
    }

    static void Gather(Session session, c2gs_do_gather_task request)
    {
        var book = session.Of<TaskBook>();
        if (session.Refusal != 0 || book.Find(request.task_data_id) is not { Kind: TaskKind.Gather or TaskKind.TurnIn, IsMet: false } task)
            return;
        var patch =
            NpcDefManager.data.Values.FirstOrDefault(npc => npc.Service == NpcServices_Type.Npc_Gather && IsNear(session, npc.m_des));
        if (patch is null)
            return;
        if (task.Kind == TaskKind.Gather && task.Advance())
            book.SendProgress(task);
        Give(session, Herb);
        session.Did(DeedKind.Gathered, patch.m_id);
    }

    /// <summary>To whoever calls for help: "map,x,z"; for a task, to the map's start: "map,0,0".</summary>
    static void GoToMap(Session session, string content)
    {
        if (Cells.Numbers(content) is [[var map, .. var place]] && MapDefManager.GetDataByID(map) is not null)
            session.Of<Travel>().Announce(TravelKind.Shoes, map, place is [> 0 and var x, > 0 and var z] ? new(x, z) : null);
        else
            session.Tip("无法前往该地图");
    }

    static bool IsNear(Session session, string? place) =>
        Cells.Numbers(place ?? "", least: 3) is [[var map, var x, var z, ..], ..]
        && session.Of<RoleLocation>() is var here && here.Map == map && Ground.Steps(here.At, new(x, z)) <= Reach;

    /// <summary>All but the main and the side tasks come again for those who have had them, of a chain only the first. What
    /// is finished but not handed in is paid by mail, so that it does not count for the new day.</summary>
    static void BeginDay(Session session)
    {
        var book = session.Of<TaskBook>();
        TaskDef[] daily = [.. TaskDefManager.data.Values.Where(row => row.m_secondType >= LeastDailyType)
            .Where(row => book.Completed.Contains(row.m_id) || book.Find(row.m_id) is not null)];
        TaskDef[] later = [.. daily.SelectMany(Successors)];
        TaskDef[] finished = [.. daily.Where(row => book.Find(row.m_id) is { IsMet: true })];
        foreach (var row in finished)
        {
            session.Of<Progress>().GainExperience(row.m_awardExp);
            session.Mail("昨日任务的酬劳", "任务昨日已经办妥，酬劳随信奉上。", book.RewardsOf(row));
        }
        book.Drop(row => later.Contains(row) || finished.Contains(row));
        book.Completed.ExceptWith(daily.Select(row => row.m_id));
        foreach (var row in daily.Except(later).Where(row => book.Find(row.m_id) is null))
            book.Hold(row);
        // The whole list: a `gs2c_reset_task_list` would take the held bounties away, and end the hunt for them.
        book.SendAll();
    }
}
