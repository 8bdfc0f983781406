namespace Willowgate;

/// <summary>Service addresses. All are empty until the server configuration names them. Scripts may read them,
/// but send the login nowhere else.</summary>
public static partial class Define
{
    /// <summary>Mirror addresses of that configuration: {0} the game, {1} the run mode, {2} the platform.</summary>
    public static IReadOnlyList<string> serverConfigUrlList { get; [NoScript] set => field = [.. value.Where(IsSafe)]; } = [];

    public static string VersionControlUrl { get; [NoScript] set => Take(ref field, value); } = "";
    public static string NoticeUrl { get; [NoScript] set => Take(ref field, value); } = "";
    public static string LoginGateCenterUrl { get; [NoScript] set => Take(ref field, value); } = "";
    public static string GameGateCenterUrl { get; [NoScript] set => Take(ref field, value); } = "";
    public static string AssetBundleUrl { get; [NoScript] set => Take(ref field, value); } = "";
    public static string VersionFileUrl { get; [NoScript] set => Take(ref field, value); } = "";
    public static string MapDataUrl { get; set => Take(ref field, value); } = "";
    public static string ChangePasswordPage { get; [NoScript] set => Take(ref field, value); } = "";
    public static string AgreementPage { get; [NoScript] set => Take(ref field, value); } = "";
    public static string RecoverPasswordPage { get; [NoScript] set => Take(ref field, value); } = "";
    public static string IDRealNameConfirmUrl { get; [NoScript] set => Take(ref field, value); } = "";
    public static string OpenServerListUrl { get; [NoScript] set => Take(ref field, value); } = "";

    /// <summary>Privacy policy pages of the partners: analytics, engine, voice, attribution, shop, device, advertising. Empty
    /// where there is no such partner.</summary>
    public static IReadOnlyList<string> PartnerPolicies
    {
        get;
        [NoScript]
        set => field = [.. value.Select(static page => page.Length > 0 && IsSafe(page) ? page : "")];
    } = [];

    /// <summary>The version that decides about the hot update.</summary>
    public static string ControlAppVersion { get; set; } = "";

    static void Take(ref string endpoint, string value)
    {
        if (value.Length == 0 || IsSafe(value))
            endpoint = value;
    }

    /// <summary>Whether credentials sent to this address are encrypted or stay on this machine.</summary>
    static bool IsSafe(string address)
    {
        bool safe = Uri.TryCreate(address, UriKind.Absolute, out var uri)
            && (uri.Scheme == Uri.UriSchemeHttps || uri.Scheme == Uri.UriSchemeHttp && uri.IsLoopback);
        if (!safe)
            Log.Error($"Refused a service that is not reached by HTTPS: {uri?.Host ?? address}");
        return safe;
    }
}
