using System.Globalization;
using System.Text.Json;

namespace Willowgate;

/// <summary>The form fields of the gateway lookup request.</summary>
public static class GatewayNodeInfo
{
    /// <summary>The only platform name that servers accept.</summary>
    public const string Platform = "android";
    const int PlatformId = 11;

    /// <summary>Simultaneous render targets; every supported GPU has this many.</summary>
    public const int RenderTargets = 8;

    public static Dictionary<string, string> GetLoginNodeParam(int loginServerId) => SetCommonParam(new()
    {
        ["serverType"] = "0",
        ["serverID"] = Text(loginServerId),
    });

    /// <summary>The key is the one that the login server handed out for this game server.</summary>
    public static Dictionary<string, string> GetGameNodeParam(int serverId, string verifyKey) => SetCommonParam(new()
    {
        ["serverType"] = "1",
        ["serverID"] = Text(serverId),
        ["verifyKey"] = verifyKey,
    });

    static Dictionary<string, string> SetCommonParam(Dictionary<string, string> form)
    {
        form["platformValue"] = Platform;
        form["platformId"] = Text(PlatformId);
        form["compileType"] = Define.ModeType;
        form["sdkChannel"] = Text((int)Define.curChannelType);
        form["deviceUniqueIdentifier"] = Device.Id;
        form["deviceModel"] = Device.Model;
        form["deviceName"] = Device.Name;
        form["deviceType"] = Device.Kind;
        form["systemMemorySize"] = Text(Device.MemoryMb);
        form["operatingSystem"] = Device.SystemText;
        form["processorCount"] = Text(Device.Processors);
        form["processorType"] = Device.Processor;
        form["graphicsMemorySize"] = Text(Device.GraphicsMb);
        form["graphicsMultiThreaded"] = "False";
        form["supportedRenderTargetCount"] = Text(RenderTargets);
        form["appversion"] = Define.AppVersion;
        return form;
    }

    static string Text(int number) => number.ToString(CultureInfo.InvariantCulture);
}

/// <summary>The reply of the gateway lookup.</summary>
public sealed record GateCenterResponses(GateCenterResponse gateCenterResponse, GateCenterResult gateCenterResult)
{
    /// <summary>A gateway was found; otherwise the message is an error text for the player.</summary>
    public bool IsFound => gateCenterResponse.Code == "0";

    /// <summary>0 when it is not a number.</summary>
    public int Port => int.TryParse(gateCenterResult.Port, NumberStyles.None, CultureInfo.InvariantCulture, out int port) ? port : 0;

    /// <summary>Null when the text cannot be parsed. Some services write numbers as strings, others do not.</summary>
    public static GateCenterResponses? Read(string text)
    {
        try
        {
            using var whole = JsonDocument.Parse(text);
            var (response, result) =
                (whole.RootElement.GetProperty("GateCenterResponse"), whole.RootElement.GetProperty("GateCenterResult"));
            return new(new($"{response.GetProperty("Code")}", $"{response.GetProperty("Message")}"),
                new($"{result.GetProperty("Address")}", $"{result.GetProperty("Port")}"));
        }
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException)
        {
            return null;
        }
    }
}

public sealed record GateCenterResponse(string Code, string Message);

public sealed record GateCenterResult(string Address, string Port);
