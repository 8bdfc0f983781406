namespace Willowgate;

public static partial class Utils
{
    /// <summary>Milliseconds since 1970 on the local calendar.</summary>
    public static long LocalUnixTime() => (long)Math.Round((DateTime.Now - DateTime.UnixEpoch).TotalMilliseconds);

    public static long ToUnixTimestamp(DateTime t) => new DateTimeOffset(t.ToUniversalTime()).ToUnixTimeSeconds();
}
