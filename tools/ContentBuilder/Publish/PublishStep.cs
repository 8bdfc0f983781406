using System.Globalization;
using System.IO.Compression;
using System.Security.Cryptography;
using System.Xml.Linq;
using Willowgate.Tables;

namespace Willowgate.ContentBuilder.Publish;

/// Packs the built content into bundles and lays them out as a file server gives them: one folder a version.
static class PublishStep
{
    public const string List = "ABMD5.bytes", Table = "assetbundleconfig";
    const int FirstVersion = 21;

    public static string Folder(Build build) => Path.Combine(build.Target, "..", "published");

    public static int Run(Build build)
    {
        try
        {
            build.Results.Add(Publish(build.Target, Path.Combine(build.Source, "scripts"), Folder(build)));
            return 0;
        }
        catch (FormatException e)
        {
            Console.Error.WriteLine(e.Message);
            return 1;
        }
    }

    /// Says what is new. Only a changed bundle makes a new version.
    public static string Publish(string content, string scripts, string folder)
    {
        ListSounds(content);
        var packing = new Packing(content, scripts);
        string versionFile = Path.Combine(folder, "version_android", "version.txt");
        int version = File.Exists(versionFile) ? int.Parse(File.ReadAllText(versionFile), CultureInfo.InvariantCulture) : 0;
        string before = Bundles(folder, version), next = Bundles(folder, Math.Max(version + 1, FirstVersion));
        var known = File.Exists(Path.Combine(before, List)) ? BundleLists.ReadDigests(File.ReadAllBytes(Path.Combine(before, List))) ?? [] : [];

        var old = known.ToDictionary(bundle => bundle.Name);
        var stamps = new Stamps(Path.Combine(folder, ".packed"), old);
        var list = new List<ABMD5Base>();
        var packed = new Dictionary<string, byte[]>();
        foreach (var parcel in packing.Parcels)
            if (stamps.Known(parcel) is { } same)
                list.Add(same with { DownLoadStep = parcel.Step });
            else
                Add(parcel.Name, parcel.Pack(), parcel.Step);
        Add(Table, TableBundle(packing), 0);

        string[] changed = [.. list.Where(bundle => !old.TryGetValue(bundle.Name, out var was) || was != bundle).Select(bundle => bundle.Name)];
        if (changed.Length == 0 && list.Count == known.Count)
        {
            stamps.Keep(packing.Parcels);
            return $"Published version {version} is up to date.";
        }
        // A broken run may have left files there that belong to the version before as well.
        if (Directory.Exists(next))
            Directory.Delete(next, recursive: true);
        Directory.CreateDirectory(next);
        foreach (var bundle in list)
            if (packed.TryGetValue(bundle.Name, out byte[]? bytes))
                File.WriteAllBytes(Path.Combine(next, bundle.Name), bytes);
            else
                SameFile.Put(Path.Combine(before, bundle.Name), Path.Combine(next, bundle.Name));
        File.WriteAllBytes(Path.Combine(next, List), BundleLists.Write(list));
        Loose(content, "sounds", Path.Combine(next, "..", "Sound"));
        // Every picture is told by its content, and asked for by this ending.
        Loose(content, "pictures", Path.Combine(next, "..", "LoginBg"), "bg*", ".png");
        stamps.Keep(packing.Parcels);

        int now = Math.Max(version + 1, FirstVersion);
        PathCreater.CreatePathHaveFileName(versionFile);
        File.WriteAllText(versionFile, now.ToString(CultureInfo.InvariantCulture));
        // A running game may still fetch from the version before.
        for (int past = now - 2; Directory.Exists(Path.Combine(folder, $"{past}")); past--)
            Directory.Delete(Path.Combine(folder, $"{past}"), recursive: true);
        return known.Count == 0
            ? $"Published version {now} for the practice server: {list.Count} bundles."
            : $"Published version {now}: {changed.Length} of {list.Count} bundles changed: {string.Join(", ", changed)}";

        void Add(string name, byte[] bytes, int step)
        {
            packed[name] = bytes;
            list.Add(new(name, Convert.ToHexStringLower(MD5.HashData(bytes)), bytes.Length / 1024f, step));
        }
    }

    static string Bundles(string folder, int version) => Path.Combine(folder, version.ToString(CultureInfo.InvariantCulture), "Android");

    static byte[] TableBundle(Packing packing)
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
            Parcel.Add(zip, $"texts/{Table}.bytes", BundleLists.Write(packing.Table()));
        return bytes.ToArray();
    }

    static void Loose(string content, string kind, string into, string pattern = "*", string? ending = null)
    {
        Directory.CreateDirectory(into);
        foreach (string file in Directory.GetFiles(Path.Combine(content, kind), pattern))
            File.Copy(file, Path.Combine(into, ending is null ? Path.GetFileName(file) : Path.GetFileNameWithoutExtension(file) + ending), overwrite: true);
    }

    /// Sounds are fetched one by one when they are first heard. The list tells which there are, and how each must be.
    static void ListSounds(string content)
    {
        const int fetched = 3;
        string folder = Path.Combine(content, "sounds"), place = Path.Combine(content, "texts", "ResourcePathList.xml");
        string[] sounds = [.. Directory.GetFiles(folder).Order(StringComparer.Ordinal)];
        // The folder's own date tells of sounds that have come or gone.
        if (File.Exists(place) && sounds.Append(folder).All(path => File.GetLastWriteTimeUtc(path) < File.GetLastWriteTimeUtc(place)))
            return;
        PathCreater.CreatePathHaveFileName(place);
        File.WriteAllText(place, new XElement("root", sounds.Select(file => new XElement("sound",
            new XAttribute("head", Path.GetFileNameWithoutExtension(file)), new XAttribute("value", Path.GetFileNameWithoutExtension(file)),
            new XAttribute("type", fetched), new XAttribute("md5", Convert.ToHexStringLower(MD5.HashData(File.ReadAllBytes(file))))))).ToString());
    }
}

/// Remembers of which files a bundle was made, so that only those that changed are packed again.
sealed class Stamps(string file, Dictionary<string, ABMD5Base> published)
{
    readonly Dictionary<Parcel, string> _now = [];

    readonly Dictionary<string, string> _known = File.Exists(file)
        ? File.ReadLines(file).Select(line => line.Split('\t')).ToDictionary(words => words[0], words => words[1])
        : [];

    public ABMD5Base? Known(Parcel parcel) =>
        _known.GetValueOrDefault(parcel.Name) == Of(parcel) ? published.GetValueOrDefault(parcel.Name) : null;

    public void Keep(IEnumerable<Parcel> parcels)
    {
        PathCreater.CreatePathHaveFileName(file);
        File.WriteAllLines(file, parcels.Select(parcel => $"{parcel.Name}\t{Of(parcel)}"));
    }

    string Of(Parcel parcel) => _now.TryGetValue(parcel, out string? stamp)
        ? stamp
        : _now[parcel] = Convert.ToHexString(MD5.HashData(System.Text.Encoding.UTF8.GetBytes(string.Join('\n',
        parcel.Files.Select(entry => new FileInfo(entry.Value) is var made ? $"{entry.Key} {made.Length} {made.LastWriteTimeUtc.Ticks}" : "")))));
}
