namespace Willowgate;

/// <summary>Events of the connection, between scripts.</summary>
public enum NetWorkEventEnum
{
    GlobalServerConnection_Succeed, GlobalServerConnection_Failed, MapServerConnection_Succeed, MapServerConnection_Failed,
    NoNetConnection, WIFIConnection, DataConnection, Connection_Check_Succeed, DisConnection, ChangeMap_MessageGet,
}

[Scripted]
public sealed class NetWorkEventMananger : EventControler<NetWorkEventEnum>;

[Scripted]
public sealed class NetWEM : SingleInstance<NetWorkEventMananger>;
