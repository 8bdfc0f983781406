namespace Willowgate.Tables;

/// <summary>One published bundle: its digest, its size in kilobytes, and when it is fetched: 1 = when first needed
/// in the game, else at the start.</summary>
public sealed record ABMD5Base(string Name, string Md5, float Size, int DownLoadStep)
{
    public bool IsOnDemand => DownLoadStep == 1;
}

/// <summary>One asset that the game loads by name: the bundle that holds it, and the bundles that it depends on.</summary>
public sealed record ABBase(string Path, uint Crc, string ABName, string AssetName, IReadOnlyList<string> ABDependce);
