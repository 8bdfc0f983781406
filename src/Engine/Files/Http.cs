using System.Net;

namespace Engine;

/// <summary>HTTP requests. Any thread may call; the response is awaited, or yielded by a coroutine.</summary>
public static class Http
{
    /// <summary>The proxy of the user's system, but none to this machine.</summary>
    public static IWebProxy Proxy { get; } = new RemoteProxy();

    static readonly HttpClient s_client = new(new OwnFiles
    {
        InnerHandler = new SocketsHttpHandler
        {
            AutomaticDecompression = DecompressionMethods.All,
            ConnectTimeout = TimeSpan.FromSeconds(15),
            PooledConnectionLifetime = TimeSpan.FromMinutes(2),
            Proxy = Proxy,
            UseCookies = false,
        },
    })
    { Timeout = Timeout.InfiniteTimeSpan };

    public static HttpCall Get(string url, float seconds = 30, IReadOnlyDictionary<string, string>? headers = null) =>
        new(url, (call, address) => call.Fetch(s_client, Request(HttpMethod.Get, address, headers), seconds));

    /// <summary>Posts the fields as a form.</summary>
    public static HttpCall Post(string url, IReadOnlyDictionary<string, string> fields, float seconds = 5,
        IReadOnlyDictionary<string, string>? headers = null) =>
        new(url, (call, address) =>
        {
            var request = Request(HttpMethod.Post, address, headers);
            request.Content = new FormUrlEncodedContent(fields);
            return call.Fetch(s_client, request, seconds);
        });

    /// <summary>Sends a body of that content type as it is.</summary>
    public static HttpCall Post(string url, byte[] body, string contentType, float seconds = 30,
        IReadOnlyDictionary<string, string>? headers = null) =>
        new(url, (call, address) =>
        {
            var request = Request(HttpMethod.Post, address, headers);
            request.Content = new ByteArrayContent(body);
            request.Content.Headers.TryAddWithoutValidation("Content-Type", contentType);
            return call.Fetch(s_client, request, seconds);
        });

    /// <summary>Downloads a file of any size, resuming an earlier attempt. It fails after that many seconds without data.</summary>
    public static HttpCall Download(string url, string file, IReceiver? receiver = null, float silence = 15) =>
        new(url, (call, address) => new Download(call, s_client, address, file, receiver, silence).Run());

    /// <summary>The path of a file's unfinished download.</summary>
    public static string PartialPath(string file) => $"{file}.temp";

    static HttpRequestMessage Request(HttpMethod method, Uri address, IReadOnlyDictionary<string, string>? headers)
    {
        var request = new HttpRequestMessage(method, address);
        foreach (var (name, value) in headers ?? new Dictionary<string, string>())
            request.Headers.TryAddWithoutValidation(name, value);
        return request;
    }

    sealed class RemoteProxy : IWebProxy
    {
        public ICredentials? Credentials
        {
            get => HttpClient.DefaultProxy.Credentials;
            set => HttpClient.DefaultProxy.Credentials = value;
        }

        public bool IsBypassed(Uri host) => host.IsLoopback || HttpClient.DefaultProxy.IsBypassed(host);

        public Uri? GetProxy(Uri destination) => HttpClient.DefaultProxy.GetProxy(destination);
    }

    /// <summary>Answers `file:` addresses, but only below the program's own folders.</summary>
    sealed class OwnFiles : DelegatingHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancel)
        {
            if (!request.RequestUri!.IsFile)
                return await base.SendAsync(request, cancel);
            string path = Path.GetFullPath(request.RequestUri.LocalPath);
            if (!Files.IsOwn(path))
                return new(HttpStatusCode.Forbidden);
            return File.Exists(path)
                ? new(HttpStatusCode.OK) { Content = new StreamContent(File.OpenRead(path)) }
                : new(HttpStatusCode.NotFound);
        }
    }
}
