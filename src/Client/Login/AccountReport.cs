namespace Willowgate;

/// <summary>Reports the device on which an account was made, and saves a screenshot for the player with the password masked.</summary>
static class AccountReport
{
    const float CaptureDelaySeconds = 2;
    const string Query = "/control/match?os={0}&osVersion={1}&gpu={2}&ac_id={3}";

    public static async void Send(long userId)
    {
        LoginTimers.instance.After(CaptureDelaySeconds, CaptureScreen, real: true);
        if (!Uri.TryCreate(Define.VersionControlUrl, UriKind.Absolute, out var service))
            return;
        string system = string.Concat(Device.SystemText.Split(' ').Take(2));
        string url = service.GetLeftPart(UriPartial.Authority)
            + string.Format(null, Query, Uri.EscapeDataString(system), 1, Uri.EscapeDataString(Device.Graphics), userId);
        await Http.Get(url);
    }

    static void CaptureScreen()
    {
        UIManager.instance.GetUI<UILogin>()?.MeshController?.SetPasswordMasked(true);
        Screen.Capture(System.IO.Path.Combine(Files.Data, "screencapture.png"));
    }
}
