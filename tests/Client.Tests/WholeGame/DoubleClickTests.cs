using System.Reflection;

namespace Willowgate.Tests.WholeGame;

/// <summary>Clicks twice on every kind of button of every page, with the answer in between: the second click must send nothing, and open or close nothing,
/// whatever lies under the pointer by then. That the first one did its deed is tested with each feature.</summary>
public sealed class DoubleClickTests : InGame
{
    /// <summary>Out of the world, or of no use without an NPC.</summary>
    static readonly string[] s_skippedWindows =
    [
        nameof(UILogin), nameof(UIRegister), nameof(UIRecentServer), nameof(UIChoiceServer), nameof(UIChoiceRole), nameof(UICreateRole),
        nameof(UINpcTalk), nameof(UINpcTip), nameof(UINpcTask), nameof(UIGMPanel), nameof(UIDebugView), nameof(DebugWindows),
    ];

    /// <summary>They leave the world, or are meant to be pressed again and again.</summary>
    static readonly string[] s_skippedButtons = ["退出", "切换", "注销", "返回登录", "－", "＋"];

    readonly HashSet<string> _seen = [];
    readonly List<string> _faults = [];
    int _clicks, _replaced;

    [Fact]
    public void The_second_half_of_a_double_click_does_no_other_deed()
    {
        Enter();
        Command("team invite 燕归来");
        Command("team invite 小满");
        foreach (string window in Windows())
            foreach (var tab in Tabs(window))
                foreach (var button in Buttons(window, tab))
                    ClickTwice(window, tab, button);
        Assert.True(_faults.Count == 0, string.Join('\n', _faults));
        // Half of all buttons close their window, or bring something else to their place.
        Assert.True(_clicks > 300 && _replaced > 150, $"{_clicks} double clicks, {_replaced} of them on what another object had replaced");
    }

    static IEnumerable<string> Windows() =>
        from type in typeof(UIManager).Assembly.GetTypes()
        where !type.IsAbstract && !s_skippedWindows.Contains(type.Name)
            && type.GetCustomAttribute<WindowAttribute>() is { Band: WindowBand.Window or WindowBand.Hud }
        orderby type.Name
        select type.Name;

    /// <summary>The page that the window opens with, then those behind its tabs.</summary>
    List<UiPlace?> Tabs(string window) => Show(window, null) is not { } shown ? [] :
        [null, .. UiPlace.All(shown, o => o.Get<Toggle>() is { Enabled: true, Group: not 0, Value: false })];

    /// <summary>One of each name and caption: of a list's rows the first, and what all pages have only once.</summary>
    List<UiPlace> Buttons(string window, UiPlace? tab) => Show(window, tab) is not { } shown ? [] :
        [.. UiPlace.All(shown, o => o.Get<Button>() is { Enabled: true } button && o.Get<Box>() is { Enabled: true }
            && _seen.Add($"{UiQuery.PathOf(o, shown)} {button.Caption?.Text}"))];

    void ClickTwice(string window, UiPlace? tab, UiPlace button)
    {
        if (Show(window, tab) is not { } shown || button.In(shown) is not { } target || UiQuery.PointOn(target) is not { } point
            || s_skippedButtons.Any(Read(target).Contains))
            return;
        string name = $"{button.Name} \"{Read(target)}\"";
        Click(point);
        Wait(0.2);
        var now = Ui.Top(point);
        string[] windows = [.. OpenWindows];
        ClearSent();
        Click(point);
        Step(0);
        _clicks++;
        _replaced += now == target ? 0 : 1;
        string[] deeds =
        [
            .. from request in Sent<IMessage>()
               // The hero walks and fights by himself, and each press turns a page.
               where request is not (c2gs_player_move or c2gs_player_stop_move or c2gs_mirror_move or c2gs_use_skill or c2gs_auction_flip)
               select request.GetType().Name,
            .. OpenWindows.Except(windows), .. now == target ? [] : windows.Except(OpenWindows).Select(closed => $"-{closed}"),
        ];
        if (deeds.Length > 0)
            _faults.Add($"{name}, then {now?.Name}: {string.Join(' ', deeds)}");
    }

    void Click(Vector2 point)
    {
        Fake.Press(point);
        Step(0);
        Fake.Release();
        Step(0);
    }

    /// <summary>The window as it opens, on that page; null when it does not open now.</summary>
    SceneObject? Show(string window, UiPlace? tab)
    {
        UIManager.instance.CloseAllUI();
        UIManager.instance.OpenUI(window);
        Rest();
        if (UIManager.instance.ShownObject(window) is not { } shown || tab is null)
            return UIManager.instance.ShownObject(window);
        if (tab.In(shown) is not { } toggle || UiQuery.PointOn(toggle) is not { } point)
            return null;
        Click(point);
        Rest();
        return shown;
    }

    /// <summary>`Settle` in long frames.</summary>
    void Rest()
    {
        Wait(0.5, 0.1);
        if (SceneHelper.bIsChangeScene)
            Settle();
    }
}
