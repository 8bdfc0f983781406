namespace Willowgate;

/// <summary>The address of ground tiles that the server has named. The tiles themselves come from `Define.MapDataUrl`.</summary>
public sealed class MapActionData : SingleInstance<MapActionData>
{
    public string m_resources { get; private set; } = "";

    public void S2C_GetCallBackMapData(gs2c_map_cfg message) => m_resources = message.resources;
}
