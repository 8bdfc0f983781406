namespace Willowgate;

/// A game server, and the best role that the account has there.
public sealed class ServerData(gameserverinfo info)
{
    public int id => info.id;
    public string name => info.name;

    /// 0 free, 1 busy, 10 and 1000 full, 100 closed.
    public int state => info.status;
    public string description => info.desc;
    public bool isExist => info.is_exist > 0;
    public int career => info.career;
    public int sex => info.sex;

    /// 0 without a role.
    public int level => info.level;
    public string playerName => info.player_name;
    public bool isNew => info.is_new > 0;
    public string areaName => info.region_name;

    /// A name may begin with a code: "S1,Dragon".
    public (string Code, string Name) Parts
    {
        get
        {
            string[] parts = name.Split(',', ';');
            return parts.Length > 1 ? (parts[0], parts[1]) : ("", name);
        }
    }
}

/// The game servers by area, the newest first, and the one to enter.
public sealed class ServerDataManager : SingleInstance<ServerDataManager>
{
    readonly Dictionary<string, List<ServerData>> m_servers = [];

    /// Areas in the order of the login server.
    public IReadOnlyDictionary<string, List<ServerData>> servers => m_servers;

    /// Where the account has a role.
    public List<ServerData> yetRoleServers { get; } = [];

    public ServerData? choiceServer { get; set; }

    /// The server on which the account played last.
    public ServerData? resentlyServer { get; set; }

    /// The address and the login sign of the chosen server. Only from accepted replies.
    public ls2c_sel_gameserver_ret? ipPort { get; private set; }

    /// Which area the list shows first: empty = the player's own servers, or the newest.
    public string ChoiceAreaName { get; set; } = "";

    /// The whole list. With `keepsChoice` the player's pick stays unless that server is gone.
    public void Init(ls2c_gameserverlist_ret reply, bool keepsChoice = false)
    {
        int picked = keepsChoice ? choiceServer?.id ?? 0 : 0;
        m_servers.Clear();
        Merge(reply);
        resentlyServer = Find(reply.last_game_server);
        choiceServer = Find(picked) ?? (yetRoleServers.Count > 0 ? resentlyServer : GetMaxSeverId());
    }

    /// Replaces the areas that the reply names. The chosen server may have closed meanwhile.
    public void Merge(ls2c_gameserverlist_ret reply)
    {
        foreach (var area in reply.game_servers.GroupBy(static info => info.region_name))
            m_servers[area.Key] = [.. area.Select(static info => new ServerData(info)).OrderByDescending(static server => server.id)];
        yetRoleServers.Clear();
        yetRoleServers.AddRange(All.Where(static server => server.level > 0).OrderByDescending(static server => server.id));
        choiceServer = Find(choiceServer?.id ?? 0) ?? choiceServer;
    }

    public ServerData? GetMaxSeverId() => All.MaxBy(static server => server.id);

    public void ChoiceServerSuccess(ls2c_sel_gameserver_ret reply) => ipPort = reply;

    IEnumerable<ServerData> All => m_servers.Values.SelectMany(static area => area);

    ServerData? Find(int id) => All.FirstOrDefault(server => server.id == id);
}
