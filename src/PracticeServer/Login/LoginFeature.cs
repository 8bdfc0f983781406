using System.Globalization;

namespace Willowgate.PracticeServer;

/// <summary>The login server: accounts, the list of game servers, and server selection.</summary>
sealed class LoginFeature : IServerFeature
{
    const int WrongPassword = -1, Taken = 1, Unknown = 1, InQueue = 1, Refused = 2;
    const int BusyServer = 3, QueueRank = 12, QueueSeconds = 300, TriesInQueue = 2;

    /// <summary>0 free, 1 busy, 10 full, 100 closed.</summary>
    static readonly (int Id, string Name, int Status, string Area)[] s_servers =
    [
        (1, "S1,青柳", 0, "初柳区"), (2, "S2,听雨", 0, "初柳区"), (3, "S3,望舒", 1, "初柳区"), (4, "S4,惊鸿", 10, "初柳区"),
        (5, "S5,寒江", 100, "新芽区"), (6, "S6,折柳", 0, "新芽区"), (7, "S7,知秋", 0, "新芽区"),
    ];

    /// <summary>The account that has logged in on this connection, at either gateway.</summary>
    internal sealed class LoginState
    {
        public Account? Account;
    }

    readonly string _key = Guid.NewGuid().ToString("N");
    bool _hasRealName = true;
    Server _server = null!;

    /// <summary>The game servers that let a role in.</summary>
    internal static IEnumerable<int> OpenServers =>
        from server in s_servers where server.Status is 0 or 1 select server.Id;

    static Accounts Accounts(Server server) => server.Shared<Accounts>();

    public void Register(Server server)
    {
        _server = server;
        server.On<c2ls_login_test>(Login);
        server.On<c2ls_request_game_server_list>(ListServers);
        server.OnOutside<c2ls_request_sel_gameserver>(ChooseServer);
        server.On<c2ls_register_test>(CreateAccount);
        server.On<c2ls_cancellation_test>(DeleteAccount);
        server.On<c2ls_announcement>((session, _) => session.Send(new ls2c_announcement()));
        server.On<c2ls_device_information>((session, _) => session.Send(new ls2c_device_information_ret()));
        server.Command("realname", "whether accounts that log in for the first time have passed the real-name check", (bool has) =>
            _hasRealName = has);
    }

    void Login(Session session, c2ls_login_test request)
    {
        var account = Accounts(_server).Find(request.account)
            ?? Accounts(_server).Add(request.account, request.sign, isConfirmed: _hasRealName);
        int result = session.Refusal != 0 ? session.Refusal : account.Sign == request.sign ? 0 : WrongPassword;
        if (result == 0)
            session.Of<LoginState>().Account = account;
        session.Send(new ls2c_login_ret
        {
            result = result, user_id = result == 0 ? account.Id : 0,
            account = account.IsConfirmed ? "0" : "1"
        });
    }

    void ListServers(Session session, c2ls_request_game_server_list request)
    {
        // From now on the lookup of a game gateway needs this key.
        _server.VerifyKeys.Add(_key);
        var reply = new ls2c_gameserverlist_ret { ls_broadcast = _key };
        if (session.Of<LoginState>().Account is { } account && session.Refusal == 0)
        {
            reply.last_game_server = account.LastServer;
            foreach (var (id, name, status, area) in s_servers)
            {
                // An account counts as new on a server until it has played a role there.
                var best = account.Roles.Where(role => role.Server == id && role.HasPlayed).MaxBy(role => role.Level);
                reply.game_servers.Add(new gameserverinfo
                {
                    id = id, name = name, status = status, desc = "", region_name = area, is_new = id == 7 ? 1 : 0,
                    is_exist = best is null ? 0 : 1, level = best?.Level ?? 0, career = best?.Career ?? 0, sex = best?.Sex ?? 0,
                    player_name = best?.Name ?? "",
                });
            }
            reply.region_cnt = s_servers.Select(server => server.Area).Distinct().Count();
        }
        session.Send(reply);
    }

    void ChooseServer(Session session, c2ls_request_sel_gameserver request)
    {
        var account = session.Of<LoginState>().Account;
        var reply = new ls2c_sel_gameserver_ret { ret_code = session.Refusal != 0 ? session.Refusal : account is null ? Refused : 0 };
        if (reply.ret_code == 0 && request.server_id == BusyServer && account!.Queued++ < TriesInQueue)
            reply.ret_code = InQueue;
        if (reply.ret_code == InQueue)
            (reply.queue_rank, reply.queue_time) = (QueueRank, QueueSeconds);
        if (reply.ret_code == 0)
        {
            account!.LastServer = request.server_id;
            if (account.ServersVisited.Add(request.server_id))
                account.Roles.AddRange(SampleRoles.For(request.server_id, account.Id, Accounts(_server).IsFree));
            (reply.ip, reply.port, reply.sign) =
                ($"{_server.GameGateway.Address}", _server.GameGateway.Port, Accounts(_server).IssueToken(account));
        }
        session.Send(reply);
    }

    void CreateAccount(Session session, c2ls_register_test request)
    {
        var accounts = Accounts(_server);
        bool isGuest = request.type == 1;
        var known = accounts.Find(request.account);
        var reply = new ls2c_register_ret { account = request.account, sign = "", type = isGuest ? 1 : 0 };
        if (session.Refusal != 0)
            reply.result = session.Refusal;
        // The answer to the same request may have been lost.
        else if (known is not null && known.Sign != request.sign)
            reply.result = Taken;
        else
        {
            var account = known ?? accounts.Add(request.account, request.sign, isConfirmed: isGuest);
            (reply.user_id, reply.sign) = (account.Id, account.IsConfirmed ? "0" : "1");
        }
        session.Send(reply);
    }

    void DeleteAccount(Session session, c2ls_cancellation_test request)
    {
        var accounts = Accounts(_server);
        int result = session.Refusal != 0 ? session.Refusal : accounts.Find(request.account)?.Sign == request.sign ? 0 : Unknown;
        if (result == 0)
            accounts.Remove(accounts.Find(request.account)!);
        session.Send(new ls2c_cancellation_ret { result = result });
    }
}

/// <summary>The login's HTTP endpoints.</summary>
sealed class LoginPages : IServerFeature
{
    const string Fails = "X";

    public void Register(Server server)
    {
        server.Http("/game-config/announce", _ => HttpReply.Json(new
        {
            list = new object[]
            {
                new { sort = 2, title = "行路须知", content = "按住地面或方向键即可行走，点击怪物选中，再按右下角的圆钮出手。/n受伤时服用药水，或回到镇中歇息。", state = 0 },
                new { sort = 1, title = "青柳镇开门迎客", content = "欢迎来到青柳镇！/n/n这里是练习服务器，服务器一停，进度便会清空。/n/n愿你一路平安。", state = 2 },
            },
        }));
        server.Http("/game-config/open_servers", _ => HttpReply.Json(new
        {
            data = new Dictionary<string, string>
            {
                [OpeningTime(server, 1)] = "S8 踏雪",
                [OpeningTime(server, 4)] = "S9 拾光",
                [OpeningTime(server, 7)] = "S10 问道",
            },
        }));
        server.Http("/control/match", static _ => "");
        server.Http("/control/real_name_authentication", request =>
        {
            bool fails = request.Form["idcard"] is null or "" or Fails || string.IsNullOrEmpty(request.Form["name"]);
            if (!fails && long.TryParse(request.Form["account"], CultureInfo.InvariantCulture, out long id)
                && server.Shared<Accounts>().Find(id) is { } account)
                account.IsConfirmed = true;
            return HttpReply.Json(new { code = fails ? "2" : "0" });
        });
    }

    /// <summary>Ten in the morning, so many days from now, as the service writes it.</summary>
    static string OpeningTime(Server server, int days) =>
        ((server.Now / 86_400_000 + days) * 86_400 + 2 * 3600).ToString(CultureInfo.InvariantCulture);
}
