namespace Willowgate;

/// <summary>Where items come from.</summary>
public sealed partial class GetPathManger : SingleInstance<GetPathManger>
{
    readonly ILookup<int, GetpathDef> _sources = GetpathDefManager.data.Values.ToLookup(row => row.m_itemId);

    public List<GetpathDef> GetStrongInfoList(int itemId) => [.. _sources[itemId]];
}
