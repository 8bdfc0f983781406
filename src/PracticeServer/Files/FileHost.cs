using System.Globalization;

namespace Willowgate.PracticeServer;

/// <summary>Serves the files of a folder by HTTP, with faults on demand.</summary>
public sealed class FileHost
{
    const int RangeNotSatisfiable = 416;

    readonly Dictionary<string, Func<HttpReply, HttpReply>> _drills = [];
    readonly List<string> _given = [];
    bool _ignoresRanges;

    /// <summary>What the content builder made; empty where there is none.</summary>
    public static string Content { get; set; } = Find();

    /// <summary>Names of the files that were served; a suffix "@" with a number gives the start offset of a range request.</summary>
    public IReadOnlyList<string> Given => _given;

    /// <summary>Serves the files of `folder` under `path`.</summary>
    public void Serve(Server server, string path, string folder) => server.Http(path, request =>
    {
        string name = Path.GetFullPath(Path.Join(folder, request.Path[path.Length..]));
        if (!name.StartsWith(Path.GetFullPath(folder) + Path.DirectorySeparatorChar, StringComparison.Ordinal) || !File.Exists(name))
            return HttpReply.NotFound;
        var date = File.GetLastWriteTimeUtc(name);
        // HTTP dates have whole seconds.
        if (DateTime.TryParse(request.Headers["If-Modified-Since"], CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal,
            out var known)
            && date < known.AddSeconds(1))
            return new HttpReply(304, []) { Modified = date };
        var reply = Part(new HttpReply(200, File.ReadAllBytes(name)) { Modified = date }, request.Headers["Range"]);
        if (_drills.TryGetValue(Path.GetFileName(name), out var drill))
            return drill(reply);
        if (reply.Status != RangeNotSatisfiable)
            _given.Add(Path.GetFileName(name)
                + (reply.Range is { } part ? $"@{part["bytes ".Length..part.IndexOf('-', StringComparison.Ordinal)]}" : ""));
        return reply;
    });

    internal void AddDrills(Server server)
    {
        server.Command("cut", "the connection breaks after so many bytes of this file",
            (string name, int bytes) => _drills[name] = reply => reply with { Cut = bytes });
        server.Command("spoil", "this file has the right length and the wrong bytes", (string name) => _drills[name] = Corrupt);
        server.Command("lose", "this file is answered with 404", (string name) => _drills[name] = static _ => HttpReply.NotFound);
        server.Command("stall", "a request for this file is never answered", (string name) => _drills[name] = static _ =>
            HttpReply.Silence);
        server.Command("norange", "every file is sent from its beginning", () => _ignoresRanges = true);
        server.DrillsEnded += () =>
        {
            _drills.Clear();
            _ignoresRanges = false;
        };
    }

    /// <summary>The rest of a file, for a client that resumes a download.</summary>
    HttpReply Part(HttpReply whole, string? range)
    {
        int length = whole.Body.Length;
        if (_ignoresRanges || range is null || !range.StartsWith("bytes=", StringComparison.Ordinal) || !range.EndsWith('-')
            || !int.TryParse(range["bytes=".Length..^1], NumberStyles.None, CultureInfo.InvariantCulture, out int from))
            return whole;
        return from < length ? whole with { Status = 206, Body = whole.Body[from..], Range = $"bytes {from}-{length - 1}/{length}" }
            : new HttpReply(RangeNotSatisfiable, []) { Range = $"bytes */{length}" };
    }

    static HttpReply Corrupt(HttpReply reply) => reply with { Body = Array.ConvertAll(reply.Body, static value => (byte)~value) };

    static string Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "out", "content") is var built && Directory.Exists(built))
                return built;
        return "";
    }
}

/// <summary>Serves maps and bundles.</summary>
sealed class FilesFeature : IServerFeature
{
    public void Register(Server server)
    {
        var host = server.Shared<FileHost>();
        host.AddDrills(server);
        if (FileHost.Content.Length == 0)
            return;
        host.Serve(server, "/Maps2D", Path.Combine(FileHost.Content, "Maps2D"));
        host.Serve(server, "/AssetBundle", Path.Combine(FileHost.Content, "..", "published"));
    }
}
