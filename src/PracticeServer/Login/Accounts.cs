namespace Willowgate.PracticeServer;

/// <summary>An account of the login server. The first password signature (`sign`) received for a name becomes its password.</summary>
sealed class Account(long id, string name, string sign)
{
    public long Id => id;
    public string Name => name;
    public string Sign => sign;

    /// <summary>The real-name check has been passed.</summary>
    public bool IsConfirmed { get; set; } = true;

    public int LastServer { get; set; }

    /// <summary>How often the busy server has put it in the queue.</summary>
    public int Queued { get; set; }

    public List<Role> Roles { get; } = [];

    /// <summary>The game servers on which it has been given its sample roles.</summary>
    public HashSet<int> ServersVisited { get; } = [];
}

/// <summary>All accounts, and the login tokens that were issued.</summary>
sealed class Accounts
{
    readonly Dictionary<string, Account> _byName = [];
    readonly Dictionary<long, Account> _byId = [];
    readonly Dictionary<string, long> _tokens = [];
    long _ids = 10_000;

    public Account? Find(string name) => _byName.GetValueOrDefault(name);
    public Account? Find(long id) => _byId.GetValueOrDefault(id);

    public Account Add(string name, string sign, bool isConfirmed = true)
    {
        var account = new Account(++_ids, name, sign) { IsConfirmed = isConfirmed };
        _byId.Add(account.Id, account);
        return _byName[name] = account;
    }

    public void Remove(Account account)
    {
        _byName.Remove(account.Name);
        _byId.Remove(account.Id);
    }

    /// <summary>The token with which an account logs in to a game server.</summary>
    public string IssueToken(Account account)
    {
        string token = Guid.NewGuid().ToString("N");
        _tokens.Add(token, account.Id);
        return token;
    }

    public Account? Authenticate(long id, string token) => _tokens.TryGetValue(token, out long owner) && owner == id ? Find(id) : null;

    public Role? RoleOf(long id) => _byId.Values.SelectMany(static account => account.Roles).FirstOrDefault(role => role.Id == id);

    /// <summary>Whether the name is unused on all servers.</summary>
    public bool IsFree(string role) => _byId.Values.All(account => account.Roles.TrueForAll(other => other.Name != role));
}
