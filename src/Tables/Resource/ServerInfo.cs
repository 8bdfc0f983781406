namespace Willowgate.Tables;

/// <summary>A list of patches beside the bundles: versions of the game with the patches of each. The client reads none.</summary>
public sealed record ServerInfo(VersionInfo[] GameVersion);
public sealed record VersionInfo(string Version, Pathces[] Pathces);
public sealed record Pathces(int Version, string Des, List<Patch> Files);
public sealed record Patch(string Name, string Url, string Platform, string Md5, float Size);
