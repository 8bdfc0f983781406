using System.IO.Compression;
using System.Xml;
using System.Xml.Linq;
using Willowgate.Tables;

namespace Willowgate.ContentBuilder.Publish;

/// A bundle to be: the files in it by their path in the archive, when it is fetched, and which others it needs.
sealed class Parcel(string name)
{
    public string Name => name;
    public SortedDictionary<string, string> Files { get; } = new(StringComparer.Ordinal);
    public int Step { get; set; }
    public SortedSet<string> Needs { get; } = new(StringComparer.Ordinal);

    /// Equal content gives equal bytes.
    public byte[] Pack()
    {
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create, leaveOpen: true))
            foreach (var (path, file) in Files)
                Add(zip, path, File.ReadAllBytes(file));
        return bytes.ToArray();
    }

    public static void Add(ZipArchive zip, string path, byte[] content)
    {
        var entry = zip.CreateEntry(path, CompressionLevel.NoCompression);
        entry.LastWriteTime = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);
        using var to = entry.Open();
        to.Write(content);
    }
}

/// Shares out the built content among bundles. A template and what bears its name travel together; what many use travels alone.
sealed class Packing
{
    /// Templates of these folders are fetched when they are first seen.
    static readonly string[] s_later = ["mounts/", "wings/", "Effects/Stone", "FX_debuff_shihua"];

    /// What only the gallery shows, and what is delivered file by file.
    static readonly string[] s_left = ["templates/Gallery/", "Maps2D/", "sounds/", ".stamps/"];

    /// Attributes that name another file, where there is a value; so does the `of` of what is included.
    static readonly string[] s_references = ["atlas", "texture", "mesh", "model"];

    /// Bundles that are no template's.
    const string Tables = "configfiles", Texts = "xml", Scripts = "luas", Pictures = "tex_";

    /// Attributes that hold no name of another file.
    static readonly string[] s_words = ["name", "text", "picture", "clip", "state", "title"];

    /// What begins so is only there for others.
    const string Shared = "ref_";

    readonly SortedDictionary<string, Parcel> _parcels = new(StringComparer.Ordinal);
    readonly Dictionary<string, SortedSet<string>> _holders = [];
    readonly Dictionary<string, string> _templates = [];

    public IReadOnlyCollection<Parcel> Parcels => _parcels.Values;

    public Packing(string content, string scripts)
    {
        string[] files = [.. Directory.GetFiles(content, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(content, file).Replace('\\', '/'))
            .Where(path => !s_left.Any(left => path.StartsWith(left, StringComparison.Ordinal))).Order(StringComparer.Ordinal)];
        foreach (string path in files.Where(IsTemplate))
            AddTemplate(Stem(path), Path.Combine(content, path));
        foreach (string path in files)
            if (path.StartsWith("ConfigFiles/", StringComparison.Ordinal))
                Of(Tables).Files["texts/" + path] = Path.Combine(content, path);
            else if (path.StartsWith("texts/Xml/", StringComparison.Ordinal))
                Of(Texts).Files[path] = Path.Combine(content, path);
            else
                Put(path, Path.Combine(content, path));
        foreach (string script in Directory.GetFiles(scripts, "*.lua", SearchOption.AllDirectories))
            if (!Of(Scripts).Files.TryAdd($"texts/luas/{Path.GetFileName(script)}", script))
                throw new FormatException($"{script}: another script has this name; scripts ask for each other without folders.");
        foreach (var parcel in _parcels.Values)
            Connect(parcel);
        Unite();
        Postpone();
    }

    /// The list by which the game finds assets. Templates come first, since they are asked for by their short names, and among
    /// them what stands for another before that.
    public List<ABBase> Table()
    {
        var rows = new List<(int Order, ABBase Row)>();
        foreach (var parcel in Parcels)
        {
            var before = Before(parcel.Name);
            foreach (string file in parcel.Files.Keys)
                if (AssetPaths.OfFile(file) is { } path)
                    rows.Add((IsTemplate(file) ? file.Count(letter => letter == '/') : int.MaxValue,
                        new(path, Crc32.GetCrc32(path), parcel.Name, AssetPaths.NameOf(path) + Path.GetExtension(path), before)));
        }
        return [.. rows.OrderBy(row => row.Order).ThenBy(row => row.Row.Path, StringComparer.Ordinal).Select(row => row.Row)];
    }

    /// The files of these templates and of all that they need.
    public IEnumerable<KeyValuePair<string, string>> FilesOf(IEnumerable<string> templates) =>
        templates.SelectMany(template => Before(_templates[template]).Append(_templates[template])).Distinct().SelectMany(name => _parcels[name].Files);

    /// All that a bundle needs, the deepest first.
    public List<string> Before(string name)
    {
        var before = new List<string>();
        var met = new HashSet<string> { name };
        Gather(name);
        return before;

        void Gather(string of)
        {
            foreach (string need in _parcels[of].Needs)
                if (met.Add(need))
                {
                    Gather(need);
                    before.Add(need);
                }
        }
    }

    static bool IsTemplate(string path) => path.StartsWith("templates/", StringComparison.Ordinal);

    /// Path below the kind's folder, without ending. Pictures of models are called like these.
    static string Stem(string path)
    {
        string below = path[(path.IndexOf('/') + 1)..], file = Path.GetFileName(below);
        return below[..^(file.Length - file.IndexOf('.'))].Replace("palettes/", "");
    }

    Parcel Of(string name) => _parcels.TryGetValue(name, out var known) ? known : _parcels[name] = new(name);

    /// A short name may stand for a template in a folder; otherwise each name belongs to one template only.
    void AddTemplate(string template, string file)
    {
        string name = Path.GetFileName(template).ToLowerInvariant();
        foreach (var (other, parcel) in _templates)
            if (parcel == name && other != Path.GetFileName(template) && !File.ReadAllText(file).Contains($"of=\"{other}\"", StringComparison.Ordinal))
                throw new FormatException($"The templates {other} and {template} have one name; the game could not tell them apart.");
        if (name is Tables or Texts or Scripts || name.StartsWith(Shared, StringComparison.Ordinal) || name.StartsWith(Pictures, StringComparison.Ordinal))
            throw new FormatException($"The template {template} bears the name of a bundle of another kind.");
        _templates[template] = name;
    }

    void Put(string path, string file)
    {
        string stem = Stem(path), plain = stem.Replace('/', '_').ToLowerInvariant();
        string name = _templates.TryGetValue(stem, out string? template) ? template
            : path.StartsWith("pictures/", StringComparison.Ordinal) && !path.Contains("/palettes/", StringComparison.Ordinal)
            ? Pictures + plain
            : Shared + plain;
        Of(name).Files[path] = file;
        if (!_holders.TryGetValue(stem, out var holders))
            _holders[stem] = holders = new(StringComparer.Ordinal);
        holders.Add(name);
    }

    /// Finds what the parcel's files refer to.
    void Connect(Parcel parcel)
    {
        foreach (var (path, file) in parcel.Files)
            if (path.EndsWith(".xml", StringComparison.Ordinal))
                try
                {
                    foreach (var attribute in XDocument.Load(file).Descendants().Attributes())
                        if (!s_words.Contains(attribute.Name.LocalName) && _holders.TryGetValue(attribute.Value.Replace("palettes/", ""), out var holders))
                            parcel.Needs.UnionWith(holders);
                        else if (attribute.Value.Length > 0
                            && (s_references.Contains(attribute.Name.LocalName) || (attribute.Name == "of" && attribute.Parent!.Name == "include")))
                            throw new FormatException($"{file}: there is no {attribute.Name.LocalName} '{attribute.Value}'.");
                }
                catch (XmlException e)
                {
                    throw new FormatException($"{file}: {e.Message}");
                }
        parcel.Needs.Remove(parcel.Name);
    }

    /// What only one bundle needs travels in it.
    void Unite()
    {
        foreach (var parcel in _parcels.Values.Where(parcel => parcel.Name.StartsWith(Shared, StringComparison.Ordinal)).ToArray())
        {
            if (_parcels.Values.Where(other => other.Needs.Contains(parcel.Name)).Take(2).ToArray() is not [var user])
                continue;
            foreach (var (path, file) in parcel.Files)
                user.Files.Add(path, file);
            user.Needs.UnionWith(parcel.Needs);
            user.Needs.ExceptWith([parcel.Name, user.Name]);
            _parcels.Remove(parcel.Name);
        }
    }

    /// What only late bundles need is late itself.
    void Postpone()
    {
        var late = _templates.Where(template => s_later.Any(folder => template.Key.StartsWith(folder, StringComparison.Ordinal)))
            .Select(template => template.Value).ToHashSet();
        var early = _parcels.Keys.Where(name => !late.Contains(name) && !(name.StartsWith(Shared, StringComparison.Ordinal) && IsNeededBy(late, name)))
            .ToHashSet();
        foreach (string name in early.ToArray())
            early.UnionWith(Before(name));
        foreach (var parcel in _parcels.Values)
            parcel.Step = early.Contains(parcel.Name) ? 0 : 1;
    }

    bool IsNeededBy(HashSet<string> late, string name) => late.Any(other => Before(other).Contains(name));
}
