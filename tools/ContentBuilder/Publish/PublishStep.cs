using System.Globalization;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Xml.Linq;
using Willowgate.Tables;

namespace Willowgate.ContentBuilder.Publish;

/// <summary>Packs the built content into bundles and lays them out for a file server: one folder per version.</summary>
static class PublishStep
{
    public const string List = "ABMD5.bytes", Table = "assetbundleconfig";
    const int FirstVersion = 21, VersionsKept = 10;

    public static string Folder(Build build) => Path.Combine(build.Target, "..", "published");

    public static int Run(Build build)
    {
        build.Results.Add(Publish(build.Target, Path.Combine(build.Source, "scripts"), Folder(build)));
        return 0;
    }

    /// <summary>Returns a summary. Only a changed bundle makes a new version.</summary>
    public static string Publish(string content, string scripts, string folder)
    {
        ListSounds(content);
        var packing = new Packing(content, scripts);
        string versionFile = Path.Combine(folder, "version_android", "version.txt");
        int version = File.Exists(versionFile) ? int.Parse(File.ReadAllText(versionFile), CultureInfo.InvariantCulture) : 0;
        int now = Math.Max(version + 1, FirstVersion);
        // A version that was taken back keeps its number: a game that still runs with it must see that the next one is newer.
        while (Directory.Exists(BundleFolder(folder, now)))
            now++;
        string before = BundleFolder(folder, version), next = BundleFolder(folder, now);
        var known = File.Exists(Path.Combine(before, List)) ? BundleLists.ReadDigests(File.ReadAllBytes(Path.Combine(before, List))) ?? [] : [];

        var old = known.ToDictionary(bundle => bundle.Name);
        var stamps = new PackStamps(before, old);
        var list = new List<ABMD5Base>();
        var packed = new Dictionary<string, byte[]>();
        foreach (var plan in packing.Bundles)
            if (stamps.Known(plan) is { } same)
                list.Add(same with { DownLoadStep = plan.Step });
            else
                Add(plan.Name, plan.Pack(), plan.Step);
        Add(Table, TableBundle(packing), 0);

        string[] changed = [.. list.Where(bundle => !old.TryGetValue(bundle.Name, out var was) || was != bundle).Select(bundle => bundle.Name)];
        if (changed.Length == 0 && list.Count == known.Count)
        {
            stamps.Save(before, packing.Bundles);
            return $"Published version {version} is up to date.";
        }
        Directory.CreateDirectory(next);
        foreach (var bundle in list)
            if (packed.TryGetValue(bundle.Name, out byte[]? bytes))
                File.WriteAllBytes(Path.Combine(next, bundle.Name), bytes);
            else
                HardLink.Create(Path.Combine(before, bundle.Name), Path.Combine(next, bundle.Name));
        File.WriteAllBytes(Path.Combine(next, List), BundleLists.Write(list));
        // The client asks for ".mp3" and ".png", and detects the real format from the bytes.
        CopyUnbundled(content, "sounds", Path.Combine(next, "..", "Sound"), "*", ".mp3");
        CopyLoginPictures(now);
        stamps.Save(next, packing.Bundles);

        PathCreater.CreatePathHaveFileName(versionFile);
        File.WriteAllText(versionFile, now.ToString(CultureInfo.InvariantCulture));
        // A running game may still fetch from an older version, and the players may go back to one.
        for (int past = Math.Min(now - VersionsKept, version - 1); Directory.Exists(Path.Combine(folder, $"{past}")); past--)
            Directory.Delete(Path.Combine(folder, $"{past}"), recursive: true);
        // A new installation asks for the login pictures of its own version, before any update; a game without a package, of the first.
        CopyLoginPictures(FirstVersion);
        string installed = Path.Combine(folder, "..", "package", "AssetBundles", "version.txt");
        if (File.Exists(installed))
            CopyLoginPictures(int.Parse(File.ReadAllText(installed), CultureInfo.InvariantCulture));
        return known.Count == 0
            ? $"Published version {now} for the practice server: {list.Count} bundles."
            : $"Published version {now}: {changed.Length} of {list.Count} bundles changed: {string.Join(", ", changed)}";

        void CopyLoginPictures(int of) => CopyUnbundled(content, "pictures", Path.Combine(folder, $"{of}", "LoginBg"), "bg*", ".png");

        void Add(string name, byte[] bytes, int step)
        {
            packed[name] = bytes;
            list.Add(new(name, Convert.ToHexStringLower(MD5.HashData(bytes)), bytes.Length / 1024f, step));
        }
    }

    static string BundleFolder(string folder, int version) => Path.Combine(folder, version.ToString(CultureInfo.InvariantCulture), "Android");

    static byte[] TableBundle(Packing packing)
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
            BundlePlan.Add(zip, $"texts/{Table}.bytes", BundleLists.Write(packing.Table()));
        return bytes.ToArray();
    }

    static void CopyUnbundled(string content, string kind, string into, string pattern = "*", string? ending = null)
    {
        Directory.CreateDirectory(into);
        foreach (string file in Directory.GetFiles(Path.Combine(content, kind), pattern))
            File.Copy(file, Path.Combine(into, ending is null ? Path.GetFileName(file) : Path.GetFileNameWithoutExtension(file) + ending), overwrite: true);
    }

    /// <summary>Sounds are fetched one by one when they are first played. The list has their names and checksums.</summary>
    static void ListSounds(string content)
    {
        const int fetched = 3;
        string folder = Path.Combine(content, "sounds"), place = Path.Combine(content, "texts", "ResourcePathList.xml");
        string[] sounds = [.. Directory.GetFiles(folder).Order(StringComparer.Ordinal)];
        // The folder's date changes when a sound is added or removed.
        if (File.Exists(place) && sounds.Append(folder).All(path => File.GetLastWriteTimeUtc(path) < File.GetLastWriteTimeUtc(place)))
            return;
        PathCreater.CreatePathHaveFileName(place);
        File.WriteAllText(place, new XElement("root", sounds.Select(file => new XElement("sound",
            new XAttribute("head", Path.GetFileNameWithoutExtension(file)), new XAttribute("value", Path.GetFileNameWithoutExtension(file)),
            new XAttribute("type", fetched), new XAttribute("md5", Convert.ToHexStringLower(MD5.HashData(File.ReadAllBytes(file))))))).ToString());
    }
}

/// <summary>Remembers of which files a version's bundles were made, so that only those that changed are packed again.</summary>
sealed class PackStamps(string folder, Dictionary<string, ABMD5Base> published)
{
    const string Name = ".packed";

    readonly Dictionary<BundlePlan, string> _now = [];

    readonly Dictionary<string, string> _known = File.Exists(Path.Combine(folder, Name))
        ? File.ReadLines(Path.Combine(folder, Name)).Select(line => line.Split('\t')).ToDictionary(words => words[0], words => words[1])
        : [];

    public ABMD5Base? Known(BundlePlan plan) =>
        _known.GetValueOrDefault(plan.Name) == Of(plan) ? published.GetValueOrDefault(plan.Name) : null;

    public void Save(string next, IEnumerable<BundlePlan> plans) =>
        File.WriteAllLines(Path.Combine(next, Name), plans.Select(plan => $"{plan.Name}\t{Of(plan)}"));

    string Of(BundlePlan plan) => _now.TryGetValue(plan, out string? stamp)
        ? stamp
        : _now[plan] = Convert.ToHexString(MD5.HashData(System.Text.Encoding.UTF8.GetBytes(string.Join('\n',
        plan.Files.Select(entry => new FileInfo(entry.Value) is var made ? $"{entry.Key} {made.Length} {made.LastWriteTimeUtc.Ticks}" : "")))));
}
