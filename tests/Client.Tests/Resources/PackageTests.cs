namespace Willowgate.Tests.Resources;

public sealed class PackageTests : ClientTest
{
    /// <summary>Also without a digest check the player gets what was installed last.</summary>
    [Fact]
    public void A_newer_installation_overrides_the_downloads_of_the_old_one()
    {
        string package = Path.Combine(TempFolder, "content"), list = Path.Combine(package, "AssetBundles", "ABMD5.bytes");
        Write(Path.Combine(package, "AssetBundles", "window"), "new");
        Write(Path.Combine(package, "texts", "BuildInAssets.txt"), "AssetBundles/window\n");
        Write(list, "1");
        App.Reset();
        App.Start(new() { Headless = true, DataFolder = Path.Combine(TempFolder, "data"), ContentFolder = package, Assemblies = [typeof(Game).Assembly] });
        string window = Path.Combine(HotPatchManager.UnpackPath, "window"), wing = Path.Combine(HotPatchManager.UnpackPath, "wing");
        Write(window, "old");
        Write(wing, "fetched");
        AppInfo.ResourceVersion = "30";

        HotPatchManager.instance.Begin();
        Assert.False(File.Exists(window));
        Assert.True(File.Exists(wing));
        Assert.Equal("21", AppInfo.ResourceVersion);

        Write(window, "newest");
        HotPatchManager.instance.Begin();
        Assert.True(File.Exists(window));
        Write(list, "2");
        HotPatchManager.instance.Begin();
        Assert.False(File.Exists(window));
    }

    static void Write(string file, string text)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        File.WriteAllText(file, text);
    }
}
