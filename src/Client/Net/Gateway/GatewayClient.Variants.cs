using System.Security.Cryptography;
using System.Text;

namespace Willowgate;

/// What other gateways than the game's may ask for: serialised bodies, time-step codes, and the identity of a single gateway.
public sealed partial class GatewayClient
{
    const int CodeStepSeconds = 30;

    /// Off: the identity is only `IdentifyLabel`, and the reply tells whether a new login is needed.
    public bool IsMultiGateway { get; set; } = true;

    /// The token by which a single gateway recognises the client; each of its replies renews it.
    public string IdentifyLabel { get; set; } = "";

    /// Whole seconds since 2015 began.
    public static long SecondTimestamp() => (long)(DateTime.UtcNow - new DateTime(2015, 1, 1, 0, 0, 0, DateTimeKind.Utc)).TotalSeconds;
    public static string Auth2FA() => Auth2FA(SecondTimestamp());

    /// Sends a body that is serialised already.
    public void Send(byte[] body, int id)
    {
        if (_connection is { IsIdentified: true } connection)
            connection.Send(id, body);
        else
            Log.Info($"not connected, not sent: {(GameCode)id}");
    }

    /// Drops the connection as if its heartbeats had gone unanswered.
    public void BreakLineNewWork()
    {
        NetworkCheck.instance.ImmediateReconnection();
        Reconnect();
    }

#pragma warning disable CA5350 // The peer computes the same hash.
    internal static string Auth2FA(long seconds) => string.Concat(SHA1.HashData(Encoding.ASCII.GetBytes($"{seconds / CodeStepSeconds}")));
#pragma warning restore CA5350

    byte[] SingleGatewayIdentity()
    {
        var record = new MMO_MemoryStream();
        record.WriteUTF8String(IdentifyLabel);
        return record.ToArray();
    }

    void AcceptSingleGateway(MMO_MemoryStream reply, bool isReturning)
    {
        IdentifyLabel = reply.ReadUTF8String();
        bool needsLogin = reply.ReadShort() == 1;
        if (isReturning)
            ILoginFlow.Current?.SingleGatewayAnswered(needsLogin);
    }
}
