using System.Globalization;

namespace Willowgate;

/// <summary>Service addresses, read from a small file on one of several mirrors.</summary>
public sealed class ServerConfig
{
    internal static float TimeoutSeconds { get; set; } = 10;
    const string Product = "qorv", Platform = "android";

    public static ServerConfig? Current { get; private set; }

    public string VersionControlUrl { get; init; } = "";
    public string IDRealNameConfirmUrl { get; init; } = "";
    public string AssetBundleUrl { get; init; } = "";

    /// <summary>Empty = the same as `AssetBundleUrl`.</summary>
    public string VersionFileUrl { get; init; } = "";
    public string MapDataUrl { get; init; } = "";
    public string NoticeUrl { get; init; } = "";
    public string LoginGateCenterUrl { get; init; } = "";
    public string GameGateCenterUrl { get; init; } = "";
    public string ChangePasswordPage { get; init; } = "";
    public string AgreementPage { get; init; } = "";
    public string RecoverPasswordPage { get; init; } = "";
    public string LoginServerID { get; init; } = "";
    public string ControlAppVersion { get; init; } = "";
    public string OpenServerListUrl { get; init; } = "";

    /// <summary>The voice service. Without an address there is no voice chat.</summary>
    public string VoiceUrl { get; init; } = "";
    public string VoiceGameId { get; init; } = "";

    /// <summary>The key for the voice service. It is never logged.</summary>
    [NoScript] public string VoiceGameKey { get; init; } = "";

    /// <summary>The newest client version.</summary>
    public string AppVersion { get; init; } = "";

    /// <summary>The download address of the newest client version.</summary>
    public string AppDownloadUrl { get; init; } = "";

    /// <summary>"2" = UDP; anything else = TCP.</summary>
    public string TransferMode { get; init; } = "";

    /// <summary>The conversation id for UDP.</summary>
    public string KcpConversationId { get; init; } = "";

    public string DaemonAddress { get; init; } = "";

    /// <summary>For developers: the gateway on which the GM panel is restricted.</summary>
    public string GmRestrictedAddress { get; init; } = "";

    /// <summary>For developers: the host to which `Debuger` sends.</summary>
    public string LogHost { get; init; } = "";

    /// <summary>Tries the mirrors in turn until one has a valid file; asks the player when none has. False: the game ends.</summary>
    public static async Task<bool> Load()
    {
        while (true)
        {
            foreach (string mirror in Define.serverConfigUrlList)
            {
                string address = string.Format(CultureInfo.InvariantCulture, mirror, Product, Define.ModeType, Platform);
                Log.Info($"sendUrlRequest:{address}");
                var call = await Http.Get(address, TimeoutSeconds);
                if (call.Ok && Read(call.Text) is { } config)
                    return await Accept(OwnFile() ?? config);
                Log.Warn("No configuration there: " + (call.Ok ? "it cannot be read, or has no LoginServerID"
                    : call.Status > 0 ? $"status {call.Status}" : $"{call.Error}"));
            }
            if (!await WinMain.AskToRetryResources())
                return false;
        }
    }

    /// <summary>Null when the text is invalid, or names no login server.</summary>
    internal static ServerConfig? Read(string text) =>
        ServiceJson.Read<ServerConfig>(text.TrimStart('\uFEFF')) is { LoginServer: not null } config ? config : null;

    int? LoginServer => int.TryParse(LoginServerID, NumberStyles.None, CultureInfo.InvariantCulture, out int id) ? id : null;

    /// <summary>A file in the data folder replaces the fetched one.</summary>
    static ServerConfig? OwnFile()
    {
        if (!Files.Exists(Define.ServerConfigPath) || Files.Read(Define.ServerConfigPath) is not { } bytes)
            return null;
        var config = Read(System.Text.Encoding.UTF8.GetString(bytes));
        if (config is null)
            Log.Error($"{Define.ServerConfigPath} cannot be read; it is ignored");
        return config;
    }

    static async Task<bool> Accept(ServerConfig config)
    {
        Current = config;
        config.Apply();
        if (Define.LoginGateCenterUrl.Length == 0)
            Log.Warn("The configuration names no usable LoginGateCenterUrl: no server can be found");
        Log.Info($"Newest game: {config.AppVersion}, this one: {Define.AppVersion}");
        if (config.AppVersion == Define.AppVersion || config.AppDownloadUrl.Length == 0)
            return true;
        if (await IStage.Current.Ask("当前游戏版本过低，请下载最新版本", "退出", "立即前往"))
            Device.OpenUrl(config.DownloadPage());
        return false;
    }

    void Apply()
    {
        Define.VersionControlUrl = VersionControlUrl;
        if (IDRealNameConfirmUrl.Length > 0)
            Define.IDRealNameConfirmUrl = IDRealNameConfirmUrl;
        Define.AssetBundleUrl = AssetBundleUrl;
        Define.VersionFileUrl = VersionFileUrl.Length > 0 ? VersionFileUrl : AssetBundleUrl;
        Define.MapDataUrl = MapDataUrl;
        Define.NoticeUrl = NoticeUrl;
        Define.OpenServerListUrl = OpenServerListUrl;
        Define.LoginGateCenterUrl = LoginGateCenterUrl;
        Define.GameGateCenterUrl = GameGateCenterUrl;
        Define.ChangePasswordPage = ChangePasswordPage;
        Define.AgreementPage = AgreementPage;
        Define.RecoverPasswordPage = RecoverPasswordPage;
        Game.MLoginServerID = LoginServer ?? 0;
        Define.ControlAppVersion = ControlAppVersion;
        Define.NeedHotFix = ControlAppVersion.Length > 0 && ControlAppVersion != Define.AppVersion;
        Define.iosAuditPackage = false;
        Define.TransferMode = TransferMode == "2" ? Define.TRANSFER_MODE_UDP : Define.TRANSFER_MODE_TCP;
        if (uint.TryParse(KcpConversationId, NumberStyles.None, CultureInfo.InvariantCulture, out uint conversation))
            Define.KcpConversationId = conversation;
        Define.DaemonAddress = DaemonAddress;
        Define.GmRestrictedAddress = GmRestrictedAddress;
        Debuger.instance.Host = LogHost;
        if (Define.ModeType != "Release")
            Debuger.instance.Follow();
    }

    /// <summary>The download page's address, with product, channel, version and install attribution.</summary>
    internal string DownloadPage()
    {
        string[] fields = [Product, Define.curChannelType.ToString(), Platform, Define.AppVersion, LocallySaveFile.InstallTrace];
        return $"{AppDownloadUrl}?{string.Join('&', fields.Select(Uri.EscapeDataString))}";
    }
}
