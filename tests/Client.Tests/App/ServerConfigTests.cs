using System.Net;
using System.Net.Sockets;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Apps;

public sealed class ServerConfigTests : WithServer
{
    const string Failed = "?游戏资源获取失败无法进入游戏，是否重新获取？", TooOld = "?当前游戏版本过低，请下载最新版本";

    readonly RecordingStage _screens = new();
    readonly TcpListener _silent = new(IPAddress.Loopback, 0);
    readonly List<string> _asked = [];

    public ServerConfigTests()
    {
        IStage.Current = _screens;
        _silent.Start();
    }

    [Theory]
    // mirrors; what differs in the file; what the player answers; mirrors asked; questions; goes on; a value
    [InlineData("good", "", "", "good", "", true, "LoginServerID=1")]
    [InlineData("refuses silent missing page number good", "", "", "missing page number good", "", true, "LoginServerID=1")]
    [InlineData("missing page", "", "no", "missing page", Failed, false, "")]
    [InlineData("missing", "", "yes no", "missing missing", $"{Failed} {Failed}", false, "")]
    [InlineData("good", "VersionFileUrl=", "", "good", "", true, "VersionFileUrl=http://127.0.0.1/bundles/")]
    [InlineData("good", "AppVersion=0.7.1", "", "good", "", true, "")]
    [InlineData("good", "AppVersion=0.7.1;AppDownloadUrl=ftp://nowhere", "yes", "good", TooOld, false, "")]
    [InlineData("good", "ControlAppVersion=0.7.1", "", "good", "", true, "NeedHotFix=True")]
    [InlineData("good", "own={ \"LoginServerID\": \"7\" }", "", "good", "", true, "LoginServerID=7")]
    [InlineData("good", "own=\uFEFF{ \"LoginServerID\": \"7\", \"AppDownloadUrl\": null }", "", "good", "", true, "LoginServerID=7")]
    [InlineData("good", "own={ damaged", "", "good", "", true, "LoginServerID=1")]
    public void A_configuration_is_found_or_the_player_is_asked(string mirrors, string changes, string answers,
        string asked, string questions, bool goesOn, string value)
    {
        AllowErrors("ServerConfig.json cannot be read");
        var config = new Dictionary<string, string>
        {
            ["LoginServerID"] = "1", ["AssetBundleUrl"] = "http://127.0.0.1/bundles/", ["VersionFileUrl"] = "http://127.0.0.1/versions/",
            ["AppVersion"] = "0.7.0",
        };
        foreach (string change in changes.Split(';', StringSplitOptions.RemoveEmptyEntries))
            if (change.StartsWith("own=", StringComparison.Ordinal))
                File.WriteAllText(Define.ServerConfigPath, change[4..]);
            else
                config[change.Split('=')[0]] = change.Split('=')[1];
        Serve("missing", HttpReply.NotFound);
        Serve("page", "<html>log in to this network</html>");
        Serve("number", HttpReply.Json(new { LoginServerID = "x" }));
        Serve("good", HttpReply.Json(config));
        ServerConfig.TimeoutSeconds = mirrors.Contains("silent", StringComparison.Ordinal) ? 3 : 30;
        Define.serverConfigUrlList = [.. mirrors.Split(' ').Select(Address)];
        foreach (string answer in answers.Split(' ', StringSplitOptions.RemoveEmptyEntries))
            _screens.Answers.Enqueue(answer == "yes");

        Assert.Equal(goesOn, Result(ServerConfig.Load()));

        Assert.Equal(asked, string.Join(' ', _asked));
        Assert.Equal(questions, _screens.Questions);
        string values = $"LoginServerID={Game.MLoginServerID} VersionFileUrl={Define.VersionFileUrl} NeedHotFix={Define.NeedHotFix}";
        Assert.Contains(value, values, StringComparison.Ordinal);
    }

    [Fact]
    public void The_log_names_a_fault_without_the_text_around_it()
    {
        Assert.Null(ServerConfig.Read("""{ "LoginServerID": nul, "VoiceGameKey": "a secret" }"""));

        string log = string.Join('\n', Lines);
        Assert.Contains("$.LoginServerID", log, StringComparison.Ordinal);
        Assert.DoesNotContain("a secret", log, StringComparison.Ordinal);
    }

    [Fact]
    public void The_download_address_identifies_the_client()
    {
        Prefs.Set("InstallTraceAppDataParamsData", "from=a b&c");
        var config = new ServerConfig { AppDownloadUrl = "https://example.org/get" };

        Assert.Equal("https://example.org/get?qorv&Tarvex&android&0.7.0&from%3Da%20b%26c", config.DownloadPage());
    }

    void Serve(string mirror, HttpReply reply) => Server.Invoke(() => Server.Http($"/mirror/{mirror}", _ =>
    {
        lock (_asked)
            _asked.Add(mirror);
        return reply;
    }));

    string Address(string mirror) => mirror switch
    {
        "refuses" => "http://127.0.0.1:1/",
        "silent" => $"http://{_silent.LocalEndpoint}/",
        _ => $"{Server.Address}/mirror/{mirror}",
    };

    protected override void Stop()
    {
        base.Stop();
        _silent.Dispose();
    }
}
