namespace Willowgate;

static class WebPage
{
    /// <summary>Opens the page in the browser. When none starts, the player gets the address on the clipboard.</summary>
    public static void Open(string url)
    {
        if (Device.OpenUrl(url))
            return;
        Device.Clipboard = url;
        UIHelper.ShowHintOnlyOK("无法打开浏览器。网址已复制，请粘贴到浏览器中打开。");
    }
}
