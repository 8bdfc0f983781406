using System.Security.Cryptography;
using System.Text;

namespace Willowgate.ContentBuilder;

/// One run of the tool: where things come from, where they go, and what of it is still as it was.
sealed class Build(string source, string target)
{
    static readonly string s_tool = typeof(Build).Assembly.ManifestModule.ModuleVersionId.ToString();

    /// The folder that people edit.
    public string Source { get; } = source;

    /// The folder that the game reads.
    public string Target { get; } = target;

    readonly SortedDictionary<string, int> _made = new(StringComparer.Ordinal);
    HashSet<string> _outputs = [];

    /// How many files of each folder were written in this run.
    public string Made => string.Join(", ", _made.Select(folder => $"{folder.Value} {folder.Key}"));

    /// What the steps have to say at the end.
    public List<string> Results { get; } = [];

    /// Runs `make` unless its outputs stand and neither the inputs nor this tool have changed since it last ran.
    /// What it made before and makes no longer is deleted. What takes long names the folders of this tool's sources on
    /// which it depends: then other changes of the tool do not count.
    public bool Once(string name, IEnumerable<string> inputs, Action make, params string[] code)
    {
        string stamp = Path.Combine(Target, ".stamps", name.Replace('/', '_'));
        string now = Digest(code.Length == 0 ? s_tool : "", [.. inputs, .. code.SelectMany(Code)]);
        string[] before = File.Exists(stamp) ? File.ReadAllLines(stamp) : [""];
        if (before[0] == now && before.Skip(1).All(output => File.Exists(Path.Combine(Target, output))))
            return false;
        _outputs = [];
        make();
        foreach (string output in before.Skip(1).Except(_outputs))
            File.Delete(Path.Combine(Target, output));
        Directory.CreateDirectory(Path.GetDirectoryName(stamp)!);
        File.WriteAllLines(stamp, [now, .. _outputs.Order(StringComparer.Ordinal)]);
        return true;
    }

    /// Deletes what was made under names of this group that no longer stand for anything.
    public void Only(string group, IEnumerable<string> names)
    {
        string folder = Path.Combine(Target, ".stamps"), start = group.Replace('/', '_') + '_';
        if (!Directory.Exists(folder))
            return;
        foreach (string stamp in Directory.GetFiles(folder, start + "*").Except(names.Select(name => Path.Combine(folder, start + name))))
        {
            foreach (string output in File.ReadLines(stamp).Skip(1))
                File.Delete(Path.Combine(Target, output));
            File.Delete(stamp);
        }
    }

    /// Writes a file below the target folder; the same bytes are not written again, and the answer is false.
    public bool Write(string path, ReadOnlySpan<byte> bytes)
    {
        _outputs.Add(path);
        string file = Path.Combine(Target, path);
        if (File.Exists(file) && bytes.SequenceEqual(File.ReadAllBytes(file)))
            return false;
        PathCreater.CreatePathHaveFileName(file);
        File.WriteAllBytes(file, bytes);
        string folder = path.Split('/')[0];
        _made[folder] = _made.GetValueOrDefault(folder) + 1;
        return true;
    }

    string[] Code(string folder) => Directory.GetFiles(Path.Combine(Source, "..", "tools", "ContentBuilder", folder), "*.cs");

    static string Digest(string tool, IEnumerable<string> inputs)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes(tool));
        foreach (string input in inputs.Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(input)));
            hash.AppendData(SHA256.HashData(File.ReadAllBytes(input)));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }
}
