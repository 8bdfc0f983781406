namespace Willowgate.Tests.WholeGame;

/// <summary>After a change of role each page shows what it shows when the game has just been started for that role.</summary>
public sealed class NextRoleTests
{
    static readonly string[] s_events =
    [
        "task none", "give 60001 5", "mail 3", "whisper 小满 只给前一个角色", "friend ask 小满", "team invite 小满", "title 1", "buff 11060", "vip 5",
        "wings 103", "money 2 123456", "pet 40002", "level 100", "spawn 2003 2", "online 7200", "recharged 1",
    ];

    [Fact]
    public void Nothing_of_the_role_before_remains()
    {
        List<HashSet<(string, string)>> first = [], before = [], after = [];
        Play(game =>
        {
            game.Enter(SampleRole.Mage);
            Pages.Visit(game, () =>
            {
                first.Add(Read());
                game.Wait(1);
                before.Add(Read());
            });
        });
        Play(game =>
        {
            game.Enter(SampleRole.Warrior);
            foreach (string line in s_events)
                game.Command(line);
            game.Wait(3);
            Pages.Visit(game, () => { });
            AutoRealize.instance.Start();
            game.Wait(3);
            game.Enter(SampleRole.Mage);
            Pages.Visit(game, () => after.Add(Read()));
        });
        Assert.True(first.Count > 20);
        Assert.Equal(first.Count, after.Count);
        var differences = first.Zip(before, after).SelectMany(static page => Sight.Differences(page.First, page.Second, page.Third));
        string[] all = [.. differences.Distinct()];
        Assert.True(all.Length == 0, string.Join("\n", all));

        // The arena draws its opponents by lot.
        static HashSet<(string, string)> Read() =>
            [.. Sight.Read(Ui.Root!.Owner).Where(static line => !line.Path.StartsWith("UIArena/UIArena/opponent", StringComparison.Ordinal))];
    }

    static void Play(Action<Driver> play)
    {
        using var game = new Driver(ClientHost.Headless);
        play(game);
    }
}
