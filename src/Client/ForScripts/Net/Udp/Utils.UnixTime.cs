namespace Willowgate;

public static partial class Utils
{
    /// Milliseconds since 1970 on the local calendar.
    public static long LocalUnixTime() => (long)Math.Round((DateTime.Now - DateTime.UnixEpoch).TotalMilliseconds);

    public static long ToUnixTimestamp(DateTime t) => new DateTimeOffset(t.ToUniversalTime()).ToUnixTimeSeconds();
}
