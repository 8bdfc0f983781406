using System.Security.Cryptography;
using System.Text;

namespace Willowgate;

public partial class GatewayClient
{
    const int CodeStepSeconds = 30;

    public void GatewayReconnection() => Reconnect();
    public void BackToLogin() => Reconnect();

    /// <summary>Whole seconds since 2015 began.</summary>
    public static long SecondTimestamp() => (long)(DateTime.UtcNow - new DateTime(2015, 1, 1, 0, 0, 0, DateTimeKind.Utc)).TotalSeconds;
    public static string Auth2FA() => Auth2FA(SecondTimestamp());

    /// <summary>Sends a body that is serialised already.</summary>
    public void Send(byte[] body, int id)
    {
        if (_connection is { IsIdentified: true } connection)
            connection.Send(id, body);
        else
            Log.Info($"not connected, not sent: {(GameCode)id}");
    }

    /// <summary>Drops the connection as if its heartbeats had gone unanswered.</summary>
    public void BreakLineNewWork()
    {
        NetworkCheck.instance.ImmediateReconnection();
        Reconnect();
    }

#pragma warning disable CA5350 // The peer computes the same hash.
    internal static string Auth2FA(long seconds) => string.Concat(SHA1.HashData(Encoding.ASCII.GetBytes($"{seconds / CodeStepSeconds}")));
#pragma warning restore CA5350
}
