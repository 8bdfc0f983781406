namespace Willowgate.Tests.Resources;

public sealed class BundleListsTests
{
    [Fact]
    public void Both_lists_are_read_as_they_were_written()
    {
        ABMD5Base[] bundles = [new("uimap", "0f", 12.5f, 0), new("heron", "a1", 0, 1), new("蓝", "", 3, 2)];
        ABBase[] assets = [new("a/heron.prefab", 4_000_000_000, "heron", "heron.prefab", ["ref_wings", "ref_b"]),
            new("b", 0, "b", "b", []), new("c", 1, "c", "c", ["b"])];
        Assert.Equal(bundles, BundleLists.ReadDigests(BundleLists.Write(bundles)));
        Assert.Equal(assets.Select(Words), BundleLists.ReadAssets(BundleLists.Write(assets))!.Select(Words));
    }

    [Fact]
    public void Invalid_bytes_are_not_read_as_a_list()
    {
        byte[] list = BundleLists.Write([new ABMD5Base("uimap", "0f", 12.5f, 0)]);
        Assert.Null(BundleLists.ReadAssets(list));
        Assert.Null(BundleLists.ReadDigests("<html>"u8.ToArray()));
        Assert.Null(BundleLists.ReadDigests([]));
        for (int length = 1; length < list.Length; length++)
            Assert.Null(BundleLists.ReadDigests(list[..length]));
    }

    static string Words(ABBase asset) => $"{asset.Path} {asset.Crc} {asset.ABName} {asset.AssetName} {string.Join(',', asset.ABDependce)}";
}
