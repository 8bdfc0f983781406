namespace Willowgate;

/// <summary>The machine's identity in several forms.</summary>
public partial class Helpers
{
    const int IdentityLength = 64;

    [NoScript] public static string DeviceID => Device.Id;
    [NoScript] public static string GetMacStr() => DeviceID;
    [NoScript] public static ulong GetMac64() => GetHash64(DeviceID);

    /// <summary>The low byte of each character of the machine's id, at the length that the servers expect.</summary>
    [NoScript]
    public static byte[] GetMac64Bytes()
    {
        byte[] bytes = new byte[IdentityLength];
        Bytes(DeviceID).AsSpan(0, Math.Min(DeviceID.Length, IdentityLength)).CopyTo(bytes);
        return bytes;
    }
}
