namespace Willowgate;

/// <summary>Where an account comes from, as the login server counts it.</summary>
public enum ChannelIdType { Default = 1, Android, iOS }

/// <summary>The distribution channel: `Tarvex` stands for the client's own login.</summary>
public enum SdkChannelType { InstallTrace, Tarvex, Bimro, Quick, NewTarvex }

/// <summary>Constants and settings that the whole client reads.</summary>
public static partial class Define
{
    public const string AssetRootPath = "Assets/ABResources/";
    public const string AtlasPath = AssetRootPath + "GUI_Atlas/{0}.prefab";
    public const string TexturePath = AssetRootPath + "LoadTexture/{0}.png";
    public const string ShaderPath = "Assets/Res/Shader/{0}.shader";

    public const string AppVersion = "0.7.0";
    public const int BuildNumber = 21;

    public static string ModeFilePath => Path.Combine(Files.Data, "mode.txt");
    public static string ServerConfigPath => Path.Combine(Files.Data, "ServerConfig.json");

    static readonly string[] s_modes = ["Dev", "Debug", "Release"];

    /// <summary>The run mode's index in "Dev", "Debug", "Release".</summary>
    public static int ModeId
    {
        get;
        set => field = (uint)value < s_modes.Length ? value : throw new InvalidOperationException($"There is no run mode {value}");
    } = 2;

    /// <summary>The run mode. Surrounding white space is ignored; an unknown one changes nothing.</summary>
    public static string ModeType
    {
        get => s_modes[ModeId];
        set
        {
            int id = Array.IndexOf(s_modes, value.Trim());
            if (id >= 0)
                ModeId = id;
            else
                Log.Error($"Unknown run mode \"{value.Trim()}\"; it stays {ModeType}");
        }
    }

    public static ChannelIdType ChannelId { get; set; } = ChannelIdType.Default;
    public static SdkChannelType curChannelType { get; set; } = SdkChannelType.Tarvex;

    /// <summary>Whether the hot update runs.</summary>
    public static bool NeedHotFix { get; set; }

    /// <summary>Whether this is a build for reviewers, which some windows treat specially.</summary>
    public static bool iosAuditPackage { get; set; }

    /// <summary>Whether the login and server screens show the emblem.</summary>
    public static bool ShowName { get; set; } = true;

    // For the analytics services of distributors. Empty: there is none.
    public static string TarvexAppID { get; set; } = "";
    public static string BimroAppID { get; set; } = "";
    public static string NewTarvexAppID { get; set; } = "";

    /// <summary>On the gateway with this address the GM panel offers only its fourth button. Empty matches none.</summary>
    public static string GmRestrictedAddress { get; set; } = "";

    public static void SwitchDevModel() => ModeType = "Dev";
    public static void SwitchDebugModel() => ModeType = "Debug";
    public static void SwitchReleaseModel() => ModeType = "Release";
}
