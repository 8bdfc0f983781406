namespace Willowgate.Tests;

static class Repository
{
    public static string Folder { get; } = Find(AppContext.BaseDirectory);

    static string Find(string folder) =>
        File.Exists(Path.Combine(folder, "Willowgate.slnx")) ? folder : Find(Path.GetDirectoryName(folder)!);
}
