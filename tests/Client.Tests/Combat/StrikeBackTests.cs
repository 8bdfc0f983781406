using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

/// <summary>What players and bosses do when the hero attacks them.</summary>
public sealed class StrikeBackTests : InGame
{
    const int NightBattle = 73, Distance = 5, Far = 25;

    [Theory]
    [InlineData(0)]
    [InlineData(NightBattle)]
    public void A_player_who_is_attacked_fights_until_his_attacker_is_gone(int activity)
    {
        Enter(SampleRole.Mage);
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        if (activity != 0)
        {
            OnServer(session => session.Of<ActivityVisit>().Join(activity));
            Settle();
        }
        var other = OnServer(session => session.Server.Shared<Population>().Entities.OfType<NeighbourEntity>()
            .First(player => player.Map == session.Of<RoleLocation>().Map && IsWayOpen(player)));
        Place(Near(other));
        int health = Health;
        Wait(5, frame: 0.1);
        Assert.Equal(health, Health);

        OnServer(session => session.Server.Shared<Fights>().Strike(session, other, 1));
        Until(() => Health < health, 5);
        int left = Health;
        Until(() => Health < left, 5);

        Place(other.Home with { X = other.Home.X + (other.Home.X > Far ? -Far : Far) });
        Wait(1);
        left = Health;
        Wait(25, frame: 0.1);
        Assert.True(Health >= left);
        Assert.InRange(Ground.Steps(other.At, other.Home), 0, 3);

        // When the hero comes back, the fight does not begin again.
        Place(Near(other));
        left = Health;
        Wait(20, frame: 0.1);
        Assert.True(Health >= left);

        static Cell Near(NeighbourEntity player) => player.Home with { X = player.Home.X + Distance };

        // He finds no way around a house, and does not fight in a safe area.
        static bool IsWayOpen(NeighbourEntity player) => Enumerable.Range(0, Distance + 1)
            .Select(step => player.Home with { X = player.Home.X + step })
            .All(cell => Ground.IsFree(player.Map, cell) && !Fights.IsSafe(player.Map, cell));
    }

    [Fact]
    public void A_boss_in_a_wall_of_fire_comes_for_the_mage()
    {
        const int EmptyMap = 1006, Boss = 80003, FireWall = 120601;
        Enter(SampleRole.Mage);
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        Command($"map {EmptyMap}");
        Command($"spawn {Boss}");
        var boss = OnServer(session => session.Server.Shared<Population>().Entities.OfType<WildMonster>().Last(monster => monster.Row.m_id == Boss));
        Place(boss.Home with { X = boss.Home.X - 6 });
        int health = Health;
        Wait(3, frame: 0.1);
        Assert.Equal(health, Health);

        var skill = MainCharacterSkills.instance.Find(FireWall)!;
        Press($"SkillBar/slot{skill.m_slotIndexAllShow}");
        PressWorld(MonsterManager.instance.All.Single(unit => unit.m_info.m_configID == Boss).Owner.Position);
        Until(() => boss.Health < boss.MaxHealth, 3);
        Until(() => Health < health, 10);
    }

    int Health => OnServer(session => session.Of<PracticeServer.Progress>().Health);

    void Place(Cell cell)
    {
        var free = OnServer(session => MapGrids.FreeCellNear(session.Of<RoleLocation>().Map, cell));
        Command($"place {free.X} {free.Z}");
    }
}
