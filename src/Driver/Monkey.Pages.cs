using Willowgate.PracticeServer;

namespace Willowgate.Driving;

/// Presses on one page while the server or the line misbehaves. Afterwards the page must show what it shows when it is opened afresh,
/// and a button that has sent a request must send it again, or the player must see why not.
public sealed partial class Monkey
{
    const double LongestRest = 3.5, LongestLogin = 60;

    static readonly (string Name, Action<Server, Random> Begin)[] s_troubles =
    [
        ("refuses in words", static (server, _) => server.Denied = IsDeed),
        ("refuses by codes", static (server, random) =>
        {
            int code = random.Next(1, 4);
            foreach (int id in server.HandledRequests.Where(static id => MessageTable.New(id) is { } request && IsDeed(request)))
                server.Drills.Begin(DrillAction.Refuse, $"{id}", code);
        }),
        ("answers late", static (server, _) => server.Drills.Delay(0, 1500)),
        ("answers twice", static (server, _) => server.Drills.Repeats = true),
        ("answers in another order", static (server, random) =>
        {
            foreach (int id in server.HandledRequests.Select(MessageTable.AnswerTo).Where(id => id > 0 && random.Next(2) == 0))
                server.Drills.Delay(id, random.Next(100, 1500));
        }),
        ("cuts the line", static (server, _) => server.Sessions.ToList().ForEach(static session => session.Drop())),
        ("lets midnight pass", static (server, _) => server.MoveClock(new TimeSpan(23, 59, 59) - server.LocalTime.TimeOfDay)),
    ];

    readonly List<string> _findings = [];

    sealed record Press(string Window, UiPlace Place, string Name, bool IsDouble)
    {
        public bool IsDeed { get; init; }
        public Vector2? Point =>
            UIManager.instance.ShownObject(Window) is { } window && Place.In(window) is { } target ? UiQuery.PointOn(target) : null;
    }

    public bool ComparesPages { get; init; }

    /// How many were compared.
    public int ComparedPages { get; private set; }

    public List<string> TakeFindings()
    {
        List<string> taken = [.. _findings];
        _findings.Clear();
        return taken;
    }

    static bool IsDeed(IMessage request) => Answers.AreKnown(request) && !Answers.IsRepeatable(request);

    void TryPage()
    {
        if (!ReturnToMainScreen())
            return;
        var page = Pick(FunctionButtons.All.Where(static button =>
            !button.HasOwnComponent && button.Window != nameof(UISetting) && UIManager.Exists(button.Window)
            && button.IsShown?.Invoke() != false));
        Show(page);
        int presses = _random.Next(2, 7), troubled = _random.Next(presses);
        string trouble = "";
        Press? deed = null;
        List<Press> done = [];
        for (int i = 0; i < presses && IsPlaying; i++)
        {
            if (i == troubled)
            {
                (trouble, var begin) = Pick(s_troubles);
                Note($"{page.Name}: the server {trouble}");
                game.Server.Invoke(() => begin(game.Server, _random));
            }
            if (PressInWindows() is not { } press)
                break;
            done.Add(press);
            if (press.IsDeed)
                deed = press;
        }
        if (!EndTrouble() || UIManager.instance.ShownObject(page.Window) is not { } shown)
            return;
        Compare(page, shown, done, trouble);
        if (deed is not null && !Responds(deed))
            _findings.Add($"Dead after the server {trouble}: {deed.Name}");
    }

    /// A window remembers its page; a new one does not.
    void Show(FunctionButton page)
    {
        UIManager.instance.CloseAllUI();
        UIManager.instance.OpenUI(page.Window)?.GetSceneObject().Destroy();
        Wait(0.4);
        page.OpenWindow();
        Wait(1);
    }

    Press? PressInWindows()
    {
        var targets = MonkeyTarget.All().Where(target => !target.IsUnit && !target.Name.StartsWith(nameof(UIMain), StringComparison.Ordinal)
            && !IsCloser(target) && target.Object.Get<TextField>() is null && target.Point is not null
            && target.Object.Above<IUIPanel>() is not null).ToList();
        if (targets.Count == 0)
            return null;
        var target = Pick(targets);
        var panel = target.Object.Above<IUIPanel>()!;
        var press = new Press(panel.GetType().Name, UiPlace.Of(target.Object, panel.GetSceneObject()), target.Name, _random.Next(3) == 0);
        Note($"{(press.IsDouble ? "press twice, with the answer between," : "press")} {press.Name}");
        game.ClearSent();
        Do(press, target.Point!.Value);
        Wait(_random.Next(1, 4) * FrameSeconds);
        var deeds = game.Sent<IMessage>().FindAll(IsDeed);
        deeds.ForEach(deed => Note($"  sends {deed.GetType().Name}"));
        return press with { IsDeed = deeds.Count > 0 };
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

    void Deny(bool denies) => game.Server.Invoke(() => game.Server.Denied = denies ? IsDeed : null);

    /// False when the hero is not in the world afterwards, as when he has logged out.
    bool EndTrouble()
    {
        Deny(false);
        Command("clear");
        for (double end = Clock.Real + LongestLogin; !Driver.IsInWorld && Clock.Real < end;)
            Wait(FrameSeconds);
        Wait(2);
        return Driver.IsInWorld;
    }

    /// The presses are repeated on the fresh page, since they have chosen what it shows; but now their deeds change nothing.
    void Compare(FunctionButton page, SceneObject shown, List<Press> done, string trouble)
    {
        // Some deeds come by themselves, such as putting on what is better.
        Deny(true);
        var first = Sight.Read(shown, withTyped: false);
        Wait(1.2);
        var before = Sight.Read(shown, withTyped: false);
        bool isSame = shown.ActiveInScene;
        Show(page);
        isSame = isSame && done.TrueForAll(TryAgain);
        Deny(false);
        Wait(1);
        if (!isSame || UIManager.instance.ShownObject(page.Window) is not { } fresh)
            return;
        ComparedPages++;
        if (Sight.Differences(first, before, Sight.Read(fresh, withTyped: false)) is { Count: > 0 } differences)
            _findings.Add($"{page.Name}, opened afresh after the server {trouble}, "
                + string.Join("; ", differences.Take(2).Append(differences[^1]).Distinct()));
    }

    /// What a deed has used up need not be there again.
    bool TryAgain(Press press)
    {
        if (press.Point is { } point)
            Do(press, point);
        else if (!press.IsDeed)
            return false;
        Wait(0.6);
        return true;
    }

    /// Some buttons rest for a moment after each press.
    bool Responds(Press press)
    {
        for (double end = Clock.Real + LongestRest; Clock.Real < end; Wait(1))
        {
            if (press.Point is not { } point)
                return true;
            var before = Sight.Read(Ui.Root!.Owner);
            string tips = Driver.Tips;
            game.ClearSent();
            Click(point);
            Wait(0.4);
            if (game.Sent<IMessage>().Exists(Answers.AreKnown) || Driver.Tips != tips || !Sight.Read(Ui.Root.Owner).SetEquals(before))
                return true;
        }
        return false;
    }
}
