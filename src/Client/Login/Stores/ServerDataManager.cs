namespace Willowgate;

/// <summary>A game server, and the best role that the account has there.</summary>
public sealed class ServerData(gameserverinfo info)
{
    public int id => info.id;
    public string name => info.name;

    /// <summary>0 free, 1 busy, 10 and 1000 full, 100 closed.</summary>
    public int state => info.status;
    public string description => info.desc;
    public bool isExist => info.is_exist > 0;
    public int career => info.career;
    public int sex => info.sex;

    /// <summary>0 without a role.</summary>
    public int level => info.level;
    public string playerName => info.player_name;
    public bool isNew => info.is_new > 0;
    public string areaName => info.region_name;

    /// <summary>A name may begin with a code: "S1,Dragon".</summary>
    public (string Code, string Name) Parts
    {
        get
        {
            string[] parts = name.Split(',', ';');
            return parts.Length > 1 ? (parts[0], parts[1]) : ("", name);
        }
    }
}

/// <summary>The game servers by area, the newest first, and the one to enter.</summary>
public sealed class ServerDataManager : SingleInstance<ServerDataManager>
{
    readonly Dictionary<string, List<ServerData>> m_servers = [];

    /// <summary>Areas in the order of the login server.</summary>
    public IReadOnlyDictionary<string, List<ServerData>> servers => m_servers;

    /// <summary>Where the account has a role.</summary>
    public List<ServerData> yetRoleServers { get; } = [];

    public ServerData? choiceServer { get; set; }

    /// <summary>The server on which the account played last.</summary>
    public ServerData? resentlyServer { get; set; }

    /// <summary>The address and the login sign of the chosen server. Only from accepted replies.</summary>
    public ls2c_sel_gameserver_ret? ipPort { get; private set; }

    /// <summary>Which area the list shows first: empty = the player's own servers, or the newest.</summary>
    public string ChoiceAreaName { get; set; } = "";

    /// <summary>The whole list. With `keepsChoice` the player's pick stays unless that server is gone.</summary>
    public void Init(ls2c_gameserverlist_ret reply, bool keepsChoice = false)
    {
        int picked = keepsChoice ? choiceServer?.id ?? 0 : 0;
        m_servers.Clear();
        Merge(reply);
        resentlyServer = Find(reply.last_game_server);
        choiceServer = Find(picked) ?? (yetRoleServers.Count > 0 ? resentlyServer : GetMaxSeverId());
    }

    /// <summary>Replaces the areas that the reply names. The chosen server may have closed meanwhile.</summary>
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
