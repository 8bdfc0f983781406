using System.Globalization;

namespace Willowgate.PracticeServer;

/// Gives out the files of a folder, and spoils them on demand.
public sealed class FileShelf
{
    readonly Dictionary<string, Func<HttpReply, HttpReply>> _drills = [];
    readonly List<string> _given = [];
    bool _knowsNoRanges;

    /// What the content builder made; empty where there is none.
    public static string Content { get; set; } = Find();

    /// Names of the files that were given out; "@" and a number tell from which byte on, where that was not the first.
    public IReadOnlyList<string> Given => _given;

    /// `path` and all below it are the files of `folder`.
    public void Serve(Server server, string path, string folder) => server.Http(path, request =>
    {
        string name = Path.GetFullPath(Path.Join(folder, request.Path[path.Length..]));
        if (!name.StartsWith(Path.GetFullPath(folder) + Path.DirectorySeparatorChar, StringComparison.Ordinal) || !File.Exists(name))
            return HttpReply.NotFound;
        var date = File.GetLastWriteTimeUtc(name);
        // Dates are told in whole seconds.
        if (DateTime.TryParse(request.Headers["If-Modified-Since"], CultureInfo.InvariantCulture, DateTimeStyles.AdjustToUniversal, out var known)
            && date < known.AddSeconds(1))
            return new HttpReply(304, []) { Modified = date };
        var reply = Part(new HttpReply(200, File.ReadAllBytes(name)) { Modified = date }, request.Headers["Range"]);
        if (_drills.TryGetValue(Path.GetFileName(name), out var drill))
            return drill(reply);
        _given.Add(Path.GetFileName(name) + (reply.Range is { } part ? $"@{part["bytes ".Length..part.IndexOf('-', StringComparison.Ordinal)]}" : ""));
        return reply;
    });

    internal void AddDrills(Server server)
    {
        server.Command("cut", "NAME BYTES: the connection breaks after so many bytes of this file", words =>
        {
            int bytes = int.Parse(words[1], CultureInfo.InvariantCulture);
            _drills[words[0]] = reply => reply with { Cut = bytes };
        });
        server.Command("spoil", "NAME: this file has the right length and the wrong bytes", words => _drills[words[0]] = Spoil);
        server.Command("lose", "NAME: there is no such file", words => _drills[words[0]] = static _ => HttpReply.NotFound);
        server.Command("stall", "NAME: whoever asks for this file waits", words => _drills[words[0]] = static _ => HttpReply.Silence);
        server.Command("norange", ": every file is sent from its beginning", _ => _knowsNoRanges = true);
        server.DrillsEnded += () =>
        {
            _drills.Clear();
            _knowsNoRanges = false;
        };
    }

    /// What is left of a file for a visitor who has its beginning.
    HttpReply Part(HttpReply whole, string? range)
    {
        int length = whole.Body.Length;
        if (_knowsNoRanges || range is null || !range.StartsWith("bytes=", StringComparison.Ordinal) || !range.EndsWith('-')
            || !int.TryParse(range["bytes=".Length..^1], NumberStyles.None, CultureInfo.InvariantCulture, out int from))
            return whole;
        return from < length ? whole with { Status = 206, Body = whole.Body[from..], Range = $"bytes {from}-{length - 1}/{length}" }
            : new HttpReply(416, []) { Range = $"bytes */{length}" };
    }

    static HttpReply Spoil(HttpReply reply) => reply with { Body = Array.ConvertAll(reply.Body, static letter => (byte)~letter) };

    static string Find()
    {
        for (var folder = new DirectoryInfo(AppContext.BaseDirectory); folder is not null; folder = folder.Parent)
            if (Path.Combine(folder.FullName, "out", "content") is var built && Directory.Exists(built))
                return built;
        return "";
    }
}

/// The one shelf of the server, with its drills.
sealed class FilesFeature : IServerFeature
{
    public void Register(Server server)
    {
        var shelf = server.Shared<FileShelf>();
        shelf.AddDrills(server);
        if (FileShelf.Content.Length == 0)
            return;
        shelf.Serve(server, "/Maps2D", Path.Combine(FileShelf.Content, "Maps2D"));
        shelf.Serve(server, "/AssetBundle", Path.Combine(FileShelf.Content, "..", "published"));
    }
}
