namespace Willowgate.PracticeServer;

/// <summary>A playable role. `session.Of&lt;Role>()` is the session's current one.</summary>
public sealed class Role
{
    static long s_ids = 1_000;

    long? _id;
    int? _coat, _weapon;

    /// <summary>Counted from 1001 for the sample roles, so that each run finds the settings that the client keeps for them.</summary>
    public long Id { get => _id ??= Interlocked.Increment(ref s_ids); init => _id = value; }
    public long Owner { get; init; }
    public int Server { get; set; }
    public string Name { get; init; } = "";

    /// <summary>1 warrior, 2 mage, 3 taoist.</summary>
    public int Career { get; set; } = 1;

    /// <summary>1 male, 0 female.</summary>
    public int Sex { get; set; } = 1;

    /// <summary>The same object as `session.Of&lt;Progress>()`.</summary>
    public Progress Progress { get; } = new();

    public int Level { get => Progress.Level; init => Progress.Level = value; }

    /// <summary>Which sample role it is; null for any other.</summary>
    public SampleRole? Sample { get; init; }

    internal bool IsGrown => Sample is not (null or SampleRole.New);

    /// <summary>The item id of its visible coat. Until it is set it follows career and level.</summary>
    public int Coat { get => _coat ?? DefaultCoat(Career, Level); set => _coat = value; }

    /// <summary>The item id of its visible weapon. Until it is set it follows career and level.</summary>
    public int Weapon { get => _weapon ?? DefaultWeapon(Career, Level); set => _weapon = value; }

    /// <summary>The item id of the clothes look in the role list; 0 for none.</summary>
    public int Look { get; set; }

    /// <summary>The row of the wings in the role list; 0 for none.</summary>
    public int Wings { get; set; }

    public bool IsBanned { get; init; }
    public bool IsOnAuction { get; init; }
    public bool LeadsGuild { get; set; }

    /// <summary>The name of its guild; empty for none.</summary>
    public string Guild { get; set; } = "";

    /// <summary>It has been in the world.</summary>
    public bool HasPlayed { get; set; }

    /// <summary>It has what it begins with.</summary>
    public bool IsPrepared { get; set; }

    /// <summary>The key with which a lost connection is resumed, once.</summary>
    public long Key { get; set; } = -1;

    internal user_player_data ListEntry => new()
    {
        player_id = Id, name = Name, level = Level, career = Career, sex = Sex, issaling = IsOnAuction ? 1 : 0,
        is_forbid = IsBanned ? 1 : 0, clothes_Id = Coat, weapon_Id = Weapon, fashion_Id = Look, wing_Id = Wings,
    };

    internal static int DefaultCoat(int career, int level) => 10_100 + career * 10 + Tier(level);
    internal static int DefaultWeapon(int career, int level) => 10_200 + career * 10 + Tier(level);

    internal static int Tier(int level) => Math.Clamp(level / 20 + 1, 1, 5);
}
