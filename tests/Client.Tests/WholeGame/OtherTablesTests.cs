using System.Collections.Immutable;
using System.Reflection;

namespace Willowgate.Tests.WholeGame;

/// <summary>The tables of another server: some cells are 0, empty, unusually large or malformed, and some rows are missing. Every window opens
/// over them, and a fight goes on.</summary>
public sealed class OtherTablesTests : WithHostileServer
{
    const int OneCellOf = 15, OneRowOf = 15, OneTableOf = 15;

    static readonly string[] s_texts = ["", "0", "x", ";", "1,2", "1,2,3;4,5,6", "-1", "1000,1000,1000"];
    static readonly int[] s_numbers = [0, 0, 1, -1, 23, 1000];

    [Fact]
    public void No_cell_breaks_a_window()
    {
        for (int set = 0; set < LongRun.Times; set++)
        {
            Enter((SampleRole)(1 + set % 3));
            Command("task none");
            Command("map 1002");
            Until(static () => GameGlobalData.instance.mapData.m_mapID == 1002 && MainCharacter.instance?.controller is not null);
            // The size of the ground's pictures is fixed: the maps' files depend on it.
            var restore = GameTables.Schema.Where(static table => table.Record != nameof(MapFactorDef)).Select(Change).ToArray();
            AutoRealize.instance.BeginAutoFight(true, 15);
            Wait(10, frame: 0.1);
            foreach (string name in Shuffled(Windows))
            {
                UIManager.instance.CloseAllUI();
                OpenByName(name);
                Step(0.1);
                Wait(0.3, frame: 0.1);
                Monkey.Act();
            }
            Array.ForEach(restore, static back => back());
            LogOut();
        }
        Faults.AssertNone();
    }

    /// <summary>Returns what brings the rows back.</summary>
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
        bool isEmpty = Dice.Next(OneTableOf) == 0;
        load.Invoke(null, [known.Where(_ => !isEmpty && Dice.Next(OneRowOf) > 0).Select(row => Changed(table, row)).ToImmutableArray()]);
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
