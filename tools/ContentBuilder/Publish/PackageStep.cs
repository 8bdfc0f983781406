using System.Text;

namespace Willowgate.ContentBuilder.Publish;

/// <summary>The install package: the bundles that the game needs at its start, their lists, and what is shown before any bundle is open. A changed program
/// needs a new package, while changed content reaches the old one by hot update.</summary>
static class PackageStep
{
    /// <summary>Shown until the table of bundles is read, and when it cannot be.</summary>
    static readonly string[] s_startupTemplates =
    [
        "UI/UIRoot", "UI/ShowBg", "UI/UISplash", "UI/UIPrivacyPolicy", "UI/UICommonHint", "UI/UIHotFix", "UI/HoldOn", "UI/NetworkTimeout", "UI/UIMessageNew",
    ];

    /// <summary>The sounds of those screens, and the list of all sounds.</summary>
    static readonly string[] s_startupSounds = ["sounds/click.qoa", "texts/ResourcePathList.xml"];

    static readonly string[] s_program = ["Engine", "Protocol", "Tables", "Client"];

    public static int Run(Build build)
    {
        string package = Path.Combine(build.Target, "..", "package"), sources = Path.Combine(build.Source, "..", "src");
        var packing = new Packing(build.Target, Path.Combine(build.Source, "scripts"));
        build.Once("program", s_program.SelectMany(folder => FeatureFiles.Code(Path.Combine(sources, folder))), () =>
        {
            if (Directory.Exists(package))
                Directory.Delete(package, recursive: true);
        });
        if (!Directory.Exists(package))
            build.Results.Add($"Made the installed package from version {Make(package, PublishStep.Folder(build), packing)}.");

        // These are made with the program, so they are always the newest.
        foreach (var (path, file) in packing.FilesOf(s_startupTemplates))
            CopyIfChanged(file, Path.Combine(package, path));
        foreach (string file in s_startupSounds)
            CopyIfChanged(Path.Combine(build.Target, file), Path.Combine(package, file));
        foreach (string table in Directory.GetFiles(Path.Combine(build.Target, "ConfigFiles")))
            CopyIfChanged(table, Path.Combine(package, "ConfigFiles", Path.GetFileName(table)));
        return 0;
    }

    static string Make(string package, string published, Packing packing)
    {
        string version = File.ReadAllText(Path.Combine(published, "version_android", "version.txt"));
        // Built under another name, so that an interrupted run leaves no partial package.
        string unfinished = package + ".new", bundles = Path.Combine(unfinished, "AssetBundles");
        if (Directory.Exists(unfinished))
            Directory.Delete(unfinished, recursive: true);
        Directory.CreateDirectory(bundles);
        string[] names = [.. packing.Bundles.Where(plan => plan.Step == 0).Select(plan => plan.Name), PublishStep.Table, PublishStep.List];
        foreach (string name in names)
            File.Copy(Path.Combine(published, version, "Android", name), Path.Combine(bundles, name));
        File.WriteAllText(Path.Combine(bundles, "version.txt"), version);
        Directory.CreateDirectory(Path.Combine(unfinished, "texts"));
        File.WriteAllText(Path.Combine(unfinished, "texts", "BuildInAssets.txt"), string.Join('\n', names.Select(name => $"AssetBundles/{name}")),
            Encoding.UTF8);
        Directory.Move(unfinished, package);
        return version;
    }

    /// <summary>A game may run from this package: unchanged files stay untouched.</summary>
    static void CopyIfChanged(string file, string place)
    {
        if (File.Exists(place) && File.GetLastWriteTimeUtc(place) == File.GetLastWriteTimeUtc(file) && new FileInfo(place).Length == new FileInfo(file).Length)
            return;
        PathCreater.CreatePathHaveFileName(place);
        File.Copy(file, place, overwrite: true);
    }
}
