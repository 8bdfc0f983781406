using Willowgate.ContentBuilder.Tables;

namespace Willowgate.Tests.Config;

/// The game's own rows, straight from `content/tables`.
static class ContentTables
{
    public static void Load()
    {
        string folder = Path.Combine(Path.GetDirectoryName(Files.Content)!, "..", "content", "tables");
        var tables = TablesStep.Merge(TablesStep.Files(folder), new()).Values;
        var files = tables.ToDictionary(table => table.Schema.File + ".bytes", TableFile.Bytes);
        Configure.Read = files.GetValueOrDefault;
        Configure.LoadConfigure();
        Configure.Read = Configure.ReadBuiltIn;
    }
}
