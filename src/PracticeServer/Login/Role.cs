namespace Willowgate.PracticeServer;

/// A role that somebody can play. `session.Of<Role>()` is the one that plays there.
public sealed class Role
{
    static long s_ids = 1_000;

    public long Id { get; init; } = ++s_ids;
    public long Owner { get; init; }
    public int Server { get; init; }
    public string Name { get; init; } = "";

    /// 1 warrior, 2 mage, 3 taoist.
    public int Career { get; init; } = 1;

    /// 1 man, 0 woman.
    public int Sex { get; init; } = 1;
    public int Level { get; set; } = 1;

    /// What it wears and holds: better things for whoever has come far.
    public int Coat => 10_100 + Career * 10 + Grade;
    public int Weapon => 10_200 + Career * 10 + Grade;
    int Grade => Level < 30 ? 1 : 2;

    public bool IsBanned { get; init; }
    public bool IsOnAuction { get; init; }
    public bool LeadsGuild { get; init; }

    /// It has been in the world.
    public bool HasPlayed { get; set; }

    /// With this a lost visitor is known again, once.
    public long Key { get; set; } = -1;

    internal user_player_data Card => new()
    {
        player_id = Id, name = Name, level = Level, career = Career, sex = Sex, issaling = IsOnAuction ? 1 : 0, is_forbid = IsBanned ? 1 : 0,
        clothes_Id = Coat, weapon_Id = Weapon,
    };

    /// One of each kind. Whoever comes second has a number behind his name.
    internal static Role[] Samples(int server, long owner, Func<string, bool> isFree)
    {
        return
        [
            new() { Server = server, Owner = owner, Name = Name("顾长风"), Level = 12 },
            new() { Server = server, Owner = owner, Name = Name("沈听雨"), Level = 30, Career = 2, Sex = 0, IsBanned = true },
            new() { Server = server, Owner = owner, Name = Name("陆归云"), Level = 46, Career = 3, IsOnAuction = true },
            new() { Server = server, Owner = owner, Name = Name("叶知秋"), Level = 60, Sex = 0, LeadsGuild = true },
        ];
        string Name(string name) => isFree(name) ? name : $"{name}{owner}";
    }
}
