namespace Willowgate.Tests.Resources;

public sealed class AssetCacheTests : WithBundles
{
    const string Map = "Assets/ABResources/Map.prefab", Bag = "Assets/ABResources/Bag.prefab";

    static ResourceManager Cache => ResourceManager.instance;
    static ObjectManager Copies => ObjectManager.instance;

    /// <summary>Two windows, and a frame that both use.</summary>
    public AssetCacheTests()
    {
        Template("Frame", "frame");
        Template("Map", "map", "Frame");
        Template("Bag", "bag", "Frame");
        Publish();
        Update();
    }

    static bool IsOpen(string path) => AssetBundleManager.instance.FindResourceItem(Crc32.GetCrc32(path))!.Bundle.Live() is not null;

    static bool IsHeld(string path) => Cache.AssetDic.ContainsKey(Crc32.GetCrc32(path));

    [Fact]
    public void A_bundle_stays_open_while_it_is_referenced()
    {
        var map = Cache.LoadResource<Template>(Map);
        Assert.Same(map, Cache.LoadResource<Template>(Map));
        Cache.LoadResource<Template>(Bag);
        Assert.True(Cache.ReleaseResource(map, true));
        Assert.True(IsOpen(Map));
        Assert.True(Cache.ReleaseResource(map, true));
        Assert.False(IsOpen(Map) || IsHeld(Map));
        Assert.False(Cache.ReleaseResource(map, true));

        // The frame was loaded with the bag, and can still be found in the open bundles.
        var frame = AssetBundleManager.instance.LoadAssetBundle("frame")!;
        AssetBundleManager.instance.UnLoadAssetBundle("frame");
        Assert.True(frame.IsAlive);
        Cache.ReleaseResource(Bag, true);
        Assert.False(frame.IsAlive);
    }

    [Fact]
    public void The_plain_loader_reads_from_a_given_bundle_at_once_or_queued()
    {
        var bundle = AssetBundleManager.instance.LoadAssetBundle("frame")!;
        var frame = Viviri.Loader.Load<Template>("Frame", bundle);
        Assert.NotNull(frame);
        Viviri.Loader.ClearCaches();
        List<Template?> queued = [];
        Viviri.Loader.Load_Async<Template>("Frame", queued.Add, bundle);
        Until(() => queued.Count > 0);
        Assert.Same(frame, queued[0]);
    }

    [Fact]
    public void What_nobody_uses_goes_when_the_map_changes_unless_it_was_to_stay()
    {
        Cache.PreloadRes(Map);
        Cache.LoadResource<Template>(Bag);
        Cache.ClearCache();
        Assert.True(IsHeld(Map) && IsHeld(Bag));
        Cache.ReleaseResource(Bag, false);
        Assert.True(IsHeld(Bag));
        Cache.ClearCache();
        Assert.True(IsHeld(Map) && !IsHeld(Bag));
    }

    [Fact]
    public void A_bundle_that_was_missing_gets_the_right_reference_count_once_it_exists()
    {
        AllowErrors("Load Bundle Error:map");
        string file = Path.Combine(HotPatchManager.UnpackPath, "map");
        File.Move(file, file + ".away");
        Assert.Null(Cache.LoadResource<Template>(Map));
        File.Move(file + ".away", file);
        Assert.NotNull(Cache.LoadResource<Template>(Map));
        Cache.ReleaseResource(Map, true);
        Assert.False(IsOpen(Map));
    }

    [Fact]
    public void A_pooled_instance_is_reused_unless_it_was_destroyed()
    {
        var first = Copies.InstantiateObject(Map, false, true)!;
        var second = Copies.InstantiateObject(Map, false, true)!;
        Copies.ReleaseObject(first, 1, false, false);
        Copies.ReleaseObject(second, 1, false, false);
        Assert.True(first is { IsAlive: true, Active: false });
        Assert.False(second.IsAlive);
        Assert.Same(first, Copies.InstantiateObject(Map, false, true));

        Copies.ReleaseObject(first, 1, false, false);
        first.DestroyNow();
        var third = Copies.InstantiateObject(Map, false, true)!;
        Assert.True(third.IsAlive);
        Copies.ReleaseObject(third, 0, true, false);
        Assert.False(IsHeld(Map));
    }

    [Fact]
    public void A_cached_template_is_instantiated_at_once_and_others_after_loading()
    {
        Cache.PreloadRes(Bag);
        var came = new List<SceneObject>();
        Copies.InstantiateUIObject("Map", copy => came.Add(copy!), ResourceType.UIRes, 0);
        Copies.InstantiateUIObject("Bag", copy => came.Add(copy!), ResourceType.UIRes, 0);
        Assert.Single(came);
        Until(() => came.Count == 2);
        Assert.Equal(["bag", "map"], came.Select(static copy => copy.Name.Replace("(Clone)", "")));
        Copies.ReleaseObject(came[1], 0, true, false);
        Assert.False(IsOpen(Map) || IsHeld(Map));
    }

    [Fact]
    public void An_instance_destroyed_without_a_release_frees_its_template()
    {
        Copies.InstantiateObject(Map, false, true)!.DestroyNow();
        Copies.ClearCache();
        Cache.ClearCache();
        Assert.False(IsHeld(Map));
    }
}
