using Willowgate.ContentBuilder.Publish;
using Willowgate.PracticeServer;
using Willowgate.Tests.StartUp;

namespace Willowgate.Tests.Resources;

/// An installed game of a few bundles, and a server that has newer ones.
public sealed class HotUpdateTests : WithServer
{
    const string Offer = "?有最新版本资源需要热更，是否热更？", Broken = "?网速过慢当前资源加载中断，是否继续？";

    readonly string _files = Directory.CreateTempSubdirectory("willowgate").FullName;
    readonly Screens _stage = new();
    readonly FileShelf _shelf;

    public HotUpdateTests()
    {
        foreach (string folder in (string[])["sounds", "pictures", "templates/wings"])
            Directory.CreateDirectory(Path.Combine(Source, folder));
        Directory.CreateDirectory(Path.Combine(_files, "scripts"));
        Template("Window", "1");
        Template("Other", "1");
        // A wing needs A and B, and B needs C.
        Template("wings/wing", "1", "wings/A", "wings/B");
        File.WriteAllText(Path.Combine(Source, "templates", "wing.xml"), """<template><include of="wings/wing" name="wing"/></template>""");
        Template("wings/B", "1", "wings/C");
        Template("wings/A", "1");
        Template("wings/C", "1");
        Publish();
        _shelf = Server.Shared<FileShelf>();
        _shelf.Serve(Server, "/bundles", Path.Combine(_files, "published"));
        (Define.AssetBundleUrl, Define.VersionFileUrl, Define.NeedHotFix) = (Server.Address + "/bundles/", Server.Address + "/bundles/", true);
        IStage.Current = _stage;
    }

    string Source => Path.Combine(_files, "content");
    string Published => Path.Combine(_files, "published", "22", "Android");

    public override void Dispose()
    {
        (Define.AssetBundleUrl, Define.VersionFileUrl, Define.NeedHotFix) = ("", "", false);
        IStage.Current = new LoggedStage();
        HotPatchManager.instance.Destroy();
        AssetBundleManager.instance.Destroy();
        ResourceManager.instance.Destroy();
        ObjectManager.instance.Destroy();
        base.Dispose();
        Directory.Delete(_files, recursive: true);
    }

    [Fact]
    public void One_changed_template_is_one_changed_bundle()
    {
        Assert.Equal("21: nothing changed", Publish());
        Template("Window", "2");
        Assert.Equal("22: 1 of 7 bundles changed: window", Publish());
    }

    /// The dialog's "确定" goes on once the server is well again.
    [Theory]
    [InlineData("lose version.txt")]
    [InlineData("spoil version.txt")]
    [InlineData("cut version.txt 1")]
    [InlineData("lose ABMD5.bytes")]
    [InlineData("spoil ABMD5.bytes")]
    [InlineData("cut ABMD5.bytes 100")]
    [InlineData("lose assetbundleconfig")]
    [InlineData("spoil assetbundleconfig")]
    [InlineData("cut assetbundleconfig 100")]
    [InlineData("lose window")]
    [InlineData("spoil window")]
    [InlineData("cut window 100")]
    public void A_bad_server_costs_a_question_and_no_file(string drill)
    {
        Template("Window", "2");
        Template("New", "1");
        Publish();
        Server.Command(drill);
        _stage.Asked = question => _ = question == Broken[1..] && Server.Command("clear");
        Update();

        Assert.Equal(1, _stage.Done.Count(step => step == Broken));
        Assert.Equal(1, _stage.Done.Count(step => step == Offer));
        foreach (var bundle in BundleLists.ReadDigests(File.ReadAllBytes(Path.Combine(Published, "ABMD5.bytes")))!.Where(static bundle => !bundle.IsOnDemand))
            Assert.Equal(bundle.Md5, Fetch.Digest(Path.Combine(HotPatchManager.UnpackPath, bundle.Name)));
        Assert.Equal("22", AppInfo.ResourceVersion);
        Assert.StartsWith("2", Assets.Load<Template>("Window")!.Clone().Name);

        _stage.Done.Clear();
        Update();
        Assert.Empty(_stage.Questions);
    }

    [Fact]
    public void A_name_in_the_list_leads_nowhere_else()
    {
        string list = Path.Combine(_files, "published", "21", "Android", "ABMD5.bytes");
        File.WriteAllBytes(list, BundleLists.Write([.. BundleLists.ReadDigests(File.ReadAllBytes(list))!, new ABMD5Base("../x", "00", 1, 0)]));
        Update();
        Assert.Equal(Offer, _stage.Questions);
        Assert.False(File.Exists(Path.Combine(Files.Data, "x")));
    }

    [Fact]
    public void A_wing_comes_when_it_is_first_seen_after_all_that_it_needs()
    {
        Update();
        int before = _shelf.Given.Count;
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
        Assert.Equal(["a", "c", "b", "wing"], _shelf.Given.Skip(before).Where(static name => !name.Contains('.')));

        void Ask()
        {
            for (int i = 0; i < 2; i++)
                ObjectManager.instance.InstantiateUIObject("wing", wing => _ = wing is null ? failed++ : told++, ResourceType.DownWingRes, 0);
        }
    }

    void Update()
    {
        var update = new HotUpdate();
        Until(() => true);
        var run = update.Run();
        Until(() => run.IsCompleted, pace: 0.02);
        Assert.True(Result(update.Prepare()));
    }

    void Template(string name, string text, params string[] includes) => File.WriteAllText(Path.Combine(Source, "templates", name + ".xml"),
        $"<template><object name=\"{text}\">{string.Concat(includes.Select(static of => $"<include of=\"{of}\" name=\"{of}\"/>"))}</object></template>");

    string Publish() => PublishStep.Publish(Source, Path.Combine(_files, "scripts"), Path.Combine(_files, "published"));
}
