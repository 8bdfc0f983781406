using System.Numerics;

namespace Willowgate.Tests.World;

/// <summary>A unit looks the same whether it came with a value or learned it later.</summary>
public sealed class LateValueTests : InWorld
{
    const long Id = 7;
    const int Companion = 40021, Wings = 100, Mount = 1000;

    /// <summary>Where the message that shows a player has each property.</summary>
    static readonly Dictionary<Property_Type, Action<gs2c_look_info_player, int>> s_fields = new()
    {
        [Property_Type.Level] = static (player, value) => player.level = value,
        [Property_Type.Hp] = static (player, value) => player.hp = value,
        [Property_Type.HpMax] = static (player, value) => player.hpmax = value,
        [Property_Type.Pk] = static (player, value) => player.pk = value,
        [Property_Type.VipLevel] = static (player, value) => player.viplevel = value,
        [Property_Type.TitleId] = static (player, value) => player.titleid = value,
        [Property_Type.LeagueRole] = static (player, value) => player.leaguerole = value,
        [Property_Type.Wing] = static (player, value) => player.wing = value,
        [Property_Type.Mount] = static (player, value) => player.mount = value,
        [Property_Type.EquipStart] = static (player, value) => player.equip_star = value,
        [Property_Type.StateFlag] = static (player, value) => player.charstate = value,
        [Property_Type.JobLev] = Grade(GradeEntry.Rank),
        [Property_Type.BerserkTitle] = Grade(GradeEntry.Rage),
        [Property_Type.RankTitle] = Grade(GradeEntry.RankTitle),
        [Property_Type.FunctionTitle] = Grade(GradeEntry.FunctionTitle),
        [Property_Type.Donated] = Grade(GradeEntry.HasDonated),
        [Property_Type.Companion] = Grade(GradeEntry.Companion),
    };

    public LateValueTests()
    {
        LocallySaveFile.instance.GetAcc("looks");
        UIBind.Register();
        GraceManager.instance.Register();
        StandingHero.At(5, 5);
    }

    static Action<gs2c_look_info_player, int> Grade(GradeEntry entry) =>
        (player, value) => player.grade.Add(new() { id = (int)entry, value = value });

    static gs2c_look_info_player Bob()
    {
        var told = Player(Id, 10, 10);
        (told.leaguename, told.leaguerole, told.hp, told.hpmax, told.weapon, told.weapon_strong) = ("松风社", 1, 90, 120, 10211, 8);
        return told;
    }

    [Theory]
    [InlineData(Property_Type.Level, 50)]
    [InlineData(Property_Type.Hp, 40)]
    [InlineData(Property_Type.HpMax, 300)]
    [InlineData(Property_Type.Pk, 5000)]
    [InlineData(Property_Type.VipLevel, 5)]
    [InlineData(Property_Type.TitleId, 2)]
    [InlineData(Property_Type.LeagueRole, 2)]
    [InlineData(Property_Type.Wing, Wings)]
    [InlineData(Property_Type.Mount, Mount)]
    [InlineData(Property_Type.EquipStart, 12)]
    [InlineData(Property_Type.StateFlag, (int)(GameDefaultSet.greenPosion | GameDefaultSet.SHIELD_STATE | GameDefaultSet.SKILL_CRAZY))]
    [InlineData(Property_Type.JobLev, 3)]
    [InlineData(Property_Type.BerserkTitle, 1)]
    [InlineData(Property_Type.RankTitle, 3)]
    [InlineData(Property_Type.FunctionTitle, 2)]
    [InlineData(Property_Type.Donated, 1)]
    [InlineData(Property_Type.Companion, Companion)]
    public void Properties(Property_Type property, int value)
    {
        var (without, with) = (Bob(), Bob());
        s_fields[property](with, value);
        string plain = Show(without);
        // Without a value to return to, the field has 0.
        int before = property switch { Property_Type.Level => 1, Property_Type.Hp => 90, Property_Type.HpMax => 120, Property_Type.LeagueRole => 1, _ => 0 };
        string later = Change(value), back = Change(before), fresh = Show(with);
        Assert.NotEqual(plain, fresh);
        Assert.Equal(fresh, later);
        Assert.Equal(plain, back);

        string Change(int to)
        {
            Tell(new gs2c_player_single_property_sync { player_id = Id, type = (int)property, value = to });
            return Seen();
        }
    }

    [Theory]
    [InlineData(nameof(LocallySaveFile.ShowPlayerName))]
    [InlineData(nameof(LocallySaveFile.ShowMonsterName))]
    [InlineData(nameof(LocallySaveFile.ShowHp))]
    [InlineData(nameof(LocallySaveFile.ShowLev))]
    [InlineData(nameof(LocallySaveFile.ShowPet))]
    [InlineData(nameof(LocallySaveFile.ShieldingTitle))]
    [InlineData(nameof(LocallySaveFile.ShieldingMonster))]
    [InlineData(nameof(LocallySaveFile.ShieldingEffect))]
    [InlineData(nameof(LocallySaveFile.SeeWings))]
    [InlineData(nameof(LocallySaveFile.IsHidePlayerWing))]
    [InlineData(nameof(LocallySaveFile.IsCloseOtherPlayerShadow))]
    [InlineData(nameof(LocallySaveFile.IsOpenSimplePlayer))]
    [InlineData(nameof(LocallySaveFile.MeOtherRole2D))]
    public void Settings_of_the_display(string name)
    {
        var setting = (SavedSetting<bool>)Settings.All.Single(row => row.Name == name);
        var bob = Bob();
        foreach (var (property, value) in ((Property_Type, int)[])
            [(Property_Type.TitleId, 2), (Property_Type.Wing, Wings), (Property_Type.Companion, Companion), (Property_Type.EquipStart, 12)])
            s_fields[property](bob, value);
        string plain = Show(bob);
        string later = Set(true), back = Set(false);
        Set(true);
        string fresh = Show(bob);
        Assert.NotEqual(plain, fresh);
        Assert.Equal(fresh, later);
        Assert.Equal(plain, back);

        string Set(bool isChanged)
        {
            LocallySaveFile.instance.Set(setting, (bool)setting.Preset != isChanged);
            return Seen();
        }
    }

    /// <summary>The player arrives, and a hurt monster beside him.</summary>
    static string Show(gs2c_look_info_player player)
    {
        CharacterManager.instance.Clear();
        PlayerManager.instance.Create(Id, player);
        var wolf = Monster(8, 11, 10);
        wolf.hp = 50;
        Tell(wolf);
        return Seen();
    }

    /// <summary>What is drawn of all units, in no order.</summary>
    static string Seen()
    {
        Run(1.2);
        List<string> lines = [];
        foreach (var unit in PlayerManager.instance.All.Concat<CharacterBase>(MonsterManager.instance.All).Concat(GraceManager.instance.All))
            Describe(unit.Owner, lines);
        return string.Join('\n', lines.Order(StringComparer.Ordinal));
    }

    static void Describe(SceneObject at, List<string> into)
    {
        if (!at.Active)
            return;
        string? look = at.Get<Label>() is { Text.Length: > 0 } label ? $"{label.Text} {label.Color}"
            : at.Get<Sprite>() is { Picture.Length: > 0 } sprite ? $"{sprite.Picture} {sprite.Fill}"
            : at.Get<MeshRenderer>() is { Enabled: true } mesh
                ? $"{string.Join(' ', mesh.Shared.Select(static worn => $"{worn.Kind} {worn.Name} {worn.Color}"))} shadow {mesh.CastShadow}"
            : at.Get<Particles>() is { Enabled: true } ? "particles"
            : null;
        if (look is not null)
            into.Add($"{at.Parent!.Name}/{at.Name}: {look}");
        for (int i = 0; i < at.ChildCount; i++)
            Describe(at.Child(i), into);
    }
}
