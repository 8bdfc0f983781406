using System.Diagnostics;
using System.Globalization;
using System.Net.NetworkInformation;
using System.Runtime.InteropServices;
using System.Runtime.Versioning;
using Microsoft.Win32;

namespace Engine;

public enum Network { None, Local }

/// <summary>The machine that the game runs on.</summary>
public static class Device
{
    static readonly (string Word, int Number)[] s_vendors =
        [("intel", 0x8086), ("nvidia", 0x10DE), ("amd", 0x1002), ("radeon", 0x1002), ("apple", 0x106B)];
    static Timer? s_watch;
    static volatile Network s_network = Network.Local;

    /// <summary>Random, made at the first start.</summary>
    public static string Id
    {
        get
        {
            if (Secrets.Get("device") is { } known)
                return known;
            string made = Guid.NewGuid().ToString("N");
            Secrets.Set("device", made);
            return made;
        }
    }

    public static string Name => Environment.MachineName;
    public static string Kind => "Desktop";
    public static string Model { get; } =
        SystemValue("/sys/class/dmi/id/product_name", "", @"HARDWARE\DESCRIPTION\System\BIOS", "SystemProductName") ?? "PC";

    /// <summary>`Windows`, `Linux` or `Mac`.</summary>
    public static string System { get; } = OperatingSystem.IsWindows() ? "Windows" : OperatingSystem.IsMacOS() ? "Mac" : "Linux";
    public static string SystemText => RuntimeInformation.OSDescription;

    /// <summary>Begins with the architecture.</summary>
    public static string Processor { get; } = Architecture()
        + (SystemValue("/proc/cpuinfo", "model name", @"HARDWARE\DESCRIPTION\System\CentralProcessor\0", "ProcessorNameString")
            ?? "processor");
    public static int Processors => Environment.ProcessorCount;
    public static int MemoryMb { get; } = (int)(GC.GetGCMemoryInfo().TotalAvailableMemoryBytes >> 20);

    /// <summary>The graphics driver's description; "" without a window.</summary>
    public static string Graphics { get; private set; } = "";

    /// <summary>PCI vendor id of the GPU; 0 = unknown.</summary>
    public static int GraphicsVendorId { get; private set; }

    /// <summary>0 = unknown.</summary>
    public static int GraphicsMb { get; private set; }

    /// <summary>0 to 1; -1 = there is none.</summary>
    public static float Battery
    {
        get
        {
            if (OperatingSystem.IsWindows())
                return GetSystemPowerStatus(out var power) && power.Percent <= 100 ? power.Percent / 100f : -1;
            const string Supplies = "/sys/class/power_supply";
            if (Directory.Exists(Supplies))
                foreach (string supply in Directory.GetDirectories(Supplies, "BAT*"))
                    if (FirstLine(Path.Combine(supply, "capacity"), "") is { } text
                        && int.TryParse(text, CultureInfo.InvariantCulture, out int percent))
                        return percent / 100f;
            return -1;
        }
    }

    /// <summary>Asks the system whether there is a network. Tests replace it.</summary>
    public static Func<bool> HasNetwork
    {
        get;
        set
        {
            field = value;
            Look();
        }
    } = NetworkInterface.GetIsNetworkAvailable;

    /// <summary>Whether any network is available; checked every five seconds.</summary>
    public static Network Network
    {
        get
        {
            if (s_watch is null)
            {
                Look();
                s_watch = new Timer(_ => Look(), null, 5000, 5000);
            }
            return s_network;
        }
    }

    public static string Clipboard
    {
        get => Platform.Window.Clipboard;
        set => Platform.Window.Clipboard = value;
    }

    /// <summary>Opens an address and returns whether it succeeded. Tests and the driver replace it with a recorder.</summary>
    public static Func<string, bool> Browser { get; set; } = StartSystemBrowser;

    /// <summary>Shows a page in the system's browser; nothing but http and https.</summary>
    public static bool OpenUrl(string url)
    {
        if (!Uri.TryCreate(url, UriKind.Absolute, out var address)
            || (address.Scheme != Uri.UriSchemeHttp && address.Scheme != Uri.UriSchemeHttps))
        {
            Log.Warn("Refused to open an address that is no web page");
            return false;
        }
        return Browser(address.AbsoluteUri);
    }

    public static bool StartSystemBrowser(string address)
    {
        try
        {
            using var process = Process.Start(new ProcessStartInfo(address) { UseShellExecute = true });
            return true;
        }
        catch (Exception e) when (e is global::System.ComponentModel.Win32Exception or InvalidOperationException)
        {
            Log.Warn("No browser could be started");
            return false;
        }
    }

    internal static void SetGraphics(string vendor, string name, int megabytes)
    {
        (Graphics, GraphicsMb, GraphicsVendorId) = (name, megabytes, 0);
        string text = $"{vendor} {name}";
        foreach (var (word, number) in s_vendors)
            if (text.Contains(word, StringComparison.OrdinalIgnoreCase))
                GraphicsVendorId = number;
    }

    /// <summary>A system that cannot say changes nothing. If it never could, connecting will show whether there is a network.</summary>
    static void Look()
    {
        try
        {
            s_network = HasNetwork() ? Network.Local : Network.None;
        }
        catch (Exception e) when (e is NetworkInformationException or IOException)
        {
            Log.Warn($"The network cannot be asked for: {e.Message}");
        }
    }

    static string Architecture() => RuntimeInformation.ProcessArchitecture switch
    {
        global::System.Runtime.InteropServices.Architecture.X64 => "x86_64 ",
        global::System.Runtime.InteropServices.Architecture.Arm64 => "arm64 ",
        var other => $"{other} ",
    };

    /// <summary>Reads a system value from a Linux file or the Windows registry.</summary>
    static string? SystemValue(string file, string begin, string key, string value) =>
        OperatingSystem.IsWindows() ? Registered(key, value) : FirstLine(file, begin);

    [SupportedOSPlatform("windows")]
    static string? Registered(string key, string value)
    {
        using var place = Registry.LocalMachine.OpenSubKey(key);
        return (place?.GetValue(value) as string)?.Trim();
    }

    /// <summary>What follows the colon in the first line that has this prefix, or the whole first line.</summary>
    static string? FirstLine(string file, string begin)
    {
        try
        {
            foreach (string line in File.ReadLines(file))
                if (line.StartsWith(begin, StringComparison.Ordinal))
                    return line[(begin.Length > 0 ? line.IndexOf(':') + 1 : 0)..].Trim() is { Length: > 0 } text ? text : null;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            // Not every system has this file.
        }
        return null;
    }

    [StructLayout(LayoutKind.Sequential)]
    struct Power
    {
        public byte Line, State, Percent, Saver;
        public int Seconds, FullSeconds;
    }

    [DllImport("kernel32")]
    [return: MarshalAs(UnmanagedType.Bool)]
    static extern bool GetSystemPowerStatus(out Power power);
}
