namespace Willowgate;

/// <summary>The gateway's reply to an identity.</summary>
public readonly record struct ServiceObjectInfo(byte serviceTypes, int serviceID);

/// <summary>The identity record that the client sends after each connect: the server that it wants, and its device details.</summary>
[Scripted]
public sealed class WhoAmIMessage(byte version, byte mServer, int mServerID, int mLoginServerID)
{
    public byte version { get; } = version;

    /// <summary>0 login server, 1 game server.</summary>
    public byte mServer { get; } = mServer;

    public int mServerID { get; } = mServerID;
    public int mLoginServerID { get; } = mLoginServerID;

    public int ServerId => mServer == 0 ? mLoginServerID : mServerID;

    [NoScript]
    public byte[] ToArray()
    {
        var to = new MMO_MemoryStream();
        to.WriteByte(version);
        to.WriteByte(mServer);
        to.WriteInt(ServerId);
        to.WriteUTF8String(GatewayNodeInfo.Platform);
        to.WriteUTF8String(Device.Id);
        to.WriteUTF8String(Device.Model);
        to.WriteUTF8String(Device.Name);
        to.WriteUTF8String(Device.Kind);
        to.WriteInt(Device.MemoryMb);
        to.WriteUTF8String(Device.SystemText);
        to.WriteInt(Device.Processors);
        to.WriteUTF8String(Device.Processor);
        to.WriteInt(Device.GraphicsMb);
        to.WriteBool(false);
        to.WriteInt(GatewayNodeInfo.RenderTargets);
        Log.Info($"-----------------进入身份认证赋值------------------- 版本: {version} 服务类型: {mServer} 服务id: {ServerId}");
        UIEventManager.instance.OnEvent(UIEventEnum.IdentityWritten, this, to);
        return to.ToArray();
    }
}
