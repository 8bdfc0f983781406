using System.Numerics;

namespace Willowgate.Tests.World;

/// <summary>One wolf of the practice server's field, from noticing the hero to its removal.</summary>
public sealed class WolfTests : InGame
{
    const int Field = 1002, GreyWolf = 2003, Notices = 5;

    /// <summary>The one that lives far from all others.</summary>
    static MonsterBase? Wolf => MonsterManager.instance.All.Where(monster => monster.m_info.m_configID == GreyWolf)
        .MinBy(monster => Vector2.Distance(new(monster.m_info.m_pos.X, monster.m_info.m_pos.Z), new(72, 46)));

    [Fact]
    public void A_wolf_notices_chases_bites_flinches_and_dies()
    {
        Enter(SampleRole.New);
        Command("task none");
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        Command($"map {Field} 88 46");
        var record = Helpers.playerData.m_info;
        long health = record.m_HP;
        Until(() => Wolf is not null);
        // From outside its sight nobody is noticed.
        Wait(2);
        Assert.Equal(health, record.m_HP);

        MonsterBase wolf = Wolf!;
        var home = Here(wolf);
        Server.Command($"place {home.X + Notices} {home.Z}");
        Until(() => wolf.m_machine.Is(CharacterStateType.SKILL_STATE));
        Until(() => record.m_HP < health);

        var bites = Here(wolf);
        Server.Command($"place {bites.X + 4} {bites.Z}");
        Until(() => wolf.m_machine.Is(CharacterStateType.MOVE_STATE) && !wolf.MovePath.IsDone);
        Server.Command("strike 5");
        Until(() => wolf.m_machine.Is(CharacterStateType.HIT_STATE));
        Until(() => wolf.m_machine.Is(CharacterStateType.MOVE_STATE));

        Server.Command("strike 500");
        Until(() => wolf.m_machine.Is(CharacterStateType.DEAD_STATE));
        Assert.Null(wolf.mBind);
        double fell = Clock.Time;
        Until(() => !wolf.IsAlive);
        Assert.InRange(Clock.Time - fell, 2, 4);
    }

    [Fact]
    public void Of_a_pack_that_pushes_at_once_only_one_moves_the_hero()
    {
        const int Digger = 2004, Pushed = 2;
        Enter(SampleRole.Warrior);
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        Command($"map {Field} 88 46");
        Until(() => GameGlobalData.instance.mapData.m_mapID == Field && !SceneHelper.bIsChangeScene);
        var stood = Hero.At;
        Command($"spawn {Digger} 10");
        Until(() => Hero.At != stood, 5);
        Wait(1);
        Assert.InRange(Hero.At.StepsTo(stood), 1, Pushed);
    }

    static Cell Here(MonsterBase wolf) => new((int)MathF.Round(wolf.m_info.m_pos.X), (int)MathF.Round(wolf.m_info.m_pos.Z));
}
