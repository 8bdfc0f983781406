namespace Willowgate;

/// <summary>Registers a folder with the game: map stages, red dots, registries. The class's name begins with that of its folder.</summary>
public interface IFeature
{
    /// <summary>Runs once at the start, in the order of the folders, after the tables have been loaded.</summary>
    void Register();
}

static class Features
{
    static readonly Type[] s_all = [.. typeof(IFeature).Assembly.GetTypes()
        .Where(type => type.IsClass && type.IsAssignableTo(typeof(IFeature)))
        .OrderBy(FolderOf)
        .ThenBy(type => type.Name, StringComparer.Ordinal)];

    public static void RegisterAll()
    {
        foreach (var type in s_all)
            ((IFeature)Activator.CreateInstance(type)!).Register();
    }

    static int FolderOf(Type feature) =>
        Array.FindIndex(Folders.All, folder => feature.Name.StartsWith(folder, StringComparison.Ordinal)) is >= 0 and var index
        ? index
        : throw new InvalidOperationException($"The name of the feature {feature.Name} must begin with that of its folder.");
}
