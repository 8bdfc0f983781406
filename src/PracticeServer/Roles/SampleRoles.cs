namespace Willowgate.PracticeServer;

/// <summary>`New` was made just now. The others are level 95 and have everything; the warrior
/// leads a guild, the mage is a member.</summary>
public enum SampleRole { New, Warrior, Mage, Taoist }

/// <summary>The roles that every account has from the start. Features equip them in `Server.Furnishing`.</summary>
public static class SampleRoles
{
    /// <summary>The game server on which they are.</summary>
    public const int Server = 1;

    /// <summary>The game server with one role for each case of the role list: plain, banned, on auction, guild leader.</summary>
    public const int RoleListServer = 2;

    const int HighLevel = 95, Wings = 113;

    /// <summary>Their names for the command line, in the order of the role list.</summary>
    public static IReadOnlyList<string> Kinds { get; } = [.. Enum.GetNames<SampleRole>().Select(name => name.ToLowerInvariant())];

    /// <summary>The roles that an account gets at its first login to a game server. A name that is taken
    /// gets the account's id appended.</summary>
    internal static Role[] For(int server, long owner, Func<string, bool> isFree)
    {
        return server switch
        {
            Server =>
            [
                new() { Server = server, Owner = owner, Name = Name("柳初行"), Sample = SampleRole.New },
                new() { Server = server, Owner = owner, Name = Name("秦破岳"), Sample = SampleRole.Warrior, Level = HighLevel,
                    Wings = Wings, LeadsGuild = true },
                new() { Server = server, Owner = owner, Name = Name("苏映雪"), Sample = SampleRole.Mage, Level = HighLevel, Wings = Wings,
                    Career = 2, Sex = 0 },
                new() { Server = server, Owner = owner, Name = Name("莫问尘"), Sample = SampleRole.Taoist, Level = HighLevel, Wings = Wings,
                    Career = 3 },
            ],
            RoleListServer =>
            [
                new() { Server = server, Owner = owner, Name = Name("顾长风"), Level = 12 },
                new() { Server = server, Owner = owner, Name = Name("沈听雨"), Level = 30, Career = 2, Sex = 0, IsBanned = true },
                new() { Server = server, Owner = owner, Name = Name("陆归云"), Level = 46, Career = 3, IsOnAuction = true },
                new() { Server = server, Owner = owner, Name = Name("叶知秋"), Level = 60, Sex = 0, LeadsGuild = true },
            ],
            _ => [],
        };

        string Name(string name) => isFree(name) ? name : $"{name}{owner}";
    }
}
