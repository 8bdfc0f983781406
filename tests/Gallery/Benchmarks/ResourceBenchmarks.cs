using System.Diagnostics;
using System.IO.Compression;
using System.Security.Cryptography;
using Willowgate.ContentBuilder.Publish;
using Willowgate.PracticeServer;
using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>What the player waits for: assets, the comparison with the server, and publishing an edit.</summary>
static class ResourceBenchmarks
{
    [Benchmark("resources")]
    static void Resources(Bench bench)
    {
        Cache(bench);
        Compare(bench);
        Pack(bench);
    }

    /// <summary>Loads and releases one asset while 100, then 10,000 are in the cache.</summary>
    static void Cache(Bench bench)
    {
        const int few = 100, many = 10_000, calls = 10_000;
        string[] paths = [.. Enumerable.Range(0, many).Select(static number => $"Assets/ABResources/Text/{number}.txt")];
        var table = paths.Select(static path => new ABBase(path, Crc32.GetCrc32(path), "texts", AssetPaths.NameOf(path) + ".txt", []));
        Zip("texts", paths.Select(static path => (AssetPaths.FileOf(path) + ".txt", Array.Empty<byte>())));
        Zip(AssetBundleManager.Table, [($"texts/{AssetBundleManager.Table}.bytes", BundleLists.Write([.. table]))]);
        AssetBundleManager.instance.LoadAssetBundleConfig();

        Load(paths[..few]);
        double small = Use();
        bench.Count("load and release of a cached asset", Bench.Allocated(() => Use()), 0, "bytes");
        Load(paths[few..]);
        // Both in turn, so that a busy machine slows both.
        double large = Use();
        bench.Count($"the same with {many} assets in the cache, against {few}", large / small, 1.5, "times");

        static void Load(string[] paths)
        {
            foreach (string path in paths)
                ResourceManager.instance.LoadResource<TextFile>(path);
        }

        double Use()
        {
            double best = double.MaxValue;
            for (int round = 0; round < 20; round++)
            {
                long begun = Stopwatch.GetTimestamp();
                for (int call = 0; call < calls; call++)
                {
                    ResourceManager.instance.LoadResource<TextFile>(paths[0]);
                    ResourceManager.instance.ReleaseResource(paths[0], destroyObj: false);
                }
                best = Math.Min(best, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
            }
            return best;
        }
    }

    /// <summary>The game's start with all that it has fetched before.</summary>
    static void Compare(Bench bench)
    {
        const int bundles = 1000, size = 200 << 10;
        byte[] content = new byte[size];
        new Random(1).NextBytes(content);
        var list = new List<ABMD5Base>();
        for (int i = 0; i < bundles; i++)
        {
            BitConverter.TryWriteBytes(content, i);
            File.WriteAllBytes(Path.Combine(HotPatchManager.UnpackPath, $"b{i}"), content);
            list.Add(new($"b{i}", Convert.ToHexStringLower(MD5.HashData(content)), size / 1024f, 0));
        }
        byte[] lists = BundleLists.Write(list);
        using var server = Server.Start(new() { Features = [] });
        server.Http("/bundles", request => request.Path.EndsWith(".txt", StringComparison.Ordinal) ? "21" : lists);
        Define.AssetBundleUrl = Define.VersionFileUrl = server.Address + "/bundles/";

        double longest = 0;
        Run(HotPatchManager.instance.ReadVersion());
        longest = 0;
        double whole = Bench.Once(() => Run(HotPatchManager.instance.ReadOSSMd5()));
        bench.Limit($"longest frame while {bundles} fetched bundles are compared", longest, 33);
        Bench.Tell("the whole comparison", whole, "ms");
        bench.Count("bundles that were found to be old", HotPatchManager.instance.NeedsDownload ? 1 : 0, 0);

        void Run(Task<bool> task)
        {
            while (!task.IsCompleted)
            {
                longest = Math.Max(longest, Bench.Once(static () => App.Step()));
                Thread.Sleep(1);
            }
            if (!task.Result)
                throw new InvalidOperationException("The server of this benchmark did not answer.");
        }
    }

    /// <summary>As many bundles, and then one template of them after an edit.</summary>
    static void Pack(Bench bench)
    {
        const int templates = 1000, size = 200 << 10;
        string folder = Directory.CreateTempSubdirectory("willowgate").FullName, content = Path.Combine(folder, "content"),
            published = Path.Combine(folder, "published");
        foreach (string kind in (string[])["templates", "pictures", "sounds", "scripts"])
            Directory.CreateDirectory(Path.Combine(content, kind));
        byte[] picture = new byte[size];
        new Random(1).NextBytes(picture);
        for (int i = 0; i < templates; i++)
        {
            File.WriteAllBytes(Path.Combine(content, "pictures", $"picture{i}.png"), picture);
            File.WriteAllText(Path.Combine(content, "templates", $"template{i}.xml"), $"<template><object><Image texture=\"picture{i}\"/></object></template>");
        }
        double full = double.MaxValue, edit = double.MaxValue;
        for (int round = 0; round < 3; round++)
        {
            if (Directory.Exists(published))
                Directory.Delete(published, recursive: true);
            full = Math.Min(full, Bench.Once(Publish));
            File.AppendAllText(Path.Combine(content, "templates", "template7.xml"), "\n");
            edit = Math.Min(edit, Bench.Once(Publish));
        }
        Directory.Delete(folder, recursive: true);
        Bench.Tell($"packing {templates} templates with their pictures", full, "ms");
        bench.Count("packing after one edited template, against that", edit / full, 0.1, "times");

        void Publish() => PublishStep.Publish(content, Path.Combine(content, "scripts"), published);
    }

    static void Zip(string bundle, IEnumerable<(string Path, byte[] Bytes)> files)
    {
        Directory.CreateDirectory(HotPatchManager.UnpackPath);
        using var zip = ZipFile.Open(Path.Combine(HotPatchManager.UnpackPath, bundle), ZipArchiveMode.Create);
        foreach (var (path, bytes) in files)
        {
            using var entry = zip.CreateEntry(path, CompressionLevel.NoCompression).Open();
            entry.Write(bytes);
        }
    }
}
