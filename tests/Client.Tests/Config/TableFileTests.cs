using System.Globalization;
using System.Reflection;
using System.Security.Cryptography;
using System.Text;
using Willowgate.ContentBuilder.Tables;

namespace Willowgate.Tests.Config;

public sealed class TableFileTests(Xunit.Abstractions.ITestOutputHelper output) : ClientTest
{
    [Fact]
    public void Columns_are_those_that_the_files_have()
    {
        var schema = GameTables.Schema;
        var columns = schema.SelectMany(table => table.Columns).ToList();
        output.WriteLine($"schema: {schema.Count} tables, {columns.Count} columns");
        string lines = string.Concat(schema
            .OrderBy(table => table.Record, StringComparer.Ordinal)
            .Select(table => $"{table.Record}:{string.Join(',', table.Columns.Select(c => $"{c.Name} {c.Type.ToString().ToLowerInvariant()}"))}\n"));

        string found = $"{schema.Count} tables, {columns.Count} columns ({Count(ColumnType.I32)} i32, {Count(ColumnType.Str)} str, "
            + $"{Count(ColumnType.F32)} f32, {Count(ColumnType.I16)} i16), "
            + $"checksum {Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(lines)))}";
        const string Files = "116 tables, 1312 columns (841 i32, 435 str, 32 f32, 4 i16), "
            + "checksum 7850a47216e524c09032ee7fe98ac4d3db59b6a7fef9e511e9605f82a17ade39";
        Assert.True(found == Files, $"""
            tables.schema must have exactly the columns of the files that servers send, in their order: else they cannot be read.
            The files have {Files}
            The schema has {found}
            """);

        int Count(ColumnType type) => columns.Count(column => column.Type == type);
    }

    [Fact]
    public void Every_table_reads_back_what_was_written()
    {
        foreach (var schema in GameTables.Schema)
        {
            var random = new Random(schema.Columns.Count);
            var table = new SourceTable(schema);
            for (int key = 1; key <= 3; key++)
                table.Rows.Add([.. schema.Columns.Select((column, index) => new SourceCell(index == 0 ? $"{key}" : MadeUp(column.Type, random), "", 0))]);
            byte[] bytes = TableFile.Bytes(table);

            var type = typeof(GameTables).Assembly.GetType($"Willowgate.Tables.{schema.Record}")!;
            var rows = (IReadOnlyList<object>)GetType().GetMethod(nameof(Read), BindingFlags.NonPublic | BindingFlags.Static)!
                .MakeGenericMethod(type).Invoke(null, [bytes])!;
            var plain = new BinaryReader(new MemoryStream(bytes));
            Assert.Equal(3, rows.Count);
            for (int row = 0; row < 3; row++)
                for (int index = 0; index < schema.Columns.Count; index++)
                {
                    object? read = type.GetProperty(schema.Columns[index].Name)!.GetValue(rows[row]);
                    Assert.Equal(table.Rows[row][index].Text, Convert.ToString(read, CultureInfo.InvariantCulture));
                    Assert.Equal(PlainValue(plain, schema.Columns[index].Type), read);
                }
            Assert.Equal(bytes.Length, plain.BaseStream.Position);
        }
    }

    [Fact]
    public void Sizes_in_bytes_are_those_of_the_format()
    {
        var levels = new SourceTable(GameTables.Schema.Single(table => table.Record == "PlayerExpDef"));
        levels.Read("PlayerExpDef.tsv", ["m_id\tm_exp", "1\t100", "2\t220"], new());
        var words = new SourceTable(GameTables.Schema.Single(table => table.Record == "StrongDef"));
        words.Read("StrongDef.tsv", ["m_id\tm_function", "1\t" + new string('a', 200)], new());

        Assert.Equal(32, TableFile.Bytes(levels).Length);
        Assert.Equal([0xC8, 0x01, (byte)'a'], TableFile.Bytes(words)[4..7]);
    }

    [Theory]
    [InlineData("01 00 00 00  64 00 00 00  00 00 00 00  00 00 00")]                                  // ends inside a row
    [InlineData("01 00 00 00  00 00 00 00  00 00 00 00  00 00 00 00  01 00 00 00  00 00 00 00  00 00 00 00  00 00 00 00")] // a key twice
    public void A_broken_file_is_reported_and_changes_nothing(string broken)
    {
        PlayerExpDefManager.Load(new PlayerExpDef { m_id = 7 });
        byte[] bytes = Convert.FromHexString(broken.Replace(" ", ""));

        var faults = GameTables.Load(file => file == "PlayerExpDef.bytes" ? bytes : file == "MapDef.bytes" ? null : []);

        Assert.Equal(2, faults.Count);
        Assert.Single(faults, fault => fault.StartsWith("PlayerExpDef.bytes: ", StringComparison.Ordinal));
        Assert.Contains("MapDef.bytes is missing", faults);
        Assert.NotNull(PlayerExpDefManager.GetDataByID(7));
    }

    static IReadOnlyList<object> Read<TRow>(byte[] bytes) where TRow : class, IRow<TRow> => Table<TRow>.Read(bytes);

    static string MadeUp(ColumnType type, Random random) => type switch
    {
        ColumnType.I32 => random.Next(int.MinValue, int.MaxValue).ToString(CultureInfo.InvariantCulture),
        ColumnType.I16 => random.Next(short.MinValue, short.MaxValue).ToString(CultureInfo.InvariantCulture),
        ColumnType.F32 => random.NextSingle().ToString(CultureInfo.InvariantCulture),
        _ => string.Concat(Enumerable.Repeat("柳a", random.Next(0, 60))),
    };

    static object PlainValue(BinaryReader reader, ColumnType type) => type switch
    {
        ColumnType.I32 => reader.ReadInt32(),
        ColumnType.I16 => reader.ReadInt16(),
        ColumnType.F32 => reader.ReadSingle(),
        _ => reader.ReadString(),
    };
}
