namespace Willowgate.Tests.Resources;

public sealed class HotUpdateTests : WithBundles
{
    const string Offer = "?有最新版本资源需要热更，是否热更？", Broken = "?网速过慢当前资源加载中断，是否继续？";

    public HotUpdateTests()
    {
        Template("Window", "1");
        Template("Other", "1");
        // A wing needs A and B, and B needs C.
        Template("wings/wing", "1", "wings/A", "wings/B");
        File.WriteAllText(Path.Combine(Source, "templates", "wing.xml"), """<template><include of="wings/wing" name="wing"/></template>""");
        Template("wings/B", "1", "wings/C");
        Template("wings/A", "1");
        Template("wings/C", "1");
        Publish();
    }

    [Fact]
    public void One_changed_template_is_one_changed_bundle()
    {
        Assert.Equal("Published version 21 is up to date.", Publish());
        Template("Window", "2");
        Assert.Equal("Published version 22: 1 of 8 bundles changed: window", Publish());
    }

    [Fact]
    public void The_server_keeps_the_last_ten_versions_and_the_login_pictures_of_installed_games()
    {
        PathCreater.CreatePathHaveFileName(Path.Combine(TempFolder, "package", "AssetBundles", "version.txt"));
        File.WriteAllText(Path.Combine(TempFolder, "package", "AssetBundles", "version.txt"), "22");
        File.WriteAllText(Path.Combine(Source, "pictures", "bg1.webp"), "a picture");
        for (int version = 22; version <= 33; version++)
        {
            Template("Window", $"{version}");
            Publish();
        }
        string[] kept = [.. Enumerable.Range(24, 10).Select(static version => $"{version}")];
        Assert.Equal(["21", "22", .. kept, "version_android"], Directory.GetDirectories(Published).Select(Path.GetFileName).Order());
        foreach (string installed in (string[])["21", "22"])
            Assert.Equal("bg1.png", Path.GetFileName(Assert.Single(Files.List(Path.Combine(Published, installed), whole: true))));
    }

    /// <summary>Under a number of its own: a game that still runs with what was taken back learns of it.</summary>
    [Fact]
    public void What_was_taken_back_is_published_with_the_next_version()
    {
        Template("Window", "2");
        Publish();
        File.WriteAllText(Path.Combine(Published, "version_android", "version.txt"), "21");
        Assert.Equal("Published version 23: 1 of 8 bundles changed: window", Publish());
        Assert.Equal(["21", "22", "23", "version_android"], Directory.GetDirectories(Published).Select(Path.GetFileName).Order());
    }

    [Theory]
    [InlineData("wings/OTHER", "", "wings/OTHER")]
    [InlineData("Bag", "Nowhere", "Bag.xml: there is no template 'Nowhere'")]
    [InlineData("luas", "", "luas")]
    public void A_content_error_is_reported_by_name(string template, string include, string named)
    {
        Template(template, "1", include.Length > 0 ? [include] : []);
        Assert.Contains(named, Assert.Throws<FormatException>(Publish).Message);
    }

    [Fact]
    public void A_script_that_does_not_compile_is_not_published()
    {
        File.WriteAllText(Path.Combine(TempFolder, "scripts", "Main.lua"), "print(1)\nprint(2");
        Assert.Contains("Main.lua:2", Assert.Throws<FormatException>(Publish).Message);
    }

    /// <summary>The dialog's "确定" retries and succeeds once the server works again.</summary>
    [Theory]
    [InlineData("lose version.txt")]
    [InlineData("spoil version.txt")]
    [InlineData("cut version.txt 1")]
    [InlineData("stall version.txt")]
    [InlineData("lose ABMD5.bytes")]
    [InlineData("spoil ABMD5.bytes")]
    [InlineData("cut ABMD5.bytes 100")]
    [InlineData("stall ABMD5.bytes")]
    [InlineData("lose assetbundleconfig")]
    [InlineData("spoil assetbundleconfig")]
    [InlineData("cut assetbundleconfig 100")]
    [InlineData("stall assetbundleconfig")]
    [InlineData("lose window")]
    [InlineData("spoil window")]
    [InlineData("cut window 100")]
    [InlineData("stall window")]
    public void A_failing_server_shows_a_retry_dialog_and_no_file_is_lost(string drill)
    {
        Template("Window", "2");
        Template("New", "1");
        Publish();
        Server.Command(drill);
        if (drill.StartsWith("stall", StringComparison.Ordinal))
            SetTimeouts(1);
        Stage.Asked = question =>
        {
            if (question != Broken[1..])
                return;
            Server.Command("clear");
            SetTimeouts(LongTimeoutSeconds);
        };
        Update();

        Assert.Equal(1, Stage.Done.Count(step => step == Broken));
        Assert.Equal(1, Stage.Done.Count(step => step == Offer));
        foreach (var bundle in BundleLists.ReadDigests(File.ReadAllBytes(Path.Combine(Published, "22", "Android", "ABMD5.bytes")))!
            .Where(static bundle => !bundle.IsOnDemand))
            Assert.Equal(bundle.Md5, Fetch.Digest(Path.Combine(HotPatchManager.UnpackPath, bundle.Name)));
        Assert.Equal("22", AppInfo.ResourceVersion);
        Assert.StartsWith("2", Assets.Load<Template>("Window")!.Clone().Name);

        Stage.Done.Clear();
        Update();
        Assert.Empty(Stage.Questions);
    }

    [Theory]
    [InlineData("ABMD5.bytes", "23")]
    [InlineData("window", "23")]
    [InlineData("window", "21")]
    public void A_retry_takes_the_version_that_is_offered_by_then(string lost, string offered)
    {
        Template("Window", "2");
        Publish();
        File.Delete(Path.Combine(Published, "22", "Android", lost));
        Stage.Asked = question =>
        {
            if (question != Broken[1..])
                return;
            Template("Window", "3");
            Publish();
            File.WriteAllText(Path.Combine(Published, "version_android", "version.txt"), offered);
        };
        Update();
        Assert.Equal(1, Stage.Done.Count(step => step == Broken));
        Assert.Equal(offered, AppInfo.ResourceVersion);
        Assert.StartsWith(offered == "21" ? "1" : "3", Assets.Load<Template>("Window")!.Clone().Name);
    }

    [Fact]
    public void A_server_on_this_machine_is_asked_again_without_any_network()
    {
        Device.HasNetwork = static () => false;
        Server.Command("lose version.txt");
        Stage.Asked = question => Server.Command("clear");
        Update();
        Assert.Contains(Broken, Stage.Questions);
    }

    [Fact]
    public void A_bundle_download_resumes_where_the_connection_broke()
    {
        Server.Command("cut window 100");
        Stage.Asked = question => _ = question == Broken[1..] && Server.Command("clear");
        Update();
        Assert.Contains("window@100", FileServer.Given);
    }

    [Fact]
    public void A_damaged_file_of_the_installation_is_fetched()
    {
        // The sample package holds none of the game's windows either.
        AllowErrors("There is no Template");
        string package = Path.Combine(TempFolder, "package"), bundles = Path.Combine(package, "AssetBundles");
        Directory.CreateDirectory(bundles);
        Directory.CreateDirectory(Path.Combine(package, "texts"));
        foreach (string file in Files.List(Path.Combine(Published, "21", "Android")))
        {
            string name = Path.GetFileName(file);
            File.Copy(file, Path.Combine(bundles, name));
            File.AppendAllText(Path.Combine(package, "texts", "BuildInAssets.txt"), $"AssetBundles/{name}\n");
        }
        File.WriteAllText(Path.Combine(bundles, "assetbundleconfig"), "damaged");
        App.Start(App.Options with { ContentFolder = package });
        Update();
        Assert.Empty(Stage.Questions);
        Assert.Equal(["assetbundleconfig"], FileServer.Given.Where(static name => !name.Contains('.')));

        // Without its list, too, the game asks the server.
        File.Delete(Path.Combine(bundles, "ABMD5.bytes"));
        Assert.True(HotPatchManager.IsInstalled);
    }

    [Fact]
    public void Only_a_version_newer_than_at_the_start_is_an_update()
    {
        Assert.False(Result(HotPatchManager.instance.CheckResUpdate()));
        Template("Window", "2");
        Publish();
        Assert.True(Result(HotPatchManager.instance.CheckResUpdate()));
    }

    [Fact]
    public void A_disk_failure_is_not_reported_as_a_network_failure()
    {
        File.WriteAllText(HotPatchManager.UnpackPath, "a file where the folder belongs");
        Stage.Asked = question =>
        {
            if (question != Offer[1..])
                File.Delete(HotPatchManager.UnpackPath);
        };
        Update();
        Assert.Contains("磁盘", Stage.Questions);
        Assert.DoesNotContain(Broken, Stage.Questions);
    }

    [Fact]
    public void A_bundle_that_is_neither_local_nor_listed_fails()
    {
        string list = Path.Combine(Published, "21", "Android", "ABMD5.bytes");
        File.WriteAllBytes(list, BundleLists.Write([.. BundleLists.ReadDigests(File.ReadAllBytes(list))!.Where(static bundle => bundle.Name != "wing")]));
        Update();
        string outcome = "";
        var patch = HotPatchManager.instance;
        patch.DownLoadAssetBundleThread(AssetBundleManager.instance.GetAssUintByName("wing"), "wing", () => outcome = "done", () => outcome = "failed");
        Until(() => outcome.Length > 0, pace: 0.02);
        Assert.Equal("failed", outcome);
    }

    [Fact]
    public void A_name_in_the_list_cannot_escape_the_download_folder()
    {
        AllowErrors("has no use for");
        string list = Path.Combine(Published, "21", "Android", "ABMD5.bytes");
        File.WriteAllBytes(list, BundleLists.Write([.. BundleLists.ReadDigests(File.ReadAllBytes(list))!, new ABMD5Base("../x", "00", 1, 0)]));
        Update();
        Assert.Equal(Offer, Stage.Questions);
        Assert.False(File.Exists(Path.Combine(Files.Data, "x")));
    }

    [Fact]
    public void An_on_demand_bundle_is_downloaded_at_first_use_after_its_dependencies()
    {
        Update();
        int before = FileServer.Given.Count;
        Server.Command("lose a");
        int told = 0, failed = 0;
        Ask();
        Until(() => failed == 2, pace: 0.02);
        Server.Command("clear");
        Ask();
        Assert.True(HotPatchManager.instance.IsNeedDownInGameAssets("wing"));
        Until(() => told == 2, pace: 0.02);
        Assert.False(HotPatchManager.instance.IsNeedDownInGameAssets("wing"));
        Assert.Equal(2, failed);
        Assert.Equal(["a", "c", "b", "wing"], FileServer.Given.Skip(before).Where(static name => !name.Contains('.')));

        void Ask()
        {
            for (int i = 0; i < 2; i++)
                ObjectManager.instance.InstantiateUIObject("wing", wing => _ = wing is null ? failed++ : told++, ResourceType.DownWingRes, 0);
        }
    }

    [Fact]
    public void A_model_that_arrives_late_does_not_replace_a_newer_one()
    {
        Update();
        var unit = new SceneObject("unit").Add<Trap>();
        unit.InitResource("wing", null, ResourceType.DownWingRes);
        unit.InitResource("Other", null, ResourceType.UIRes);
        Until(() => !HotPatchManager.instance.IsNeedDownInGameAssets("wing"), pace: 0.02);
        App.RunUntil(static () => false, 0.5);
        Assert.StartsWith("1", unit.resObj!.Name);
    }
}
