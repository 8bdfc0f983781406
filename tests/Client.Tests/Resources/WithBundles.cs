using Willowgate.ContentBuilder.Publish;
using Willowgate.PracticeServer;
using Willowgate.Tests.Apps;

namespace Willowgate.Tests.Resources;

/// <summary>An installed game of a few bundles, and a server that has newer ones.</summary>
public abstract class WithBundles : WithServer
{
    /// <summary>No sound download takes this long, also on a busy machine.</summary>
    protected const float LongTimeoutSeconds = 30;

    private protected RecordingStage Stage { get; } = new();
    protected FileHost FileServer { get; }
    protected string Source => Path.Combine(TempFolder, "content");
    protected string Published => Path.Combine(TempFolder, "published");

    protected WithBundles()
    {
        foreach (string folder in (string[])["content/sounds", "content/pictures", "content/templates/wings", "scripts", "published"])
            Directory.CreateDirectory(Path.Combine(TempFolder, folder));
        FileServer = Server.Shared<FileHost>();
        FileServer.Serve(Server, "/bundles", Published);
        (Define.AssetBundleUrl, Define.VersionFileUrl, Define.NeedHotFix) = (Server.Address + "/bundles/", Server.Address + "/bundles/", true);
        SetTimeouts(LongTimeoutSeconds);
        IStage.Current = Stage;
        // The sample bundles hold none of the game's windows, and the update opens one.
        AllowErrors("can not find crc 706784401");
    }

    protected static void SetTimeouts(float seconds) => (Fetch.TimeoutSeconds, HotPatchManager.TimeoutSeconds) = (seconds, seconds);

    /// <summary>What happens at the start of the game.</summary>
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

    protected string Publish() => PublishStep.Publish(Source, Path.Combine(TempFolder, "scripts"), Published);
}
