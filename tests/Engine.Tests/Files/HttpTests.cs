using System.Collections;
using System.Net;
using System.Net.Security;
using System.Net.Sockets;
using System.Security.Cryptography;
using System.Security.Cryptography.X509Certificates;
using System.Text;

namespace Engine.Tests.FilesAndHttp;

public sealed class HttpTests : Headless
{
    static readonly byte[] s_file = [.. Enumerable.Range(0, 700_000).Select(i => (byte)(i * 7 + i / 251))];

    readonly HttpListener _server = new();
    readonly string _address;
    readonly List<string> _ranges = [];

    public HttpTests()
    {
        var port = new TcpListener(IPAddress.Loopback, 0);
        port.Start();
        _address = $"http://localhost:{((IPEndPoint)port.LocalEndpoint).Port}/";
        port.Stop();
        _server.Prefixes.Add(_address);
        _server.Start();
        _ = Task.Run(Serve);
    }

    async Task Serve()
    {
        while (_server.IsListening)
            try
            {
                var context = await _server.GetContextAsync();
                _ = Task.Run(() => Answer(context.Request, context.Response));
            }
            catch (Exception e) when (e is HttpListenerException or ObjectDisposedException)
            {
                return;
            }
    }

    void Answer(HttpListenerRequest request, HttpListenerResponse response)
    {
        byte[] body = [];
        switch (request.Url!.AbsolutePath)
        {
            case "/form":
                body = Encoding.UTF8.GetBytes($"{new StreamReader(request.InputStream).ReadToEnd()} {request.Headers["X-Mark"]}");
                break;
            case "/huge":
                response.ContentLength64 = 65 << 20;
                response.OutputStream.Write(new byte[100]);
                return;
            case "/silent":
                return;
            case "/file" or "/plain":
                body = s_file;
                string? range = request.Headers["Range"];
                lock (_ranges)
                    _ranges.Add(range ?? "");
                if (range is not null && request.Url.AbsolutePath == "/file")
                {
                    int from = int.Parse(range["bytes=".Length..^1]);
                    response.StatusCode = from < s_file.Length ? 206 : 416;
                    response.Headers["Content-Range"] = from < s_file.Length ? $"bytes {from}-{s_file.Length - 1}/{s_file.Length}" : $"bytes */{s_file.Length}";
                    body = from < s_file.Length ? s_file[from..] : [];
                }
                break;
            default:
                response.StatusCode = 404;
                break;
        }
        response.Close(body, willBlock: true);
    }

    static HttpCall End(HttpCall call)
    {
        Assert.True(App.RunUntil(() => call.Done, 600));
        return call;
    }

    [Fact]
    public void A_form_arrives_as_a_form()
    {
        var call = End(Http.Post($"{_address}form", new Dictionary<string, string> { ["name"] = "小 明", ["a"] = "1&2" },
            headers: new Dictionary<string, string> { ["X-Mark"] = "m" }));
        Assert.Equal((true, 200, "name=%E5%B0%8F+%E6%98%8E&a=1%262 m"), (call.Ok, call.Status, call.Text));
    }

    [Theory]
    [InlineData("nothing", HttpError.Status, 404)]
    [InlineData("huge", HttpError.TooLarge, 200)]
    [InlineData("silent", HttpError.TimedOut, 0)]
    public void A_call_that_fails_says_why(string page, HttpError error, int status)
    {
        var call = End(Http.Get(_address + page, seconds: page == "silent" ? 0.2f : 30));
        Assert.Equal((false, error, status, 0), (call.Ok, call.Error, call.Status, call.Bytes.Length));
    }

    [Theory]
    [InlineData("http://localhost:1/")]
    [InlineData("no address")]
    [InlineData("ftp://localhost/a")]
    public void An_unreachable_server_does_not_throw(string address) => Assert.Equal(HttpError.Offline, End(Http.Get(address)).Error);

    [Fact]
    public void A_server_with_an_untrusted_certificate_is_told_from_one_that_is_not_there()
    {
        using var key = RSA.Create(2048);
        using var certificate = new CertificateRequest("CN=localhost", key, HashAlgorithmName.SHA256, RSASignaturePadding.Pkcs1)
            .CreateSelfSigned(DateTimeOffset.Now.AddDays(-1), DateTimeOffset.Now.AddDays(1));
        using var listener = new TcpListener(IPAddress.Loopback, 0);
        listener.Start();
        _ = Task.Run(async () =>
        {
            using var stream = new SslStream((await listener.AcceptTcpClientAsync()).GetStream());
            await stream.AuthenticateAsServerAsync(certificate);
        });
        Assert.Equal(HttpError.Untrusted, End(Http.Get($"https://localhost:{((IPEndPoint)listener.LocalEndpoint).Port}/")).Error);
    }

    sealed class RecordingProxy(string address) : IWebProxy
    {
        public readonly HashSet<string> Hosts = [];

        public ICredentials? Credentials { get; set; }

        public bool IsBypassed(Uri host) => false;

        public Uri GetProxy(Uri destination)
        {
            Hosts.Add(destination.Host);
            return new(address);
        }
    }

    [Fact]
    public void Only_requests_to_other_machines_go_through_the_users_proxy()
    {
        var (usual, proxy) = (HttpClient.DefaultProxy, new RecordingProxy(_address));
        HttpClient.DefaultProxy = proxy;
        try
        {
            foreach (string host in (string[])["localhost", "127.0.0.1", "elsewhere.example"])
                Assert.NotEqual(0, End(Http.Get(_address.Replace("localhost", host, StringComparison.Ordinal))).Status);
            Assert.Equal(["elsewhere.example"], proxy.Hosts);
        }
        finally
        {
            HttpClient.DefaultProxy = usual;
        }
    }

    [Fact]
    public void Files_are_read_from_the_programs_own_folders_only()
    {
        File.WriteAllText(Path.Combine(Folder, "own"), "mine");
        Assert.Equal("mine", End(Http.Get(new Uri(Path.Combine(Folder, "own")).AbsoluteUri)).Text);
        Assert.Equal(403, End(Http.Get(new Uri(Path.Combine(Folder, "../../etc/hostname")).AbsoluteUri)).Status);
    }

    [Fact]
    public void Routines_and_tasks_may_wait_for_a_call()
    {
        var waiting = new SceneObject("waiting").Add<CallbackRecorder>();
        string yielded = "", awaited = "";
        IEnumerator Ask()
        {
            var call = Http.Get($"{_address}form");
            yield return call;
            yielded = $"{call.Status}";
        }
        async void Await() => awaited = $"{(await Http.Get($"{_address}form")).Status} {MainThread.IsCurrent}";
        waiting.Run(Ask());
        Await();
        App.RunUntil(() => yielded != "" && awaited != "", 600);
        Assert.Equal(("200", "200 True"), (yielded, awaited));
        Assert.Throws<InvalidOperationException>(() => Http.Get($"{_address}form").Wait());
    }

    sealed class Stopper(int after) : IReceiver
    {
        public long Whole, There, Got;
        public void OnLength(long whole, long there) => (Whole, There) = (whole, there);
        public bool OnChunk(ReadOnlySpan<byte> chunk) => (Got += chunk.Length) < after && chunk.Length <= 204_800;
    }

    [Theory]
    [InlineData("file")]
    [InlineData("plain")]       // a server that always sends all of it
    public void A_stopped_download_resumes(string page)
    {
        string file = Path.Combine(Folder, "maps/town");
        var first = new Stopper(300_000);
        var call = End(Http.Download(_address + page, file, first));
        Assert.Equal((HttpError.Cancelled, s_file.Length, false), (call.Error, first.Whole, File.Exists(file)));

        var second = new Stopper(int.MaxValue);
        Assert.True(End(Http.Download(_address + page, file, second)).Ok);
        Assert.Equal(s_file, File.ReadAllBytes(file));
        Assert.Equal((s_file.Length, page == "file" ? first.Got : 0), (second.Whole, second.There));
        Assert.Equal(["", $"bytes={first.Got}-"], _ranges);
        Assert.Single(Files.List(Path.GetDirectoryName(file)!));
    }

    /// <summary>Ends the download as a failed write does, after the first bytes.</summary>
    sealed class FullDisk : IReceiver
    {
        public TaskCompletionSource<HttpCall> Call { get; } = new();
        public void OnLength(long whole, long there) { }

        public bool OnChunk(ReadOnlySpan<byte> chunk)
        {
            Call.Task.Result.Stop(HttpError.Disk);
            return true;
        }
    }

    /// <summary>It would keep the last bytes of the disk from the player's settings.</summary>
    [Fact]
    public void A_download_that_fills_the_disk_leaves_nothing()
    {
        var disk = new FullDisk();
        var call = Http.Download($"{_address}file", Path.Combine(Folder, "music"), disk);
        disk.Call.SetResult(call);
        Assert.Equal(HttpError.Disk, End(call).Error);
        Assert.Empty(Files.List(Folder));
    }

    [Theory]
    [InlineData(0)]             // all was there already
    [InlineData(5)]             // more than the server has
    public void A_complete_partial_file_is_accepted_and_a_mismatched_one_is_not(int surplus)
    {
        string file = Path.Combine(Folder, "town");
        File.WriteAllBytes($"{file}.temp", [.. s_file, .. new byte[surplus]]);
        Assert.True(End(Http.Download($"{_address}file", file)).Ok);
        Assert.Equal(s_file, File.ReadAllBytes(file));
    }

    /// <summary>As by several running games that update at once.</summary>
    [Fact]
    public void Downloads_of_one_file_that_begin_and_end_at_any_moment_all_succeed()
    {
        for (int round = 0; round < 12; round++)
        {
            string file = Path.Combine(Folder, $"{round}/town");
            List<HttpCall> calls = [];
            for (int i = 0; i < 25; i++)
            {
                calls.Add(Http.Download(_address + "file", file));
                Thread.SpinWait(Random.Shared.Next(200_000));
            }
            Assert.All(calls, call => Assert.True(End(call).Ok));
            Assert.Equal(s_file, File.ReadAllBytes(file));
            Assert.Single(Files.List(Path.GetDirectoryName(file)!));
        }
    }

    /// <summary>Another program may hold it, or its rights may be wrong.</summary>
    [Fact]
    public void A_partial_file_that_cannot_be_opened_does_not_prevent_a_download()
    {
        string file = Path.Combine(Folder, "town");
        Directory.CreateDirectory($"{file}.temp");
        Assert.True(End(Http.Download($"{_address}file", file)).Ok);
        Assert.Equal(s_file, File.ReadAllBytes(file));
    }

    [Fact]
    public void An_error_page_does_not_become_the_file()
    {
        string file = Path.Combine(Folder, "town");
        File.WriteAllText(file, "old");
        Assert.Equal(404, End(Http.Download($"{_address}nothing", file)).Status);
        Assert.Equal("old", File.ReadAllText(file));
    }
}
