namespace Willowgate;

/// Tells the operator on what kind of device an account was made. Without an address nobody is told.
static class AccountReport
{
    const string Path = "/control/match?os={0}&osVersion={1}&gpu={2}&ac_id={3}";

    public static async void Send(long userId)
    {
        if (!Uri.TryCreate(Define.VersionControlUrl, UriKind.Absolute, out var service))
            return;
        string system = string.Concat(Device.SystemText.Split(' ').Take(2));
        string url = service.GetLeftPart(UriPartial.Authority) + string.Format(null, Path, Uri.EscapeDataString(system), 1, Uri.EscapeDataString(Device.Graphics), userId);
        await Http.Get(url);
    }
}
