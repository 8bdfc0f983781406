namespace Willowgate;

/// Optional transports. ServerConfig.json sets them.
public static partial class Define
{
    public const int TRANSFER_MODE_TCP = 1, TRANSFER_MODE_UDP = 2;

    /// How the gateways are reached.
    public static int TransferMode { get; set; } = TRANSFER_MODE_TCP;

    /// In the UDP mode the gateway must use the same.
    public static uint KcpConversationId { get; set; } = 1;

    /// "IPv4" or "IPv4:port" of the network root's daemon; empty = none.
    public static string DaemonAddress { get; set; } = "";
}
