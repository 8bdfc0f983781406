namespace Willowgate;

/// <summary>Reports the device to the login server, once.</summary>
static class DeviceReport
{
    const string SentKey = "SendDeviceInfo";

    public static void Send()
    {
        if (Prefs.Int(SentKey) > 0)
            return;
        GatewayClient.Inst.Send(new c2ls_device_information
        {
            unique_id = Device.Id,
            os = "2",
            time_fingerprint = Helpers.GetMD5(":"),
            idfa = "",
            ua = "",
            model = Device.Model,
            promotion_id = LocallySaveFile.InstallTrace,
            channel = Define.curChannelType switch
            {
                SdkChannelType.Tarvex or SdkChannelType.NewTarvex => "1",
                SdkChannelType.Bimro => "2",
                _ => "",
            },
        });
    }

    [MessageHandler]
    static void Processerls2c_device_information_ret(ls2c_device_information_ret message) => Prefs.Set(SentKey, 1);
}
