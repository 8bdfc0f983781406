using Willowgate.Tables;

namespace Willowgate.ContentBuilder.Publish;

/// What a player installs: all that the game needs at its start, and the list of the bundles that it stands for. It is made
/// once; whatever changes later comes by hot update.
static class PackageStep
{
    public static int Run(Build build)
    {
        string package = Path.Combine(build.Target, "..", "package");
        if (Directory.Exists(package))
            return 0;
        string published = PublishStep.Folder(build), version = File.ReadAllText(Path.Combine(published, "version_android", "version.txt"));
        var packing = new Packing(build.Target, Path.Combine(build.Source, "scripts"));
        // Half a package must not pass for one.
        string unfinished = package + ".new";
        if (Directory.Exists(unfinished))
            Directory.Delete(unfinished, recursive: true);
        foreach (var parcel in packing.Parcels.Where(parcel => parcel.Step == 0))
            foreach (var (path, file) in parcel.Files)
            {
                // Tables lie where the game reads them before any bundle is open.
                string target = Path.Combine(unfinished, path.Replace("texts/ConfigFiles/", "ConfigFiles/"));
                Directory.CreateDirectory(Path.GetDirectoryName(target)!);
                File.Copy(file, target);
            }
        var list = BundleLists.ReadDigests(File.ReadAllBytes(Path.Combine(published, version, "Android", PublishStep.List)))!;
        Directory.CreateDirectory(Path.Combine(unfinished, "AssetBundles"));
        File.WriteAllBytes(Path.Combine(unfinished, "AssetBundles", PublishStep.List), BundleLists.Write([.. list.Where(bundle => !bundle.IsOnDemand)]));
        File.WriteAllBytes(Path.Combine(unfinished, "texts", $"{PublishStep.Table}.bytes"), BundleLists.Write(packing.Table()));
        Directory.Move(unfinished, package);
        build.Results.Add($"Packaged version {version}");
        return 0;
    }
}
