using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

public sealed class AttackModeTests : InFight
{
    const int Whirlwind = 1105;

    /// <summary>A neighbour who stands still and remembers that he was struck.</summary>
    sealed class Bystander : NeighbourEntity
    {
        public Bystander(Population world, Neighbour neighbour, Cell at) : base(world, neighbour, Wastes, at, neighbour.Strength) =>
            Id = neighbour.Id;

        public bool IsStruck { get; private set; }

        public override bool OnStruck(Session by, bool mayFlinch) => IsStruck = true;

        protected override IEnumerable<double> Behave()
        {
            yield return double.PositiveInfinity;
        }
    }

    [Theory]
    [InlineData(MainCharacterPkPattern.PkPattern_Peace, 0, "")]
    [InlineData(MainCharacterPkPattern.PkPattern_Team, 0, "guild red plain")]
    [InlineData(MainCharacterPkPattern.PkPattern_Faction, 0, "team red plain")]
    [InlineData(MainCharacterPkPattern.PkPattern_All, 0, "team guild red plain")]
    [InlineData(MainCharacterPkPattern.PkPattern_GoodOrEvil, 0, "red")]
    [InlineData(MainCharacterPkPattern.PkPattern_All, 2, "team guild red")]      // in the night battle
    public void A_sweep_strikes_only_whom_the_mode_and_the_camp_allow(MainCharacterPkPattern mode, int camp, string struck)
    {
        EnterWastes(SampleRole.Warrior);
        var all = OnServer(session =>
        {
            var (world, at) = (session.Server.Shared<Population>(), session.Of<RoleLocation>().At);
            Bystander Beside(string name, int x, int z) => new(world, session.Server.Neighbours.Find(name)!, new(at.X + x, at.Z + z));
            var around = new Dictionary<string, Bystander>
            {
                ["team"] = Beside("林疏影", 1, 0), ["guild"] = Beside("阿蛮", -1, 0), ["red"] = Beside("云无心", 0, 1), ["plain"] = Beside("石敢当", 0, -1),
            };
            session.Of<Teams>().Admit(around["team"].Neighbour);
            (around["red"].Record.pk, around["red"].Record.camp) = (100, 1);
            (around["plain"].Record.pk, around["plain"].Record.camp) = (99, 2);
            foreach (var bystander in around.Values)
                world.Add(bystander);
            // He joins the guild while he is in sight.
            world.UpdateVisibility();
            around["guild"].Neighbour.Guild = session.Of<Role>().Guild;
            session.Of<PracticeServer.Progress>().Set(Property_Type.PkState, (int)mode);
            session.Of<PracticeServer.Progress>().Set(Property_Type.CampID, camp);
            return around;
        });
        int skill = OnServer(session => session.Of<SkillBook>().Entries.First(static entry => entry.Row.Family == Whirlwind).Row.m_id);
        // Now and then somebody dodges.
        for (int cast = 0; cast < 3; cast++)
        {
            GatewayClient.Inst.Send(new c2gs_use_skill { skill_id = skill });
            Wait(6.5, frame: 0.1);
        }
        Assert.Equal(struck, string.Join(' ', all.Where(static other => other.Value.IsStruck).Select(static other => other.Key)));
        Assert.Empty(Refusals);
    }

    [Theory]
    [InlineData(Wastes, "霍去寒")]
    [InlineData(BattleGround, "神秘玩家")]
    public void The_list_of_targets_names_nobody_on_the_battle_ground(int map, string name)
    {
        EnterWastes(SampleRole.Warrior, map);
        Command($"prop {(int)Property_Type.PkState} {(int)MainCharacterPkPattern.PkPattern_All}");
        Command("duel");
        Until(static () => TargetChoice.PlayersInRange.Count > 0);
        Press("target(Button)");
        Assert.EndsWith(name, Read("SkillBar/targets/list/rows/row"));
    }

    /// <summary>The screen shows two, and he chooses the third.</summary>
    [Fact]
    public void Whoever_is_chosen_from_the_list_of_targets_is_drawn()
    {
        EnterWastes(SampleRole.Warrior);
        Command($"prop {(int)Property_Type.PkState} {(int)MainCharacterPkPattern.PkPattern_All}");
        LocallySaveFile.instance.ScreenNumLevel = 2;
        Push([.. Enumerable.Range(1, 3).Select(static id => new gs2c_look_info_player
        {
            id = id, name = $"行者{id}", leaguename = "", x = Ground.Wire(Hero.At.X + id), y = Ground.Wire(Hero.At.Z),
            hp = 9, hpmax = 9, coat = 10111,
        })]);
        Until(static () => TargetChoice.PlayersInRange.Count == 3);
        Press("target(Button)");
        Press("SkillBar/targets/行者3");
        Wait(0.2);
        Assert.True(GameGlobalData.instance.seleteCharacter is { m_info.m_ID: 3, resObj.Active: true });
    }
}
