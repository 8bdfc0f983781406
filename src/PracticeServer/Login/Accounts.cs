namespace Willowgate.PracticeServer;

/// A person, as the login server knows him. The first sign that is seen for a name becomes its password.
sealed class Account(long id, string name, string sign)
{
    public long Id => id;
    public string Name => name;
    public string Sign => sign;

    /// The guest account of a machine.
    public bool IsGuest { get; init; }

    /// He has told his real name.
    public bool IsConfirmed { get; set; } = true;

    public int LastServer { get; set; }

    /// Wrong tries at the door of the busy server.
    public int Queued { get; set; }

    public List<Role> Roles { get; } = [];
}

/// Who there is, and which proofs of a login are out.
sealed class Accounts
{
    readonly Dictionary<string, Account> _byName = [];
    readonly Dictionary<long, Account> _byId = [];
    readonly Dictionary<string, long> _passes = [];
    long _ids = 10_000;

    public Account? Find(string name) => _byName.GetValueOrDefault(name);
    public Account? Find(long id) => _byId.GetValueOrDefault(id);

    public Account Add(string name, string sign, bool isGuest = false, bool isConfirmed = true)
    {
        var account = new Account(++_ids, name, sign) { IsGuest = isGuest, IsConfirmed = isConfirmed };
        _byId.Add(account.Id, account);
        return _byName[name] = account;
    }

    public void Remove(Account account)
    {
        _byName.Remove(account.Name);
        _byId.Remove(account.Id);
    }

    /// What the login server hands out for a game server, which asks for it.
    public string Pass(Account account)
    {
        string pass = Guid.NewGuid().ToString("N");
        _passes.Add(pass, account.Id);
        return pass;
    }

    public Account? Admit(long id, string pass) => _passes.TryGetValue(pass, out long owner) && owner == id ? Find(id) : null;

    public Role? RoleOf(long id) => _byId.Values.SelectMany(static account => account.Roles).FirstOrDefault(role => role.Id == id);

    /// Nobody has this name yet, on any server.
    public bool IsFree(string role) => _byId.Values.All(account => account.Roles.TrueForAll(other => other.Name != role));
}
