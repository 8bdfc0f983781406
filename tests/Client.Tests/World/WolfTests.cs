using System.Numerics;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.World;

/// One wolf of the practice server's field, from noticing the hero to its removal.
public sealed class WolfTests : WithPopulation
{
    const int Field = 1002, GreyWolf = 2003, Notices = 5;

    /// The one that lives far from all others.
    static MonsterBase? Wolf => MonsterManager.instance.All.Where(monster => monster.m_info.m_configID == GreyWolf)
        .MinBy(monster => Vector2.Distance(new(monster.m_info.m_pos.X, monster.m_info.m_pos.Z), new(72, 46)));

    [Fact]
    public void A_wolf_notices_chases_bites_flinches_and_dies()
    {
        var hero = StandingHero.At(72, 46);
        hero.m_info.m_HP = hero.m_info.m_maxHP = 180;
        Assert.True(Result(Road.Reach(1)));
        RoleLocation place = null!;
        Server.Invoke(() => (place = Server.Sessions.Single(session => session.IsGame).Of<RoleLocation>()).Arrive(Field, new(88, 46)));
        StepUntil(() => Wolf is not null);
        // From outside its sight nobody is noticed.
        for (int i = 0; i < 60; i++)
            Step();
        Assert.Equal(180, hero.m_info.m_HP);

        MonsterBase wolf = Wolf!;
        var home = Here(wolf);
        Server.Invoke(() => place.At = new(home.X + Notices, home.Z));
        StepUntil(() => wolf.m_machine.Is(CharacterStateType.SKILL_STATE));
        StepUntil(() => hero.m_info.m_HP < 180);

        var bites = Here(wolf);
        Server.Invoke(() => place.At = new(bites.X, bites.Z - 6));
        StepUntil(() => wolf.m_machine.Is(CharacterStateType.MOVE_STATE) && !wolf.MovePath.IsDone);
        Server.Command("strike 5");
        StepUntil(() => wolf.m_machine.Is(CharacterStateType.HIT_STATE));
        StepUntil(() => wolf.m_machine.Is(CharacterStateType.MOVE_STATE));

        Server.Command("strike 500");
        StepUntil(() => wolf.m_machine.Is(CharacterStateType.DEAD_STATE));
        Assert.Null(wolf.mBind);
        double fell = Clock.Time;
        StepUntil(() => !wolf.IsAlive);
        Assert.InRange(Clock.Time - fell, 2, 4);
    }

    static Cell Here(MonsterBase wolf) => new((int)MathF.Round(wolf.m_info.m_pos.X), (int)MathF.Round(wolf.m_info.m_pos.Z));
}
