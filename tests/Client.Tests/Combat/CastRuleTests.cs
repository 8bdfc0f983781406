using System.Numerics;

namespace Willowgate.Tests.Combat;

public sealed class CastRuleTests : ClientTest
{
    [Theory]
    [InlineData(110101, true, 2, 2, CastStep.Cast)]
    [InlineData(110101, true, 1, 2, CastStep.Approach)]     // no line
    [InlineData(110101, true, 3, 0, CastStep.Approach)]
    [InlineData(100101, true, 0, 0, CastStep.Approach)]     // on the enemy's cell
    [InlineData(120201, false, 1, 6, CastStep.Cast)]
    [InlineData(120601, false, 0, 0, CastStep.Cast)]        // the ground at his feet
    [InlineData(120601, false, 7, 0, CastStep.Approach)]
    public void Reach_decides_between_casting_and_approaching(int skill, bool isWarrior, int x, int z, CastStep step) =>
        Assert.Equal(step, CastPlan.For(new()
        {
            Row = SkillDefManager.GetDataByID(skill)!, IsAllowed = true, IsWarrior = isWarrior, Hero = new(1, new(10, 10)), Enemy = new(2, new(10 + x, 10 + z)),
        }).Step);

    [Theory]
    [InlineData(3, 0, 3, "", "0,0")]
    [InlineData(3, 0, 3, "0,0", "0,-3")]
    [InlineData(4, -2, 3, "", "1,-2")]
    [InlineData(4, -2, 3, "1,-2", "1,-5")]
    [InlineData(9, 9, 2, "", "7,7")]
    [InlineData(0, 0, 1, "", "0,-1")]
    public void The_attack_spot_is_on_his_side_if_that_is_free(int x, int z, int reach, string taken, string expected)
    {
        static string Text(Cell? cell) => $"{cell?.X},{cell?.Z}";
        Assert.Equal(expected, Text(AttackSpot.Find(default, new(x, z), reach, cell => Text(cell) != taken)));
        Assert.Null(AttackSpot.Find(default, new(x, z), reach, _ => false));
    }

    [Theory]
    [InlineData(100101, 0, 0, 0.5f, 0.5f)]
    [InlineData(100101, 50, 1000, 0.4f, 0.4f)]
    [InlineData(100101, 9000, 0, 0.3f, 0.3f)]      // the floor
    [InlineData(110201, 100, 0, 0.5f, 3)]          // its cooldown does not follow
    public void Attack_speed_shortens_casts_and_some_cooldowns(int skill, float milliseconds, int share, float seconds, float cooldown)
    {
        var times = CastTimes.Of(SkillDefManager.GetDataByID(skill)!, new(milliseconds, share));
        Assert.Equal(seconds, times.Seconds, 3);
        Assert.Equal(cooldown, times.CooldownSeconds, 3);
    }

    [Theory]
    [InlineData(30121, "心神安宁，还剩2小时5分钟。")]
    [InlineData(30122, "击败怪物的经验提高50%，还剩2小时5分钟。")]
    public void A_buff_names_its_time_and_strength(int id, string text) =>
        Assert.Equal(text, UIBuffInfoPanel.Describe(new(id, 7530, 9000) { param = "50" }));

    [Fact]
    public void An_effect_returns_to_the_pool_of_its_name_and_class()
    {
        var effects = EffectManager.instance;
        var first = effects.Play<DirEffectEX>("hit_steel")!;
        first.AutoRemoveByLoopOnce();
        Assert.NotNull(effects.Play<TargetEffect>("hit_steel"));
        for (int i = 0; i < 30; i++)
            App.Step(1 / 30.0);
        Assert.Same(first, effects.Play<DirEffectEX>("hit_steel"));
        Assert.Null(effects.Play<PosEffect>(""));
    }

    [Fact]
    public void A_cell_burns_in_the_older_wall_only()
    {
        PosEffect Light(int x)
        {
            var wall = EffectManager.instance.Play<PosEffect>("huoqiangshu")!;
            wall.Init(SkillDefManager.GetDataByID(120601)!, 0, Vector3.Zero, Vector3.Zero, new(x, 5));
            return wall;
        }
        PosEffect[] walls = [Light(5), Light(6), Light(3), Light(5)];
        Assert.Equal([5, 3, 4, 0], walls.Select(wall => wall.Owner.Below<HotWallEffect>()!.effect_all.Count(part => part.Active)));
        walls[3].Remove();
        Assert.True(EffectManager.instance.IsExistHotWallEffectPos(new(5, 5)));
        EffectManager.instance.Remove();
        Assert.False(EffectManager.instance.IsExistHotWallEffectPos(new(5, 5)));
    }

    /// <summary>A covered figure hides the particles on it.</summary>
    [Fact]
    public void An_effect_that_was_hidden_with_a_figure_is_seen_the_next_time()
    {
        var figure = new SceneObject("figure").Add<PlayerMeshControl>();
        for (int i = 0; i < 2; i++)
        {
            var effect = EffectManager.instance.Play<DirEffectEX>("hit_steel")!;
            Assert.True(effect.Owner.Below<Particles>()!.Enabled);
            effect.LockMesh(figure.Owner);
            figure.SwitchMaterial(true, again: false, kind: 1);
            effect.Remove();
            figure.SwitchMaterial(false, again: false, kind: 1);
        }
    }
}
