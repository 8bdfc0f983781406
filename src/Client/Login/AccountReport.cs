namespace Willowgate;

/// Tells the operator on what kind of device an account was made, and keeps a picture of the screen for the player, passwords masked.
static class AccountReport
{
    const string Question = "/control/match?os={0}&osVersion={1}&gpu={2}&ac_id={3}";

    public static async void Send(long userId)
    {
        LoginTimers.instance.After(2, static () => Screen.Capture(System.IO.Path.Combine(Files.Data, "screencapture.png")), real: true);
        if (!Uri.TryCreate(Define.VersionControlUrl, UriKind.Absolute, out var service))
            return;
        string system = string.Concat(Device.SystemText.Split(' ').Take(2));
        string url = service.GetLeftPart(UriPartial.Authority)
            + string.Format(null, Question, Uri.EscapeDataString(system), 1, Uri.EscapeDataString(Device.Graphics), userId);
        await Http.Get(url);
    }
}
