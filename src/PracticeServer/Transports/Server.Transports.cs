using System.Net;

namespace Willowgate.PracticeServer;

/// <summary>Transports that are opened on demand. A client learns of them from the configuration at its start.</summary>
public sealed partial class Server
{
    readonly List<UdpListener> _udpListeners = [];

    internal void OpenUdpGateways()
    {
        if (_udpListeners.Count > 0)
            return;
        LoginGateway = ListenUdp(isGame: false);
        GameGateway = ListenUdp(isGame: true);
        Config["TransferMode"] = "2";
        Config["KcpConversationId"] = $"{UdpListener.ConversationId}";
    }

    internal void OpenDaemon()
    {
        if (!Config.ContainsKey("DaemonAddress"))
            Config["DaemonAddress"] = $"{Listen(3, new KeyValuePeer().Serve)}";
    }

    IPEndPoint ListenUdp(bool isGame)
    {
        var listener = new UdpListener(() => (uint)(long)(_loop.Time * 1000));
        _udpListeners.Add(listener);
        return listener.Start(link => OpenSession(link, isGame));
    }
}
