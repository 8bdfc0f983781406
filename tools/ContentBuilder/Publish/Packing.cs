using System.IO.Compression;
using System.Xml;
using System.Xml.Linq;
using Lua;
using Willowgate.Tables;

namespace Willowgate.ContentBuilder.Publish;

/// <summary>A bundle before it is packed: the files in it by their path in the archive, when it is fetched, and which others it needs.</summary>
sealed class BundlePlan(string name)
{
    public string Name => name;
    public SortedDictionary<string, string> Files { get; } = new(StringComparer.Ordinal);
    public int Step { get; set; }
    public SortedSet<string> Needs { get; } = new(StringComparer.Ordinal);

    /// <summary>Equal content gives equal bytes.</summary>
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

/// <summary>Assigns the built files to bundles. A template shares its bundle with the files of its name; a file that several use gets its own.</summary>
sealed class Packing
{
    /// <summary>Templates of these folders are fetched when they are first seen.</summary>
    static readonly string[] s_onDemandFolders = ["mounts/", "wings/", "Effects/Stone", "FX_debuff_shihua"];

    /// <summary>What only the gallery shows, and what is delivered file by file.</summary>
    static readonly string[] s_excluded = ["templates/Gallery/", "Maps2D/", "sounds/", ".stamps/"];

    /// <summary>Attributes that name another file, where there is a value; so does the `of` of an include.</summary>
    static readonly string[] s_references = ["atlas", "texture", "mesh", "model"];

    /// <summary>Bundles that do not belong to a template.</summary>
    const string Tables = "configfiles", Texts = "xml", Scripts = "luas", Pictures = "tex_";

    /// <summary>Attributes that hold no name of another file.</summary>
    static readonly string[] s_plainAttributes = ["name", "text", "picture", "clip", "state", "title"];

    /// <summary>The prefix of bundles with what several others use, or what the game loads by name.</summary>
    const string Shared = "ref_";

    readonly SortedDictionary<string, BundlePlan> _plans = new(StringComparer.Ordinal);
    readonly Dictionary<string, SortedSet<string>> _holders = [];
    readonly Dictionary<string, string> _templates = [];

    public IReadOnlyCollection<BundlePlan> Bundles => _plans.Values;

    public Packing(string content, string scripts)
    {
        string[] files = [.. Directory.GetFiles(content, "*", SearchOption.AllDirectories)
            .Select(file => Path.GetRelativePath(content, file).Replace('\\', '/'))
            .Where(path => !s_excluded.Any(left => path.StartsWith(left, StringComparison.Ordinal))).Order(StringComparer.Ordinal)];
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
        {
            Compile(script);
            if (!Of(Scripts).Files.TryAdd($"texts/luas/{Path.GetFileName(script)}", script))
                throw new FormatException($"{script}: another script has this name; scripts ask for each other without folders.");
        }
        foreach (var plan in _plans.Values)
            FindDependencies(plan);
        MergeSingleUseBundles();
        MarkOnDemandBundles();
    }

    /// <summary>The list by which the game finds assets. Templates come first, since they are asked for by their short names, and among
    /// them aliases before their targets.</summary>
    public List<ABBase> Table()
    {
        var rows = new List<(int Order, ABBase Row)>();
        foreach (var plan in Bundles)
        {
            var before = Before(plan.Name);
            foreach (string file in plan.Files.Keys)
                if (AssetPaths.OfFile(file) is { } path)
                    rows.Add((IsTemplate(file) ? file.Count(letter => letter == '/') : int.MaxValue,
                        new(path, Crc32.GetCrc32(path), plan.Name, AssetPaths.NameOf(path) + Path.GetExtension(path), before)));
        }
        return [.. rows.OrderBy(row => row.Order).ThenBy(row => row.Row.Path, StringComparer.Ordinal).Select(row => row.Row)];
    }

    /// <summary>The files of these templates and of all that they need.</summary>
    public IEnumerable<KeyValuePair<string, string>> FilesOf(IEnumerable<string> templates) =>
        templates.SelectMany(template => Before(_templates[template]).Append(_templates[template])).Distinct().SelectMany(name => _plans[name].Files);

    /// <summary>All dependencies of a bundle, the deepest first.</summary>
    public List<string> Before(string name)
    {
        var before = new List<string>();
        var met = new HashSet<string> { name };
        Gather(name);
        return before;

        void Gather(string of)
        {
            foreach (string need in _plans[of].Needs)
                if (met.Add(need))
                {
                    Gather(need);
                    before.Add(need);
                }
        }
    }

    static bool IsTemplate(string path) => path.StartsWith("templates/", StringComparison.Ordinal);

    /// <summary>Path below the kind's folder, without extension. A model's textures have the model's name.</summary>
    static string Stem(string path)
    {
        string below = path[(path.IndexOf('/') + 1)..], file = Path.GetFileName(below);
        return below[..^(file.Length - file.IndexOf('.'))].Replace("palettes/", "");
    }

    BundlePlan Of(string name) => _plans.TryGetValue(name, out var known) ? known : _plans[name] = new(name);

    /// <summary>A short name may stand for a template in a folder; otherwise each name belongs to one template only.</summary>
    void AddTemplate(string template, string file)
    {
        string name = Path.GetFileName(template).ToLowerInvariant();
        foreach (var (other, plan) in _templates)
            if (plan == name && other != Path.GetFileName(template) && !File.ReadAllText(file).Contains($"of=\"{other}\"", StringComparison.Ordinal))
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

    /// <summary>With one script that does not compile, players would get no patch at all.</summary>
    static void Compile(string script)
    {
        try
        {
            LuaState.Create().Load(File.ReadAllText(script), $"@{Path.GetFileName(script)}");
        }
        catch (Exception e) when (e is LuaCompileException or LuaParseException)
        {
            throw new FormatException(e.Message);
        }
    }

    /// <summary>Finds what the bundle's files refer to.</summary>
    void FindDependencies(BundlePlan plan)
    {
        foreach (var (path, file) in plan.Files)
            if (path.EndsWith(".xml", StringComparison.Ordinal))
                try
                {
                    foreach (var attribute in XDocument.Load(file).Descendants().Attributes())
                        if (!s_plainAttributes.Contains(attribute.Name.LocalName)
                            && _holders.TryGetValue(attribute.Value.Replace("palettes/", ""), out var holders))
                            plan.Needs.UnionWith(holders);
                        else if (attribute.Value.Length > 0
                            && (s_references.Contains(attribute.Name.LocalName) || (attribute.Name == "of" && attribute.Parent!.Name == "include")))
                            throw new FormatException(
                                $"{path}: there is no {(attribute.Name == "of" ? "template" : attribute.Name.LocalName)} '{attribute.Value}'.");
                }
                catch (XmlException e)
                {
                    throw new FormatException($"{file}: {e.Message}");
                }
        plan.Needs.Remove(plan.Name);
    }

    /// <summary>A dependency of a single bundle is merged into it.</summary>
    void MergeSingleUseBundles()
    {
        foreach (var plan in _plans.Values.Where(plan => plan.Name.StartsWith(Shared, StringComparison.Ordinal)).ToArray())
        {
            if (_plans.Values.Where(other => other.Needs.Contains(plan.Name)).Take(2).ToArray() is not [var user])
                continue;
            foreach (var (path, file) in plan.Files)
                user.Files.Add(path, file);
            user.Needs.UnionWith(plan.Needs);
            user.Needs.ExceptWith([plan.Name, user.Name]);
            _plans.Remove(plan.Name);
        }
    }

    /// <summary>A dependency of on-demand bundles only is fetched on demand too.</summary>
    void MarkOnDemandBundles()
    {
        var late = _templates.Where(template => s_onDemandFolders.Any(folder => template.Key.StartsWith(folder, StringComparison.Ordinal)))
            .Select(template => template.Value).ToHashSet();
        var early = _plans.Keys.Where(name => !late.Contains(name) && !(name.StartsWith(Shared, StringComparison.Ordinal) && IsNeededBy(late, name)))
            .ToHashSet();
        foreach (string name in early.ToArray())
            early.UnionWith(Before(name));
        foreach (var plan in _plans.Values)
            plan.Step = early.Contains(plan.Name) ? 0 : 1;
    }

    bool IsNeededBy(HashSet<string> late, string name) => late.Any(other => Before(other).Contains(name));
}
