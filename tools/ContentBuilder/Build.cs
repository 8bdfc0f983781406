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

    /// Files written and left alone in this run.
    public int Made { get; private set; }
    public int Kept { get; private set; }

    /// Runs `make` unless the outputs stand and neither the inputs nor this tool have changed since it last ran.
    public bool Once(string name, IEnumerable<string> inputs, Action make)
    {
        string stamp = Path.Combine(Target, ".stamps", name.Replace('/', '_'));
        string now = Digest(inputs);
        if (File.Exists(stamp) && File.ReadAllText(stamp) == now)
        {
            Kept++;
            return false;
        }
        make();
        Directory.CreateDirectory(Path.GetDirectoryName(stamp)!);
        File.WriteAllText(stamp, now);
        return true;
    }

    /// Writes a file below the target folder; the same bytes are not written again.
    public void Write(string path, ReadOnlySpan<byte> bytes)
    {
        string file = Path.Combine(Target, path);
        if (File.Exists(file) && bytes.SequenceEqual(File.ReadAllBytes(file)))
        {
            Kept++;
            return;
        }
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllBytes(file, bytes);
        Made++;
    }

    static string Digest(IEnumerable<string> inputs)
    {
        using var hash = IncrementalHash.CreateHash(HashAlgorithmName.SHA256);
        hash.AppendData(Encoding.UTF8.GetBytes(s_tool));
        foreach (string input in inputs.Order(StringComparer.Ordinal))
        {
            hash.AppendData(Encoding.UTF8.GetBytes(Path.GetFileName(input)));
            hash.AppendData(SHA256.HashData(File.ReadAllBytes(input)));
        }
        return Convert.ToHexString(hash.GetHashAndReset());
    }
}
