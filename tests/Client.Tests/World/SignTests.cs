using System.Numerics;

namespace Willowgate.Tests.World;

public sealed class HeroSignTests : InGame
{
    /// <summary>As with a better armour.</summary>
    [Fact]
    public void A_new_maximum_of_health_shows_over_the_heros_head()
    {
        Enter();
        Push(new gs2c_player_fight_property { element_properity = { new() { id = (int)Attribute_Type.Max_Health, value = 20000 } } });
        Wait(0.1);
        Assert.Contains("/20000/", Driver.Read(Hero.Owner.Below<HUDHead>()!.Owner), StringComparison.Ordinal);
    }
}

public sealed class SignTests : InWorld
{
    static readonly SignSettings s_all = new(PlayerNames: true, MonsterNames: true, Health: true, Levels: true, Titles: true);
    static readonly SignContext s_plain = new() { ShowsGuilds = true, PkLow = 100, PkHigh = 300 };

    static GamePlayerInfo Bob => new()
    {
        m_objType = OBJECT_TYPE.NTYPE_PLAYER, m_name = "Bob", m_HP = 1200, m_maxHP = 1500, m_level = 45,
        m_career = CommonEnum.Career_Type.Warrior, m_leagueName = "松风社",
    };

    static SignView See(GameCharacterInfo who, Map_Type map = default, SignContext? context = null) =>
        SignView.Of(who, s_all, map, context ?? s_plain);

    [Theory]
    [InlineData(99, false, false, false, 0, 0, "white")]
    [InlineData(100, false, false, false, 0, 0, "yellow")]
    [InlineData(300, false, false, false, 0, 0, "red")]
    [InlineData(300, true, true, false, 0, 0, "green")]     // team colour wins over guild colour, and both over the PK value
    [InlineData(0, false, true, false, 0, 0, "red")]
    [InlineData(0, false, false, true, 0, 0, "attacker")]
    [InlineData(300, true, true, false, 24, 1, "red")]      // camp colours win over all
    [InlineData(300, true, true, false, 24, 2, "blue")]
    [InlineData(300, true, false, false, 29, 2, "green")]
    public void The_name_colour_follows_camp_team_guild_and_PK_value(int pk, bool isTeam, bool isGuild, bool hasAttacked, int map, int camp, string colour)
    {
        var bob = Bob;
        (bob.m_pkValue, bob.m_camp) = (pk, camp);
        var seen = See(bob, (Map_Type)map, s_plain with { IsTeam = isTeam, IsGuild = isGuild, HasAttacked = hasAttacked }).Colour;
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

    [Theory]
    [InlineData(OBJECT_TYPE.NTYPE_PLAYER, 1, 1200, 1500, "1200/1500/Z45", 0.8f)]
    [InlineData(OBJECT_TYPE.NTYPE_PLAYER, 2, 1200, 1500, "1200/1500/F45", 0.8f)]
    [InlineData(OBJECT_TYPE.NTYPE_PLAYER, 3, 1500, 1500, "1500/1500/D45", 1)]
    [InlineData(OBJECT_TYPE.NTYPE_PLAYER, 4, 0, 1500, "0/1500/45", 0)]
    [InlineData(OBJECT_TYPE.NTYPE_MONSTER, 0, 1200, 1500, "1200/1500", 0.8f)]
    [InlineData(OBJECT_TYPE.NTYPE_PET, 0, 60, 0, "60/0", 0)]        // no maximum: an empty bar
    public void The_health_line_shows_career_and_level(OBJECT_TYPE kind, int career, int health, int most, string text, float fill)
    {
        var bob = Bob;
        bob.m_objType = kind;
        bob.m_career = (CommonEnum.Career_Type)career;
        bob.m_HP = health;
        bob.m_maxHP = most;
        var seen = See(bob, context: s_plain with { IsNoticed = true });
        Assert.Equal((text, true, fill), (seen.Numbers, seen.HasBar, seen.Fill));
    }

    [Fact]
    public void A_hidden_name_leaves_no_badges_behind()
    {
        var bob = Bob;
        (bob.m_vipLevel, bob.m_jobLev) = (3, 2);
        var seen = SignView.Of(bob, s_all with { PlayerNames = false }, default, s_plain);
        Assert.Equal(("", "", 0), (seen.Name, seen.Vip, seen.Job));
        Assert.Equal(("03", 2), (See(bob).Vip, See(bob).Job));
    }

    [Fact]
    public void A_monster_shows_its_name_once_it_was_hit()
    {
        UIBind.Register();
        var dummy = MonsterManager.instance.Create(8, Monster(8, 10, 10, 401052))!;
        Run(0.2);
        var head = dummy.Owner.Below<HUDHead>()!.Owner;
        Assert.Equal("", head.Child("m_name")!.Get<Label>()!.Text);
        dummy.OnShowDamage(35, false);
        Assert.Equal("练功师", head.Child("m_name")!.Get<Label>()!.Text);

        // The damage board shows until the hits stop.
        var board = dummy.Owner.Below<DamageBoard>()!.Owner;
        dummy.OnShowDamage(45, false);
        Run(1.1);
        Assert.Equal(("80", "40.00/秒,战斗时间2", "1.00次/秒"),
            (board.Child("allDamages")!.Get<Label>()!.Text, board.Child("averageDamages")!.Get<Label>()!.Text, board.Child("attTimes")!.Get<Label>()!.Text));
        Run(6);
        Assert.False(board.Active);
    }

    [Fact]
    public void An_attackers_name_is_coloured_while_the_condition_lasts()
    {
        UIBind.Register();
        var unit = PlayerManager.instance.Create(7, Player(7, 10, 10))!;
        Run(0.2);
        var name = unit.Owner.Below<HUDHead>()!.Owner.Child("m_name")!.Get<Label>()!;
        unit.SwitchState(GameDefaultSet.ATTACK_COLORCHANGE_STATE);
        Assert.Equal(Colour("attacker"), name.Color);
        unit.SwitchState(0);
        Assert.Equal(Colour("white"), name.Color);
    }

    /// <summary>Markup in a name would let a player write in any colour, or nothing at all.</summary>
    [Fact]
    public void A_name_is_not_parsed_as_markup()
    {
        UIBind.Register();
        var told = Player(7, 10, 10);
        (told.leaguename, told.name) = ("[00ff00]社[-]", "[ff0000]Bob[-]");
        var unit = PlayerManager.instance.Create(7, told)!;
        Run(0.2);
        var head = unit.Owner.Below<HUDHead>()!.Owner;
        foreach (var (line, text) in (ReadOnlySpan<(string, string)>)[("m_name", "[ff0000]Bob[-]"), ("m_facName", "<[00ff00]社[-]>")])
        {
            var shown = head.Child(line)!.Get<Label>()!;
            int width = shown.Width;
            (shown.Markup, shown.Text) = (true, Markup.Literal(text));
            Assert.Equal(width, shown.Width);
            shown.Text = text;
            Assert.True(shown.Width < width);
        }
    }

    /// <summary>Title, raging title, title of a ranking, title of an office, and how high each stands over the first.</summary>
    [Theory]
    [InlineData(1, false, 3, 2, "0 30 30 60")]
    [InlineData(1, true, 3, 2, "0 30 60 90")]
    [InlineData(0, false, 3, 0, "0 0 0 30")]
    [InlineData(0, false, 0, 0, "0 0 0 0")]
    public void Titles_stand_one_above_the_other(int title, bool isRaging, int rankTitle, int funcTitle, string heights)
    {
        UIBind.Register();
        var unit = PlayerManager.instance.Create(7, Player(7, 10, 10))!;
        unit.m_info.m_titleID = title;
        unit.m_info.isHaveKuangbaoTitle = isRaging;
        unit.m_info.m_rankTitleID = rankTitle;
        unit.m_info.m_funcTitleID = funcTitle;
        Run(0.2);
        var titles = unit.Owner.Below<HUDHead>()!.Owner.Child("titles")!;
        float first = titles.Child("m_title")!.Position.Y;
        Assert.Equal(heights,
            string.Join(' ', new[] { "m_title", "kuangbaoTitle", "rankTitle", "funcTitle" }
                .Select(name => MathF.Round(titles.Child(name)!.Position.Y - first))));
    }

    [Fact]
    public void The_map_sets_how_high_signs_stand()
    {
        UIBind.Register();
        float[] heights = [.. new[] { 0, 0.5f }.Select(static (height, index) =>
        {
            MapFactorDefManager.Load(new MapFactorDef { m_id = 1, m_mapBaseGridZ = 32, m_cameraAngle = 30, m_modelUIHeight = height });
            Define.MapFactorInit(1);
            var unit = PlayerManager.instance.Create(index, Player(index, 10, 10))!;
            Run(0.2);
            return Vector3.Dot(unit.Owner.Below<HUDHead>()!.Owner.Parent!.Position, Space.Up);
        })];
        Assert.Equal(0.5f, heights[1] - heights[0], 4);
    }

    [Theory]
    [InlineData("nothing", "Bob", "1200/1500/Z45", true, 1, "狼")]
    [InlineData("names", "", "1200/1500/Z45", true, 1, "狼")]
    [InlineData("beasts", "Bob", "1200/1500/Z45", true, 1, "")]
    [InlineData("health", "Bob", "", false, 1, "狼")]
    [InlineData("levels", "Bob", "", true, 1, "狼")]
    [InlineData("titles", "Bob", "1200/1500/Z45", true, 0, "狼")]
    public void The_settings_hide_lines(string hidden, string name, string numbers, bool hasBar, int title, string beast)
    {
        var bob = Bob;
        bob.m_titleID = 1;
        GameCharacterInfo wolf = new() { m_objType = OBJECT_TYPE.NTYPE_MONSTER, m_name = "狼", m_HP = 60, m_maxHP = 60 };
        var settings = new SignSettings(hidden != "names", hidden != "beasts", hidden != "health", hidden != "levels", hidden != "titles");
        var seen = SignView.Of(bob, settings, default, s_plain);
        Assert.Equal((name, numbers, hasBar, title), (seen.Name, seen.Numbers, seen.HasBar, seen.Title));
        Assert.Equal(beast, SignView.Of(wolf, settings, default, s_plain with { IsNoticed = true }).Name);
    }

    [Fact]
    public void Anonymous_maps_hide_names_titles_and_badges()
    {
        var bob = Bob;
        (bob.m_titleID, bob.m_jobLev, bob.isDonated) = (1, 2, true);
        var masked = See(bob, Map_Type.AreaFight);
        Assert.Equal(("神秘玩家", 0, 0, false), (masked.Name, masked.Title, masked.Job, masked.HasDonated));

        GameCharacterInfo deer = new() { m_objType = OBJECT_TYPE.ACCOMPANY, m_name = "踏云仙鹿", petOwnerName = bob.m_name };
        Assert.Equal("踏云仙鹿\n神秘玩家", See(deer, Map_Type.AreaFight).Name);
        Assert.Equal("踏云仙鹿\nBob", See(deer).Name);
    }
}
