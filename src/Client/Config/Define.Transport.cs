namespace Willowgate;

/// <summary>Optional transports. ServerConfig.json sets them.</summary>
public static partial class Define
{
    public const int TRANSFER_MODE_TCP = 1, TRANSFER_MODE_UDP = 2;

    /// <summary>How the gateways are reached.</summary>
    public static int TransferMode { get; set; } = TRANSFER_MODE_TCP;

    /// <summary>In the UDP mode the gateway must use the same.</summary>
    public static uint KcpConversationId { get; set; } = 1;

    /// <summary>"IPv4" or "IPv4:port" of the network root's daemon; empty = none.</summary>
    public static string DaemonAddress { get; set; } = "";
}
