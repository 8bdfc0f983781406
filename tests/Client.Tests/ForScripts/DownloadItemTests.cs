using Willowgate.Tests.Resources;

namespace Willowgate.Tests.ForScripts;

public sealed class DownloadItemTests : WithBundles
{
    public DownloadItemTests() => LocallySaveFile.instance.Load();

    static LocallySaveFile Save => LocallySaveFile.instance;

    [Fact]
    public void A_list_resumes_with_what_failed_and_only_then_takes_the_version()
    {
        string[] names = ["a", "b", "c", "d", "e"];
        Array.ForEach(names, name => File.WriteAllText(Path.Combine(Published, name), name));
        Server.Command("lose c");
        Assert.False(Download(names, names));
        Assert.Equal("", Save.ResourceVersion);

        Save.DownloadFinishResourceList.Clear();
        Save.Load();
        Assert.Equal(["a", "b", "d", "e"], Save.DownloadFinishResourceList);
        Server.Command("clear");
        Assert.True(Download(names, names));
        Assert.Equal(["a", "b", "d", "e", "c"], FileServer.Given);
        Assert.Equal(("2", "", 0), (Save.ResourceVersion, Save.DownloadResourceVersion, Save.DownloadFinishResourceList.Count));
    }

    [Fact]
    public void A_name_cannot_leave_the_folder_or_replace_the_games_own_files()
    {
        File.WriteAllText(Path.Combine(Published, "a"), "hostile");
        Assert.False(Download(["../x", "prefs.json", "MODE.txt", "secrets.key", "a#b"], ["a", "a", "a", "a", "a"]));
        Assert.Empty(FileServer.Given);
    }

    [Fact]
    public void An_interrupted_download_keeps_the_old_file_and_calls_back_once()
    {
        File.WriteAllBytes(Path.Combine(Published, "map01.bytes"), new byte[6000]);
        var item = new DownLoadAssetBundleTask(Define.AssetBundleUrl + "map01.bytes?v=1/2", TempFolder);
        Assert.Equal(("map01", ".bytes"), (item.FileNameWithoutExt, item.FileExt));
        File.WriteAllText(item.SaveFilePath, "old");
        List<bool> outcomes = [];

        Server.Command("cut map01.bytes 3000");
        Run();
        Assert.Equal("old", File.ReadAllText(item.SaveFilePath));
        Server.Command("clear");
        Run();
        Assert.Equal([false, true], outcomes);
        Assert.Equal((6000, 6000, 6000, 1), (Files.Size(item.SaveFilePath), item.GetLength(), item.GetCurLength(), item.GetProcess()));

        void Run()
        {
            var routine = Viviri.Loader.Run(item.Download((_, isSaved) => outcomes.Add(isSaved)));
            Until(() => routine.Done);
        }
    }

    bool Download(string[] names, string[] sources) =>
        Result(new DownloadNewResource("2", names, [.. sources.Select(source => Define.AssetBundleUrl + source)]).Run());
}
