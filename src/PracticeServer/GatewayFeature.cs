using System.Net;

namespace Willowgate.PracticeServer;

/// <summary>What every connection needs: configuration, gateway lookup and heartbeat. Also the drill commands and `help`.</summary>
sealed class GatewayFeature : IServerFeature
{
    const string PasswordPages = "/html";

    Server _server = null!;
    int _pingMs;

    public void Register(Server server)
    {
        _server = server;
        Configure(server.Config, server.Address);
        server.Http("/Config", request => WithDrill("config", status => status != 0 ? new HttpReply(status, [])
            : request.Path.EndsWith("/ServerConfig.json", StringComparison.Ordinal) ? HttpReply.Json(server.Config) : HttpReply.NotFound));
        server.Http(PasswordPages, static _ => "练习服务器不保存账号。重新启动游戏后，登录时输入的密码就是新密码。");
        server.Http("/get_gw_node", request => WithDrill("node", code => Node(request, code)));
        server.OnOutside<c2gs_heart_beat>((session, _) =>
        {
            if (_pingMs > 0 && session.Role != 0)
                session.After(_pingMs / 1000.0, static later => later.SendServerTime());
            else
                session.SendServerTime();
        });

        server.Command("help", "lists what can be typed", server.PrintHelp);
        server.Command("udp", "clients that start from now on reach the gateways by UDP", server.OpenUdpGateways);
        server.Command("daemon", "opens a key-value peer for connectors, and names it in the configuration", server.OpenDaemon);
        server.Command("drop", "the connection closes at this request (a message id, config, node, 1 = identity, 0 = now)",
            (string request) =>
        {
            if (request == "0")
                foreach (var session in server.Sessions)
                    session.Drop();
            else
                server.Drills.Begin(DrillAction.Drop, request);
        });
        server.Command("ping", "heartbeats are answered so many milliseconds late", (int ms) => { _pingMs = ms; });
        server.Command("silent", "from this request on nothing is answered", (string request) =>
            server.Drills.Begin(DrillAction.Silence, request));
        server.Command("refuse", "the request is refused with this code",
            (string request, int code = 1) => server.Drills.Begin(DrillAction.Refuse, request, code));
        server.Command("late",
            "messages with this id come so many milliseconds later than the others; with id 0 all in both directions, up to so much",
            (int id, int ms) => server.Drills.Delay(id, ms));
        server.Command("twice", "each message comes a second time, a moment later", () => { server.Drills.Repeats = true; });
        server.Command("beside", "whoever travels lands so many cells beside his goal",
            (int cells) => { server.Drills.CellsBeside = cells; });
        server.Command("clear", "all drills end", () =>
        {
            server.Drills.Clear();
            server.EndDrills();
        });
    }

    static void Configure(Dictionary<string, string> config, string address)
    {
        config["VersionControlUrl"] = address + "/control/version";
        config["IDRealNameConfirmUrl"] = address + "/control/real_name_authentication";
        config["AssetBundleUrl"] = address + "/AssetBundle/";
        config["VersionFileUrl"] = address + "/AssetBundle/";
        config["MapDataUrl"] = address + "/";
        config["NoticeUrl"] = address + "/game-config/announce";
        config["LoginGateCenterUrl"] = address + "/get_gw_node/";
        config["GameGateCenterUrl"] = address + "/get_gw_node/";
        config["ChangePasswordPage"] = address + PasswordPages + "/change_password";
        config["RecoverPasswordPage"] = address + PasswordPages + "/recover_password";
        config["LoginServerID"] = "1";
        config["ControlAppVersion"] = "0.7.0";
        config["OpenServerListUrl"] = address + "/game-config/open_servers";
        config["AppVersion"] = "0.7.0";
        config["AppDownloadUrl"] = "";
    }

    HttpReply WithDrill(string request, Func<int, HttpReply> answer)
    {
        var (action, code) = _server.Drills.Match(request);
        return action switch { DrillAction.Drop => HttpReply.Drop, DrillAction.Silence => HttpReply.Silence, _ => answer(code) };
    }

    HttpReply Node(HttpRequest request, int refusal)
    {
        var form = request.Form;
        var isGame = form["serverType"] == "1";
        if (refusal != 0)
            return Node(refusal, "服务器维护中，请稍后再试", null);
        if (isGame && _server.VerifyKeys.Count > 0 && !_server.VerifyKeys.Contains(form["verifyKey"] ?? ""))
            return Node(1, "登录已失效，请重新登录", null);
        return Node(0, "", isGame ? _server.GameGateway : _server.LoginGateway);
    }

    static HttpReply Node(int code, string message, IPEndPoint? gateway) => HttpReply.Json(new
    {
        GateCenterResponse = new { Code = $"{code}", Message = message },
        GateCenterResult = new { Address = $"{gateway?.Address}", Port = $"{gateway?.Port}" },
    });
}
