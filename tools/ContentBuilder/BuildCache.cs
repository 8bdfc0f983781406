using System.IO.Compression;

namespace Willowgate.ContentBuilder;

/// <summary>Keeps the outputs of slow jobs by the digest of their inputs and code, so that another branch or checkout need not compute them again.</summary>
sealed class BuildCache(string folder)
{
    const int VersionsKept = 6;

    public static BuildCache OfUser() => new(Path.Combine(
        Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData, Environment.SpecialFolderOption.DoNotVerify), "Willowgate.ContentCache"));

    /// <summary>The files that the job made of these inputs, or null.</summary>
    public List<(string Path, byte[] Bytes)>? Find(string job, string digest)
    {
        try
        {
            string file = Path.Combine(folder, job, digest + ".zip");
            if (!File.Exists(file))
                return null;
            File.SetLastWriteTimeUtc(file, DateTime.UtcNow);
            using var zip = ZipFile.OpenRead(file);
            return [.. zip.Entries.Select(entry => (entry.FullName, Read(entry)))];
        }
        catch (Exception error) when (error is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            // Damaged, or just removed by another run: the job runs as if there were no cache.
            return null;
        }
    }

    public void Store(string job, string digest, string target, IEnumerable<string> outputs)
    {
        try
        {
            var versions = Directory.CreateDirectory(Path.Combine(folder, job));
            string unfinished = Path.Combine(versions.FullName, Path.GetRandomFileName());
            using (var zip = ZipFile.Open(unfinished, ZipArchiveMode.Create))
                foreach (string output in outputs)
                    zip.CreateEntryFromFile(Path.Combine(target, output), output, CompressionLevel.NoCompression);
            File.Move(unfinished, Path.Combine(versions.FullName, digest + ".zip"), overwrite: true);
            foreach (var old in versions.GetFiles().OrderByDescending(file => file.LastWriteTimeUtc).Skip(VersionsKept))
                old.Delete();
        }
        catch (Exception error) when (error is IOException or UnauthorizedAccessException)
        {
            Console.WriteLine($"Warning: the cache of built content was not written: {error.Message}");
        }
    }

    static byte[] Read(ZipArchiveEntry entry)
    {
        byte[] bytes = new byte[entry.Length];
        using var stream = entry.Open();
        stream.ReadExactly(bytes);
        return bytes;
    }
}
