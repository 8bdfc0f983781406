using Willowgate.PracticeServer;

namespace Willowgate.Driving;

/// <summary>Presses on one page while the server or the line misbehaves. Afterwards the page must show what it shows when it is opened
/// afresh, and a button that has sent a request must send it again, or the player must see why not.</summary>
public sealed partial class Monkey
{
    const double LongestRest = 5, TipSeconds = 1.8, LongestLogin = 60;
    const int MostShownDifferences = 6, ControlOpenings = 2;
    const string OnBench = "the piece on the bench";

    sealed record Trouble(string Name, Action<Server, Random> Begin)
    {
        /// <summary>It begins some seconds before it is felt.</summary>
        public bool IsEarly { get; init; }

        /// <summary>Of two presses perhaps only one counts, which cannot be repeated.</summary>
        public bool LosesPresses { get; init; }
    }

    /// <summary>Texts that tell which part of the page is shown. Where they differ, there is nothing to compare. The
    /// synthesis opens at what can be made now, the arena's opponents are drawn anew by the hero's power, and a bench keeps
    /// its piece when another is put on.</summary>
    static readonly string[] s_choices =
    [
        "title/caption", "/pageTitle", "/pageNumber", "/putFlag", "/curSkillName", "/listRecipe/productName", "/details/fightLabel",
        OnBench,
    ];

    static readonly Trouble[] s_troubles =
    [
        new("refuses in words", static (server, _) => server.Denied = IsDeed),
        new("refuses by codes", static (server, random) =>
        {
            int code = random.Next(1, 4);
            foreach (int id in server.HandledRequests.Where(static id => MessageTable.New(id) is { } request && IsDeed(request)))
                server.Drills.Begin(DrillAction.Refuse, $"{id}", code);
        }),
        new("answers late", static (server, _) => server.Drills.Delay(0, 1500)),
        new("answers twice", static (server, _) => server.Drills.Repeats = true),
        new("answers in another order", static (server, random) =>
        {
            foreach (int id in server.HandledRequests.Select(MessageTable.AnswerTo).Where(id => id > 0 && random.Next(2) == 0))
                server.Drills.Delay(id, random.Next(100, 1500));
        }),
        new("cuts the line", static (server, _) => server.Sessions.ToList().ForEach(static session => session.Drop()))
        {
            LosesPresses = true,
        },
        new("lets midnight pass", static (server, _) => server.MoveClock(new TimeSpan(23, 59, 56) - server.LocalTime.TimeOfDay))
        {
            IsEarly = true,
        },
    ];

    readonly List<string> _findings = [];

    /// <summary>`Subject` is what the place showed, `Scrolled` how far its list had scrolled.</summary>
    sealed record Press(string Window, UiPlace Place, string Name, bool IsDouble, object? Subject, Vector2? Scrolled)
    {
        public bool IsDeed { get; init; }

        /// <summary>It has changed something at once, and no answer will come, as when a skill leaves the bar.</summary>
        public bool IsFinal { get; init; }

        public Vector2? Point => Target is { } target ? UiQuery.PointOn(target) : null;

        /// <summary>It shows that it cannot be pressed, or belongs to another thing by now.</summary>
        public bool IsOff => !Equals(SubjectOf(Target), Subject)
            || Target?.Get<Button>() is { Enabled: false } or { Usable: false } or { LooksUsable: false };

        /// <summary>A list may open at another place.</summary>
        public void ScrollAgain()
        {
            if (Scrolled is not { } offset || Target?.Above<ScrollView>() is not { } list)
                return;
            list.Offset = offset;
            list.Restrict(atOnce: true);
        }

        /// <summary>What was pressed, also where its list has moved; else what lies at its place now.</summary>
        SceneObject? Target
        {
            get
            {
                var there = UIManager.instance.ShownObject(Window) is { } window ? Place.In(window) : null;
                return MonkeyTarget.All().Where(target => target.Name == Name)
                    .MaxBy(target => (Equals(SubjectOf(target.Object), Subject), target.Object == there))?.Object ?? there;
            }
        }
    }

    /// <summary>After so many, on average, a page is compared.</summary>
    public int ActionsPerPage { get; init; } = 50;

    /// <summary>How many were compared.</summary>
    public int ComparedPages { get; private set; }

    public List<string> TakeFindings()
    {
        List<string> taken = [.. _findings];
        _findings.Clear();
        return taken;
    }

    /// <summary>A search only chooses the list whose pages turn.</summary>
    static bool IsDeed(IMessage request) =>
        Answers.AreKnown(request) && !Answers.IsQuestion(request) && request is not c2gs_auction_search;

    /// <summary>Opening a mail changes it, but a second press on the open mail rightly does nothing.</summary>
    static bool IsRepeatedByPress(IMessage request) => IsDeed(request) && request is not c2gs_mail_op { op_type: Mail.OpenOperation };

    static bool IsAnsweredByNothing(IMessage request) => !Answers.AreKnown(request) && request is not c2gs_npc_operator;

    static object? SubjectOf(SceneObject? o)
    {
        while (o is { Subject: null })
            o = o.Parent;
        return o?.Subject;
    }

    void TryPage()
    {
        if (!ReturnToMainScreen() || !LeaveFight())
            return;
        var page = Pick(FunctionButtons.All.Where(static button =>
            !button.HasOwnComponent && button.Window != nameof(UISetting) && UIManager.Exists(button.Window)
            && button.IsShown?.Invoke() != false));
        var trouble = Pick(s_troubles);
        int presses = _random.Next(2, 7), troubled = trouble.IsEarly ? -1 : _random.Next(presses);
        if (trouble.IsEarly)
            Begin();
        Show(page);
        Press? deed = null;
        List<Press> done = [];
        for (int i = 0; i < presses && IsPlaying; i++)
        {
            if (i == troubled)
                Begin();
            if (PressInWindows(mayRepeat: !trouble.LosesPresses) is not { } press)
                break;
            done.Add(press);
            if (press.IsDeed)
                deed = press;
        }
        if (!EndTrouble() || UIManager.instance.ShownObject(page.Window) is not { } shown)
            return;
        // Once today's gift is taken, the first recharge opens on the next one. A fresh page also has fresh buttons: so half of the time
        // the old one is pressed instead.
        if (deed is null || (page.Window != nameof(UIFirstRushVal) && _random.Next(2) == 0))
            Compare(page, shown, done, trouble.Name);
        if (deed is not null && !Responds(deed))
            _findings.Add($"Dead after the server {trouble.Name}: {deed.Name}");

        void Begin()
        {
            Note($"{page.Name}: the server {trouble.Name}");
            game.Server.Invoke(() => trouble.Begin(game.Server, _random));
        }
    }

    /// <summary>In a fight, level, bag, tasks and money change by themselves; a wounded hero drinks.
    /// Blessing may go on without its page.</summary>
    bool LeaveFight()
    {
        StopTask();
        Blessing.instance.StopSutoBlessing();
        if (GameGlobalData.instance.mapData.m_mapID != PracticeServer.Travel.Town || MonsterManager.instance.All.Count > 0)
            Command($"map {PracticeServer.Travel.Town}");
        Command("health 100%");
        return WaitForWorld();
    }

    /// <summary>The main task begins by itself after a while.</summary>
    static void StopTask()
    {
        TaskAutoProcess.instance.Stop();
        AutoRealize.instance.CloseReset();
    }

    /// <summary>A window remembers its page; a new one does not.</summary>
    void Show(FunctionButton page)
    {
        StopTask();
        UIManager.instance.CloseAllUI();
        UIManager.instance.OpenUI(page.Window)?.GetSceneObject().Destroy();
        Wait(0.4);
        page.OpenWindow();
        Wait(1);
    }

    Press? PressInWindows(bool mayRepeat)
    {
        var targets = MonkeyTarget.All().Where(target => !target.IsUnit && !target.Name.StartsWith(nameof(UIMain), StringComparison.Ordinal)
            && !IsCloser(target) && target.Object.Get<TextField>() is null && target.Point is not null
            && target.Object.Above<IUIPanel>() is not null).ToList();
        if (targets.Count == 0)
            return null;
        var target = Pick(targets);
        var panel = target.Object.Above<IUIPanel>()!;
        var press = new Press(panel.GetType().Name, UiPlace.Of(target.Object, panel.GetSceneObject()), target.Name,
            mayRepeat && _random.Next(3) == 0, SubjectOf(target.Object), target.Object.Above<ScrollView>()?.Offset);
        Note($"{(press.IsDouble ? "press twice, with the answer between," : "press")} {press.Name}");
        var requests = RequestsOf(() => Do(press, target.Point!.Value));
        var deeds = requests.FindAll(IsRepeatedByPress);
        deeds.ForEach(deed => Note($"  asks for {deed.GetType().Name}"));
        Wait(_random.Next(1, 4) * FrameSeconds);
        return press with
        {
            IsDeed = deeds.Count > 0,
            IsFinal = requests.Exists(IsAnsweredByNothing),
        };
    }

    /// <summary>What the clicks themselves ask for, also without a line. The game may send other requests at the same time.</summary>
    static List<IMessage> RequestsOf(Action clicks)
    {
        List<IMessage> requests = [];
        GatewayClient.Clicked += requests.Add;
        clicks();
        GatewayClient.Clicked -= requests.Add;
        return requests;
    }

    void Do(Press press, Vector2 point)
    {
        if (press.IsDouble)
            ClickTwice(point);
        else
            Click(point);
    }

    void ClickTwice(Vector2 point)
    {
        Click(point);
        Wait(FrameSeconds);
        Click(point);
    }

    void Deny(Predicate<IMessage>? which) => game.Server.Invoke(() => game.Server.Denied = which);

    /// <summary>False when the hero is not in the world afterwards, as when he has logged out.</summary>
    bool EndTrouble()
    {
        Deny(null);
        Command("clear");
        return WaitForWorld();
    }

    bool WaitForWorld()
    {
        for (double end = Clock.Real + LongestLogin; !Driver.IsInWorld && Clock.Real < end;)
            Wait(FrameSeconds);
        Wait(2);
        return Driver.IsInWorld;
    }

    /// <summary>The presses are repeated on the fresh page, since they have chosen what it shows; but now their deeds change nothing.
    /// Some presses may have been lost in the trouble, and an answer may have led away from what they chose: so the page is sound if it
    /// shows what any of them lead to.</summary>
    void Compare(FunctionButton page, SceneObject shown, List<Press> done, string trouble)
    {
        done = done.FindAll(static press => !press.IsFinal);
        // Some deeds come by themselves, such as putting on what is better, or picking up what lies there.
        Deny(static request => request is c2gs_pick_up_item || IsDeed(request));
        var first = Read(shown);
        Wait(1.2);
        var before = Read(shown);
        var moving = Sight.Moving(first, before);
        var board = RankingListDataManager.instance.m_type;
        int level = Helpers.level;
        (int Left, HashSet<(string Path, string Text)> Page, List<string> Differences)? closest = null;
        // A press that was lost in the trouble has changed something only now, as when a skill leaves the bar.
        bool isSpoiled = false;
        if (shown.ActiveInScene)
            // First none; then all twice, since they may have changed a setting back.
            foreach (int left in Enumerable.Range(0, 1 << done.Count).OrderBy(int.PopCount).Prepend(0).Prepend((1 << done.Count) - 1))
            {
                if (Reopen(left) is not { } after)
                    continue;
                var differences = Differences(after);
                if (closest is null || differences.Count < closest.Value.Differences.Count)
                    closest = (left, after, differences);
                if (differences.Count == 0)
                    break;
            }
        // What differs between equal openings changes with the presses, as a tick does, or by itself: no answer has decided it.
        for (int i = 0; i < ControlOpenings && closest is { Differences.Count: > 0 } one; i++)
            if (Reopen(one.Left) is { } again)
            {
                moving.UnionWith(Sight.Moving(one.Page, again));
                closest = (one.Left, again, Differences(again));
            }
        Deny(null);
        // The hero may have reached the next level since the page was read.
        if (closest is null || isSpoiled || Helpers.level != level)
            return;
        ComparedPages++;
        if (closest.Value.Differences is { Count: > 0 } found)
            _findings.Add($"{page.Name}, opened afresh after the server {trouble}, {string.Join("; ", found.Take(MostShownDifferences))}");

        List<string> Differences(HashSet<(string Path, string Text)> after) =>
            Sight.Differences(moving, Shared(before, after), Shared(after, before));

        // Null where the other presses are not possible or lead to another part of the page.
        HashSet<(string Path, string Text)>? Reopen(int left)
        {
            if (isSpoiled)
                return null;
            RankingListDataManager.instance.m_type = board;
            Show(page);
            bool isRepeated = false;
            var requests = RequestsOf(() => isRepeated = done.Where((_, i) => (left >> i & 1) == 0).All(TryAgain));
            isSpoiled = requests.Exists(IsAnsweredByNothing);
            if (!isRepeated || isSpoiled)
                return null;
            Wait(1);
            return UIManager.instance.ShownObject(page.Window) is { } fresh && Read(fresh) is var after
                && Choices(before).SetEquals(Choices(after)) ? after : null;
        }
    }

    static HashSet<(string Path, string Text)> Read(SceneObject page) =>
    [
        .. Sight.Read(page, withTyped: false),
        .. UiQuery.Visible(page).Where(static o => o.Name == "bench").Select(static bench => (OnBench, $"{bench.Subject}")),
    ];

    static HashSet<(string Path, string Text)> Choices(HashSet<(string Path, string Text)> page) =>
        [.. page.Where(static line => s_choices.Any(line.Path.EndsWith))];

    /// <summary>Without the panes that the other page does not show: those are the player's choice, or the result of a deed.</summary>
    static HashSet<(string Path, string Text)> Shared(HashSet<(string Path, string Text)> page, HashSet<(string Path, string Text)> other)
    {
        HashSet<string> there = [.. other.Select(static line => line.Path)];
        return
        [
            .. from line in page
               let around = line.Path[..Math.Max(line.Path.LastIndexOf('/'), 0)]
               let says = line.Text != "" || line.Path.EndsWith("/dot", StringComparison.Ordinal)
               where there.Contains(line.Path) || (says && there.Contains(around))
               select line,
        ];
    }

    /// <summary>What a deed has used up need not be there again.</summary>
    bool TryAgain(Press press)
    {
        if (press.Point is null)
        {
            press.ScrollAgain();
            game.Step(0);
        }
        if (press.Point is { } point)
            Do(press, point);
        else if (!press.IsDeed)
            return false;
        Wait(0.6);
        return true;
    }

    /// <summary>Some buttons rest for a moment after each press.</summary>
    bool Responds(Press press)
    {
        for (double end = Clock.Real + LongestRest; Clock.Real < end;)
        {
            // The same tip comes only once as long as it is shown.
            Wait(TipSeconds);
            if (press.Point is not { } point || press.IsOff)
                return true;
            var before = Sight.Read(Ui.Root!.Owner);
            string tips = Driver.Tips;
            game.ClearSent();
            var requests = RequestsOf(() => Click(point)).FindAll(Answers.AreKnown);
            Wait(0.4);
            if (game.Sent<IMessage>().Exists(sent => requests.Exists(request => Answers.AreSame(sent, request)))
                || Driver.Tips != tips || !Sight.Read(Ui.Root.Owner).SetEquals(before))
                return true;
        }
        return false;
    }
}
