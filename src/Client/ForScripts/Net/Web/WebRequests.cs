using System.Text;

namespace Willowgate;

/// <summary>Requests with a cookie or a multipart form. The callbacks run on the caller's thread if that is the main one.</summary>
public static class WebRequests
{
    /// <summary>A GET, despite its name. After a failure nothing is called.</summary>
    public static async void PostWithHeader(string url, string cookie, Action<string> act)
    {
        if (await Http.Get(url, headers: new Dictionary<string, string> { ["Cookie"] = cookie }) is { Ok: true } call)
            act(call.Text);
    }

    /// <summary>Empty values are sent too.</summary>
    public static async void HTTPEx(string url, IReadOnlyDictionary<string, string> parameters, Action<string>? act, Action? error)
    {
        string boundary = $"---------------{DateTime.Now.Ticks:x}";
        var call =
            await Http.Post(url, Encoding.UTF8.GetBytes(Multipart(parameters, boundary)), $"multipart/form-data;boundary={boundary}");
        if (call.Ok)
        {
            act?.Invoke(call.Text);
            return;
        }
        error?.Invoke();
        Log.Info("网络连接失败");
    }

    internal static string Multipart(IReadOnlyDictionary<string, string> fields, string boundary)
    {
        var body = new StringBuilder();
        foreach (var (key, value) in fields)
        {
            string name = key.Replace("\"", "%22").Replace("\r", "%0D").Replace("\n", "%0A");
            body.Append($"--{boundary}\r\nContent-Disposition: form-data; name=\"{name}\"\r\n\r\n{value}\r\n");
        }
        return $"{body}--{boundary}--\r\n";
    }
}

/// <summary>One request, started in the component's first frame and cancelled when it is destroyed.</summary>
public sealed class HttpWorker : Component
{
    const float TimeoutSeconds = 30;

    string _url = "";
    IReadOnlyDictionary<string, string>? _form;
    Action<HttpCall?, bool>? _done;
    HttpCall? _call;

    public void SetGetInfo(string url, Action<HttpCall?, bool>? action) => (_url, _form, _done) = (url, null, action);
    public void SetPostInfo(string url, IReadOnlyDictionary<string, string> key, Action<HttpCall?, bool>? action) =>
        (_url, _form, _done) = (url, key, action);

    protected override async void OnStart()
    {
        if (_url.Length == 0)
        {
            _done?.Invoke(null, false);
            Owner.DestroyNow();
            return;
        }
        _call = _form is null ? Http.Get(_url, TimeoutSeconds) : Http.Post(_url, _form, TimeoutSeconds);
        await _call;
        if (IsAlive)
            _done?.Invoke(_call, _call.Ok);
    }

    protected override void OnDestroyed()
    {
        if (_call is { Done: false })
            _call.Cancel();
    }
}
