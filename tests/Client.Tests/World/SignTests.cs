using System.Numerics;

namespace Willowgate.Tests.World;

public sealed class SignTests : InWorld
{
    static readonly SignSettings s_all = new(PlayerNames: true, MonsterNames: true, Health: true, Titles: true);
    static readonly SignFacts s_plain = new() { ShowsGuilds = true, PkLow = 100, PkHigh = 300 };

    static GamePlayerInfo Bob => new()
    {
        m_objType = OBJECT_TYPE.NTYPE_PLAYER, m_name = "Bob", m_HP = 1200, m_maxHP = 1500, m_level = 45, m_career = CommonEnum.Career_Type.Warrior, m_leagueName = "松风社",
    };

    static SignView See(GameCharacterInfo who, CommonEnum.Map_Type map = default, SignFacts? facts = null) => SignView.Of(who, s_all, map, facts ?? s_plain);

    [Theory]
    [InlineData(99, false, false, false, 0, 0, "white")]
    [InlineData(100, false, false, false, 0, 0, "yellow")]
    [InlineData(300, false, false, false, 0, 0, "red")]
    [InlineData(300, true, true, false, 0, 0, "green")]     // his team comes before his guild, and both before his deeds
    [InlineData(0, false, true, false, 0, 0, "red")]
    [InlineData(0, false, false, true, 0, 0, "attacker")]
    [InlineData(300, true, true, false, 24, 1, "red")]      // camps come before all
    [InlineData(300, true, true, false, 24, 2, "blue")]
    [InlineData(300, true, false, false, 29, 2, "green")]
    public void A_name_tells_friend_from_foe(int pk, bool isTeam, bool isGuild, bool hasAttacked, int map, int camp, string colour)
    {
        var bob = Bob;
        (bob.m_pkValue, bob.m_camp) = (pk, camp);
        var seen = See(bob, (CommonEnum.Map_Type)map, s_plain with { IsTeam = isTeam, IsGuild = isGuild, HasAttacked = hasAttacked }).Colour;
        Assert.Equal(Colour(colour), seen);
    }

    static Vector4 Colour(string name) => Maths.Color(name switch
    {
        "white" => "#FFF5DE",
        "yellow" => "#FFD23C",
        "red" => "#FF8A78",
        "green" => "#8FE08A",
        "blue" => "#8CC0FF",
        _ => "#C98A4A",
    });

    [Fact]
    public void Health_reads_with_calling_and_level_and_a_beast_is_named_once_it_is_noticed()
    {
        Assert.Equal(("1200/1500/Z45", 0.8f, "<松风社>"), (See(Bob).Numbers, See(Bob).Fill, See(Bob).Guild));
        var masked = See(Bob, CommonEnum.Map_Type.AreaFight);
        Assert.Equal(("神秘玩家", ""), (masked.Name, masked.Guild));

        GameCharacterInfo wolf = new() { m_objType = OBJECT_TYPE.NTYPE_MONSTER, m_name = "狼", m_HP = 60, m_maxHP = 60 };
        Assert.Equal(("", ""), (See(wolf).Name, See(wolf).Numbers));
        var noticed = See(wolf, facts: s_plain with { IsNoticed = true });
        Assert.Equal(("狼", "60/60"), (noticed.Name, noticed.Numbers));
        wolf.m_maxHP = 0;
        Assert.Equal(0, See(wolf).Fill);
    }

    [Theory]
    [InlineData(1, false, 3, 30)]
    [InlineData(1, true, 3, 60)]      // the raging one stands between them
    [InlineData(0, false, 3, 0)]
    public void Titles_stand_one_above_the_other(int title, bool isRaging, int rankTitle, float apart)
    {
        UIBind.Register();
        var told = Player(7, 10, 10);
        told.leaguename = "";
        var unit = PlayerManager.instance.Create(7, told)!;
        (unit.m_info.m_titleID, unit.m_info.isHaveKuangbaoTitle, unit.m_info.m_rankTitleID) = (title, isRaging, rankTitle);
        Run(0.2);
        var head = unit.Owner.Below<HUDHead>()!.Owner;
        Assert.Equal(apart, head.Child("rankTitle")!.Position.Y - head.Child("m_title")!.Position.Y, 0.01f);
    }

    [Theory]
    [InlineData("names", "", "1200/1500/Z45", 1)]
    [InlineData("health", "Bob", "", 1)]
    [InlineData("titles", "Bob", "1200/1500/Z45", 0)]
    public void The_settings_hide_lines(string hidden, string name, string numbers, int title)
    {
        var bob = Bob;
        bob.m_titleID = 1;
        var settings = new SignSettings(hidden != "names", MonsterNames: true, hidden != "health", hidden != "titles");
        var seen = SignView.Of(bob, settings, default, s_plain);
        Assert.Equal((name, numbers, title), (seen.Name, seen.Numbers, seen.Title));
    }
}
