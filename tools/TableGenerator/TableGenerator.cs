using System.Text;
using Microsoft.CodeAnalysis;
using Willowgate.Tables;

namespace Willowgate.TableGenerator;

/// <summary>Generates a row class and a manager for each table of `tables.schema`, the list by which all are loaded, and the enumerations.</summary>
[Generator]
public sealed class TableGenerator : IIncrementalGenerator
{
    public void Initialize(IncrementalGeneratorInitializationContext context) =>
        context.RegisterSourceOutput(
            context.AdditionalTextsProvider
                .Where(file => Path.GetFileName(file.Path) == "tables.schema")
                .Select((file, cancel) => file.GetText(cancel)?.ToString() ?? ""),
            Generate);

    /// <summary>A broken schema throws, which the compiler reports with the message.</summary>
    static void Generate(SourceProductionContext context, string schema)
    {
        var tables = TableSchema.Parse(schema, out var enumerations);
        foreach (var table in tables)
            context.AddSource($"{table.Record}.g.cs", Code(table));
        context.AddSource("GameTables.g.cs", Code(tables));
        context.AddSource("Enumerations.g.cs", Code(enumerations));
    }

    static string Code(TableSchema table)
    {
        string row = table.Record;
        var fields = new StringBuilder();
        var reads = new StringBuilder();
        foreach (var column in table.Columns)
        {
            fields.Append($"    public {Type(column)} {column.Name} {{ get; init; }}");
            fields.AppendLine(column.Type == ColumnType.Str ? " = \"\";" : "");
            reads.AppendLine($"        {column.Name} = reader.{column.Type}();");
        }
        return $$"""
            #nullable enable
            namespace Willowgate.Tables;

            public sealed partial class {{row}} : IRow<{{row}}>
            {
            {{fields}}
                public {{row}}() { }

                {{row}}(ref RowReader reader)
                {
            {{reads}}    }

                static {{row}} IRow<{{row}}>.Read(ref RowReader reader) => new(ref reader);
                public int GetKey() => {{table.Columns[0].Name}};
            }

            public static partial class {{row}}Manager
            {
                /// <summary>The rows by key, in the order of the file.</summary>
                public static Table<{{row}}> data { get; private set; } = new([]);

                /// <summary>The row, or null when there is none.</summary>
                public static {{row}}? GetDataByID(int id) => data.Find(id);

                /// <summary>Replaces the rows.</summary>
                public static void Load(params System.Collections.Immutable.ImmutableArray<{{row}}> rows)
                {
                    data = new(rows);
                    Loaded();
                }

                static partial void Loaded();
            }
            """;
    }

    static string Code(List<TableSchema> tables)
    {
        var files = new StringBuilder();
        foreach (var table in tables)
            files.AppendLine($"        (\"{table.File}.bytes\", bytes => {table.Record}Manager.Load(Table<{table.Record}>.Read(bytes))),");
        return $$"""
            namespace Willowgate.Tables;

            partial class GameTables
            {
                static readonly (string File, System.Action<byte[]> Load)[] s_files =
                [
            {{files}}    ];
            }
            """;
    }

    static string Code(List<Enumeration> enumerations)
    {
        var code = new StringBuilder("namespace Willowgate.Tables;\n");
        foreach (var enumeration in enumerations)
            code.Append($"\npublic enum {enumeration.Name} {{ {string.Join(", ", enumeration.Values.Select(value => $"{value.Name} = {value.Number}"))} }}\n");
        return code.ToString();
    }

    static string Type(Column column) => column.Type switch
    {
        ColumnType.I32 => "int",
        ColumnType.I16 => "short",
        ColumnType.F32 => "float",
        _ => "string",
    };
}
