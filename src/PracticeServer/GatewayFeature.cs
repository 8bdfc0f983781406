using System.Globalization;
using System.Net;

namespace Willowgate.PracticeServer;

/// What every visit begins with: configuration, gateway lookup, heartbeat. And the drills that spoil it.
sealed class GatewayFeature : IServerFeature
{
    Server _server = null!;

    public void Register(Server server)
    {
        _server = server;
        Configure(server.Config, server.Address);
        server.Http("/Config", request => Drilled("config", status => status != 0 ? new HttpReply(status, [])
            : request.Path.EndsWith("/ServerConfig.json", StringComparison.Ordinal) ? HttpReply.Json(server.Config) : HttpReply.NotFound));
        server.Http("/get_gw_node", request => Drilled("node", code => Node(request, code)));
        server.On<c2gs_heart_beat>((session, _) => session.SendServerTime());

        server.Command("drop", "ID: the connection closes at this request (a message id, config, node, 1 = identity, 0 = now)", words =>
        {
            if (words[0] == "0")
                foreach (var session in server.Sessions)
                    session.Drop();
            else
                server.Drills.Begin(Fate.Drop, words[0]);
        });
        server.Command("silent", "ID: from this request on nothing is answered", words => server.Drills.Begin(Fate.Silence, words[0]));
        server.Command("refuse", "ID CODE: the request is refused with this code", words =>
            server.Drills.Begin(Fate.Refuse, words[0], words[0] == "1" ? 0 : int.Parse(words[1], CultureInfo.InvariantCulture)));
        server.Command("clear", ": all drills end", _ =>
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
        config["ChangePasswordPage"] = address + "/html/change_password";
        config["RecoverPasswordPage"] = address + "/html/recover_password";
        config["LoginServerID"] = "1";
        config["ControlAppVersion"] = "0.7.0";
        config["OpenServerListUrl"] = address + "/game-config/open_servers";
        config["AppVersion"] = "0.7.0";
        config["AppDownloadUrl"] = "";
    }

    HttpReply Drilled(string request, Func<int, HttpReply> answer)
    {
        var (fate, code) = _server.Drills.Meet(request);
        return fate switch { Fate.Drop => HttpReply.Drop, Fate.Silence => HttpReply.Silence, _ => answer(code) };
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
