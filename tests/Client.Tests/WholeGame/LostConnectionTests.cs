#pragma warning disable
using System.Text.RegularExpressions;

namespace Willowgate.Tests.WholeGame;

/// The connection is cut at a step, in a place or behind a window. Afterwards the player sees what he would have seen without it.
public sealed partial class LostConnectionTests : InGame
{
    /// Floating lines come and go by themselves.
    static readonly string[] s_passing = [nameof(UIMessageNew), nameof(UIMessage), nameof(UIHoldOn)];

    /// Every visible object with its text: so also buttons and dots. Times are left out.
    static HashSet<string> Screen() =>
    [
        .. from o in UiQuery.Visible(Ui.Root!.Owner)
           let path = UiQuery.PathOf(o, Ui.Root.Owner)
           where !s_passing.Any(path.StartsWith)
           select $"{path} \"{Time().Replace(UiQuery.TextOf(o), "#")}\"",
    ];

    /// A second loss comes before the server has answered the hero.
    void Lose(int times = 1)
    {
        for (int i = 0; i < times; i++)
        {
            long key = ChoiceRoleData.instance.useKey;
            Server.Command("drop 0");
            Until(() => ChoiceRoleData.instance.useKey != key && ChoiceRoleData.instance.useKey != ChoiceRoleData.NoKey, 60);
        }
        Until(() => ClientSession.State == SessionState.Playing && !SceneHelper.bIsChangeScene, 60);
        Wait(4, frame: 0.1);
    }

    static string Differences(HashSet<string> before, HashSet<string> after, HashSet<string> living) =>
        string.Join("\n", before.Except(after).Except(living).Select(line => $"- {line}")
            .Concat(after.Except(before).Except(living).Select(line => $"+ {line}")));

    [Fact]
    public void Explore()
    {
        Enter();
        Command("task none");
        Wait(5, 0.1);
        foreach (var button in FunctionButtons.All)
        {
            if (button.IsShown?.Invoke() == false || button.HasOwnComponent)
                continue;
            void Open()
            {
                if (button.Open is { } open) open(); else UIManager.instance.OpenUI(button.Window);
                Wait(1, 0.1);
            }
            Open();
            List<Toggle> Tabs() { List<Toggle> all = []; Ui.Root!.Owner.AllBelow(all); return all.FindAll(t => t.Owner.ActiveInScene && UiQuery.PointOn(t.Owner) is not null && !UiQuery.PathOf(t.Owner, Ui.Root.Owner).StartsWith("UIMain")); }
            int count = Tabs().Count;
            for (int i = 0; i < Math.Min(count, 14); i++)
            {
                try
                {
                if (i > 0) { UIManager.instance.CloseAllUI(); Wait(0.5, 0.1); Open(); }
                if (Tabs().ElementAtOrDefault(i) is not { } tab) continue;
                string name = button.Name + " " + UiQuery.PathOf(tab.Owner, Ui.Root!.Owner).Split('/')[^1] + " " + UiQuery.Visible(tab.Owner).Select(UiQuery.TextOf).FirstOrDefault(t => t.Length > 0);
                Press(tab.Owner);
                Wait(3, 0.1);
                var first = Screen();
                Wait(3, 0.1);
                var before = Screen();
                HashSet<string> living = [.. first.Except(before), .. before.Except(first)];
                void Report(string how)
                {
                    string d = Differences(before, Screen(), living);
                    if (d.Length > 0) Console.WriteLine($"=== {name} {how}\n" + string.Join("\n", d.Split("\n").Take(12)));
                }
                Lose();
                Report("shown");
                UIManager.instance.CloseAllUI();
                Wait(0.5, 0.1);
                Open();
                if (Tabs().ElementAtOrDefault(i) is not { } again) continue;
                Server.Command("drop 0");
                Press(again.Owner);
                Wait(1, 0.1);
                Until(() => ClientSession.State == SessionState.Playing && !SceneHelper.bIsChangeScene, 60);
                Wait(4, 0.1);
                Report("loading");
                }
                catch (DriverException e) { Console.WriteLine($"!!! {button.Name} {i} {e.Message.Split('\n')[0]}"); }
            }
            UIManager.instance.CloseAllUI();
            Wait(1, 0.1);
        }
    }

    [GeneratedRegex(@"\d+([:：时分秒天]\d*)+")]
    private static partial Regex Time();
}
