using System.Collections.Immutable;
using System.Reflection;
using Willowgate.Tables;

namespace Willowgate.Tests.WholeGame;

/// The tables of another server: some cells are 0, empty, unusually large or malformed. Every window opens over them, and a fight goes on.
public sealed class OtherTablesTests : WithHostileServer
{
    const int OneCellOf = 15, Sets = 1;

    static readonly string[] s_texts = ["", "0", "x", ";", "1,2", "1,2,3;4,5,6", "-1", "1000,1000,1000"];
    static readonly int[] s_numbers = [0, 0, 1, -1, 23, 1000];

    [Fact]
    public void No_cell_breaks_a_window()
    {
        string[] windows = [.. typeof(Game).Assembly.GetTypes()
            .Where(type => type.GetCustomAttribute<WindowAttribute>() is { Band: WindowBand.Window, Keep: false } && !type.IsAbstract)
            .Select(type => type.Name).Order(StringComparer.Ordinal)
            .Except(["UILogin", "UIRegister", "UIAccountCancellation", "UIRecentServer", "UIChoiceServer", "UIChoiceRole", "UICreateRole", "UIHotFix"])];
        for (int set = 0; set < Sets * LongRun.Times; set++)
        {
            Enter((SampleRole)(1 + set % 3));
            Command("task none");
            // The size of the ground's pictures is fixed: the maps' files depend on it.
            var restore = GameTables.Schema.Where(static table => table.Record != nameof(MapFactorDef)).Select(Change).ToArray();
            foreach (string name in Shuffled(windows))
            {
                UIManager.instance.CloseAllUI();
                if (UIManager.instance.OpenUI(name) is UINpc window)
                    window.SetNPCData(Shuffled(NpcDefManager.data.Values)[0]);
                Step(0.1);
                Wait(0.3, frame: 0.1);
                Monkey.Act();
            }
            UIManager.instance.CloseAllUI();
            foreach (string command in (string[])["map 1002", "strike 100", "loot 20021 3", "level 60", "mail 2", "map 1001"])
            {
                Server.Command(command);
                AutoRealize.instance.BeginAutoFight(true, 15);
                Wait(3, frame: 0.1);
            }
            Array.ForEach(restore, static back => back());
            LogOut();
        }
        Faults.AssertNone();
    }

    /// Returns what brings the rows back.
    Action Change(TableSchema table)
    {
        var row = typeof(GameTables).Assembly.GetType($"Willowgate.Tables.{table.Record}")!;
        return (Action)GetType().GetMethod(nameof(ChangeRows), BindingFlags.NonPublic | BindingFlags.Instance)!.MakeGenericMethod(row)
            .Invoke(this, [table])!;
    }

    Action ChangeRows<TRow>(TableSchema table) where TRow : class, IRow<TRow>
    {
        var manager = typeof(GameTables).Assembly.GetType($"Willowgate.Tables.{table.Record}Manager")!;
        var load = manager.GetMethod("Load", [typeof(ImmutableArray<TRow>)])!;
        var known = ((Table<TRow>)manager.GetProperty("data")!.GetValue(null)!).Values;
        load.Invoke(null, [ImmutableArray.CreateRange(known, row => Changed(table, row))]);
        return () => load.Invoke(null, [known]);
    }

    TRow Changed<TRow>(TableSchema table, TRow row)
    {
        var copy = (TRow)typeof(object).GetMethod("MemberwiseClone", BindingFlags.NonPublic | BindingFlags.Instance)!.Invoke(row, null)!;
        foreach (var column in table.Columns.Skip(1))
            if (Dice.Next(OneCellOf) == 0)
                typeof(TRow).GetProperty(column.Name)!.SetValue(copy, column.Type switch
                {
                    ColumnType.Str => s_texts[Dice.Next(s_texts.Length)],
                    ColumnType.F32 => (float)s_numbers[Dice.Next(s_numbers.Length)],
                    ColumnType.I16 => (short)Dice.Next(-1, 3),
                    _ => s_numbers[Dice.Next(s_numbers.Length)],
                });
        return copy;
    }
}
