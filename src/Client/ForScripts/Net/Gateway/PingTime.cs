using System.Net.NetworkInformation;

namespace Willowgate;

/// <summary>Pings the gateway's machine every few seconds and shows the time on its object's label.</summary>
public sealed class PingTime : MonoSingleInstanceDontDestroy<PingTime>
{
    const int IntervalSeconds = 3, TimeoutMs = 2500;

    /// <summary>-1 after a failure.</summary>
    [Own] public long Milliseconds { get; private set; } = -1;

    protected override void OnStart() => Every(0, IntervalSeconds, Measure, real: true);

    static async Task<long> RoundTrip(string address)
    {
        try
        {
            using var ping = new Ping();
            return await ping.SendPingAsync(address, TimeoutMs) is { Status: IPStatus.Success } reply ? reply.RoundtripTime : -1;
        }
        // No address yet, or a system that does not allow pings.
        catch (Exception e) when (e is PingException or ArgumentException or PlatformNotSupportedException)
        {
            return -1;
        }
    }

    async void Measure()
    {
        Milliseconds = await RoundTrip(Game.IP);
        if (IsAlive)
            Owner.Get<Label>()?.Text = Milliseconds < 0 ? "[ff0000]ping : 9999" : $"[00ff00]ping :{Milliseconds}";
    }
}
