namespace Willowgate.PracticeServer;

/// <summary>What can be typed to try tasks and the guide, and the rebate that the guide offers.</summary>
sealed class TaskCommands : IServerFeature
{
    const int CoinsPerRecharge = 40000, SilverPerRecharge = 20000;

    sealed class Rebate
    {
        public int Count { get; set; }
    }

    public void Register(Server server)
    {
        server.Command("task", "ID begins that task; done ID, drop ID, push ID, bounty; none skips story and guide", Run);
        server.Command("guide", "sends that progress text; \"rebate COUNT\" offers a rebate in step 2", Guide);
        server.On<c2gs_get_rushval_rebate>(static (session, _) =>
        {
            int count = session.Of<Rebate>().Count;
            session.Give(new Goods(Purse.Coin, count * CoinsPerRecharge), new Goods(Purse.Silver, count * SilverPerRecharge));
            Offer(session, 0);
        });
        server.Entered += static session =>
        {
            if (session.Of<Rebate>().Count is > 0 and var left)
                Offer(session, left);
        };
    }

    static void Offer(Session session, int count) =>
        session.Send(new gs2c_rushval_rebate_info { rushval_count = count, rebate_count = session.Of<Rebate>().Count = count });

    static void Run(Session session, string what, int id = 0)
    {
        var book = session.Of<TaskBook>();
        switch (what)
        {
            case "none":
                book.Drop(_ => true);
                TasksFeature.SkipStory(book);
                SendAll(session);
                break;
            case "done":
                var task = book.Find(id) ?? throw new CommandException($"the hero does not hold task {id}");
                task.Meet();
                book.SendProgress(task);
                break;
            case "drop":
                book.TakeBack(id);
                break;
            case "push":
                session.Send(new gs2c_accept_task { task_data_id = id });
                break;
            case "bounty":
                book.Drop(TasksFeature.IsBounty);
                session.Send(new gs2c_refresh_bounty_task());
                break;
            default:
                Begin(session, (int.TryParse(what, out id) ? TaskDefManager.GetDataByID(id) : null)
                    ?? throw new CommandException($"there is no task {what}"));
                break;
        }
    }

    /// <summary>All main tasks before a main task count as handed in, with their rewards.</summary>
    static void Begin(Session session, TaskDef task)
    {
        var book = session.Of<TaskBook>();
        if (task.m_type == TasksFeature.MainType)
        {
            book.Drop(row => row.m_type == TasksFeature.MainType);
            TaskDef[] before = [.. TasksFeature.Story().TakeWhile(row => row != task)];
            book.Completed.ExceptWith(TasksFeature.Story().Skip(before.Length).Select(row => row.m_id));
            foreach (var earlier in before.Where(row => !book.Completed.Contains(row.m_id)))
                book.Reward(earlier);
            book.GuideProgress = TasksFeature.GuideProgressAfter(before);
        }
        book.Drop(row => row == task);
        SendAll(session);
        book.Accept(task);
    }

    static void SendAll(Session session)
    {
        session.Of<TaskBook>().SendAll();
        session.Send(new gs2c_new_handler_guide { guide = session.Of<TaskBook>().GuideProgress });
    }

    static void Guide(Session session, string text, int count = 1)
    {
        if (text == "rebate")
            Offer(session, count);
        else
            session.Send(new gs2c_new_handler_guide { guide = session.Of<TaskBook>().GuideProgress = text });
    }
}
