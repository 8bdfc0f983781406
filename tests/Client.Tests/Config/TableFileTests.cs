using System.Security.Cryptography;
using System.Text;

namespace Willowgate.Tests.Config;

public sealed class TableFileTests(Xunit.Abstractions.ITestOutputHelper output)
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

        Assert.Equal((116, 1312), (schema.Count, columns.Count));
        Assert.Equal((841, 435, 32, 4), (Count(ColumnType.I32), Count(ColumnType.Str), Count(ColumnType.F32), Count(ColumnType.I16)));
        Assert.Equal("7850a47216e524c09032ee7fe98ac4d3db59b6a7fef9e511e9605f82a17ade39", Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(lines))));

        int Count(ColumnType type) => columns.Count(column => column.Type == type);
    }
}
