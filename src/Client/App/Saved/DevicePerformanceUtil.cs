namespace Willowgate;

public enum DevicePerformanceLevel { Low, Mid, High }

/// <summary>Estimates the machine's graphics performance from its hardware.</summary>
public static class DevicePerformanceUtil
{
    const int Intel = 0x8086;

    public static DevicePerformanceLevel GetDevicePerformanceLevel() =>
        Judge(Device.GraphicsVendorId, Device.Processors, Device.GraphicsMb, Device.MemoryMb);

    /// <summary>Graphics memory 0 means unknown and is ignored.</summary>
    internal static DevicePerformanceLevel Judge(int vendor, int processors, int graphicsMb, int memoryMb)
    {
        if (vendor == Intel || processors < 5 || graphicsMb is > 0 and < 2000 || memoryMb < 4000)
            return DevicePerformanceLevel.Low;
        return graphicsMb >= 6000 && memoryMb >= 8000 ? DevicePerformanceLevel.High : DevicePerformanceLevel.Mid;
    }
}
