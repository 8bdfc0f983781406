using Willowgate.ContentBuilder.Publish;
using Willowgate.PracticeServer;
using Willowgate.Tests.StartUp;

namespace Willowgate.Tests.Resources;

/// An installed game of a few bundles, and a server that has newer ones.
public abstract class WithBundles : WithServer
{
    readonly string _files = Directory.CreateTempSubdirectory("willowgate").FullName;

    private protected RecordingStage Stage { get; } = new();
    protected FileHost FileServer { get; }
    protected string Source => Path.Combine(_files, "content");
    protected string Published => Path.Combine(_files, "published");

    protected WithBundles()
    {
        foreach (string folder in (string[])["content/sounds", "content/pictures", "content/templates/wings", "scripts", "published"])
            Directory.CreateDirectory(Path.Combine(_files, folder));
        FileServer = Server.Shared<FileHost>();
        FileServer.Serve(Server, "/bundles", Published);
        (Define.AssetBundleUrl, Define.VersionFileUrl, Define.NeedHotFix) = (Server.Address + "/bundles/", Server.Address + "/bundles/", true);
        (Fetch.TimeoutSeconds, HotPatchManager.TimeoutSeconds) = (0.5f, 0.5f);
        IStage.Current = Stage;
    }

    public override void Dispose()
    {
        (Define.AssetBundleUrl, Define.VersionFileUrl, Define.NeedHotFix) = ("", "", false);
        (Fetch.TimeoutSeconds, HotPatchManager.TimeoutSeconds) = (15, 30);
        IStage.Current = new LoggedStage();
        HotPatchManager.instance.Destroy();
        AssetBundleManager.instance.Destroy();
        ResourceManager.instance.Destroy();
        ObjectManager.instance.Destroy();
        MapDownLoadManager.instance.Destroy();
        base.Dispose();
        Directory.Delete(_files, recursive: true);
        GC.SuppressFinalize(this);
    }

    /// What happens at the start of the game.
    protected void Update()
    {
        var update = new HotUpdate();
        Until(() => true);
        var run = update.Run();
        Until(() => run.IsCompleted, pace: 0.02);
        run.GetAwaiter().GetResult();
    }

    protected void Template(string name, string text, params string[] includes) => File.WriteAllText(Path.Combine(Source, "templates", name + ".xml"),
        $"<template><object name=\"{text}\">{string.Concat(includes.Select(static of => $"<include of=\"{of}\" name=\"{of}\"/>"))}</object></template>");

    protected string Publish() => PublishStep.Publish(Source, Path.Combine(_files, "scripts"), Published);
}
