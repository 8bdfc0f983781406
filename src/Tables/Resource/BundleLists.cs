using System.Formats.Nrbf;
using System.Runtime.Serialization;

namespace Willowgate.Tables;

/// <summary>The two lists that are published with the bundles, as graphs of objects in the binary form of .NET remoting.</summary>
public static class BundleLists
{
    static readonly GraphClass s_digest = new("ABMD5Base",
        [("Name", GraphType.Text), ("Md5", GraphType.Text), ("Size", GraphType.Single), ("DownLoadStep", GraphType.Whole)]);
    static readonly GraphClass s_asset = new("ABBase",
    [
        ("Path", GraphType.Text), ("Crc", GraphType.Unsigned), ("ABName", GraphType.Text), ("AssetName", GraphType.Text),
        ("ABDependce", GraphType.Texts),
    ]);

    public static byte[] Write(IReadOnlyCollection<ABMD5Base> bundles) =>
        GraphWriter.Write("ABMD5", "ABMD5List", s_digest,
            bundles.Select(bundle => new object[] { bundle.Name, bundle.Md5, bundle.Size, bundle.DownLoadStep }));

    public static byte[] Write(IReadOnlyCollection<ABBase> assets) =>
        GraphWriter.Write("AssetBundleConfig", "ABList", s_asset,
            assets.Select(asset => new object[] { asset.Path, asset.Crc, asset.ABName, asset.AssetName, asset.ABDependce }));

    /// <summary>Null when the bytes are not a valid list.</summary>
    public static List<ABMD5Base>? ReadDigests(byte[] bytes) => Read(bytes, "ABMD5", "ABMD5List", static row =>
        new ABMD5Base(Text(row, "Name"), Text(row, "Md5"), row.GetSingle(Member("Size")), row.GetInt32(Member("DownLoadStep"))));

    /// <summary>Null when the bytes are not a valid list.</summary>
    public static List<ABBase>? ReadAssets(byte[] bytes) => Read(bytes, "AssetBundleConfig", "ABList", static row =>
        new ABBase(Text(row, "Path"), row.GetUInt32(Member("Crc")), Text(row, "ABName"), Text(row, "AssetName"),
            row.GetClassRecord(Member("ABDependce")) is { } list ? [.. Items<string>(list).Select(static name => name ?? "")] : []));

    internal static string Member(string property) => $"<{property}>k__BackingField";

    static string Text(ClassRecord row, string property) => row.GetString(Member(property)) ?? "";

    static List<T>? Read<T>(byte[] bytes, string root, string property, Func<ClassRecord, T> row)
    {
        try
        {
            return NrbfDecoder.Decode(new MemoryStream(bytes)) is ClassRecord graph && graph.TypeName.FullName == root
                && graph.GetClassRecord(Member(property)) is { } list
                ? [.. Items<SerializationRecord>(list).OfType<ClassRecord>().Select(row)]
                : null;
        }
        // What a damaged or foreign file makes the reader throw.
        catch (Exception e) when (e is SerializationException or IOException or InvalidOperationException or InvalidCastException
            or KeyNotFoundException or NotSupportedException or ArgumentException or OverflowException)
        {
            return null;
        }
    }

    /// <summary>A serialised list's array is longer than its count.</summary>
    static IEnumerable<T?> Items<T>(ClassRecord list) =>
        ((SZArrayRecord<T>)list.GetArrayRecord("_items")!).GetArray().Take(list.GetInt32("_size"));
}
