namespace Willowgate;

/// <summary>Posts a form to one of the game's web services.</summary>
public static class ServiceForm
{
    const float RealTimeoutSeconds = 60;

    /// <summary>The answer's text, or null when there was none. Empty fields are left out. A form with a real name and id number goes over
    /// HTTPS only, or to this machine.</summary>
    public static async Task<string?> Post(string url, IReadOnlyDictionary<string, string> form, bool realName = false)
    {
        if (realName
            && !(Uri.TryCreate(url, UriKind.Absolute, out var address) && (address.Scheme == Uri.UriSchemeHttps || address.IsLoopback)))
        {
            Log.Error("A real name may not travel unprotected: the service's address must begin with https.");
            return null;
        }
        var fields = form.Where(field => !string.IsNullOrEmpty(field.Value)).ToDictionary();
        var call = Http.Post(url, fields, RealTimeoutSeconds, new Dictionary<string, string> { ["Cookie"] = "" });
        if (!await End(call).EndsWithin(realName ? 10 : 5))
            call.Cancel();
        await call;
        if (!call.Ok)
            Log.Warn("网络连接失败");
        return call.Ok ? call.Text : null;
    }

    static async Task End(HttpCall call) => await call;
}
