using Willowgate.PracticeServer;

namespace Willowgate.Tests.Growth;

/// <summary>What the pages promise, the practice server gives.</summary>
public sealed class GrowthEffectsTests : InGame
{
    int Attribute(int id) => OnServer(session => session.Of<PracticeServer.Progress>().Attributes.GetValueOrDefault(id));

    [Fact]
    public void Growth_raises_the_attack_and_brings_buffs_and_titles_and_blessing_drops_at_midnight()
    {
        const int UpperAttack = 7, Leech = 22, Mask = 38;
        Enter();
        // With it the suit of god pieces would raise the sums, too.
        OnServer(session => session.Of<WornItems>().TakeOff(Mask));
        int attack = Attribute(UpperAttack), leech = Attribute(Leech);
        Command("grow rebirth 3");
        Until(() => MainCharacterBuffs.instance.GetBuff(40011) is not null);
        // Two rebirths give 80, and the sample's devil adds a tenth, rounded down.
        Assert.InRange(Attribute(UpperAttack) - attack, 88, 89);
        Command("grow rebirth 5");
        Until(() => MainCharacterBuffs.instance.GetBuff(40011) is null && MainCharacterBuffs.instance.GetBuff(40012) is not null);

        Command("roll win");
        QieGe.SendNpcOptMsg(NpcOperation.TrainDevil, "1");
        QieGe.SendNpcOptMsg(NpcOperation.BuyRage, "");
        Until(() => UTitleData.instance.HaveTitleList.ContainsKey(11));
        Assert.Equal(leech + 100, Attribute(Leech));

        Command("day 6");
        Until(() => Helpers.PlayerInfo.blessingVal == 1220);
    }

    /// <summary>It takes ten levels, and what they gave.</summary>
    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    [InlineData(3)]
    public void Each_rebirth_leaves_its_hero_stronger_at_once(int career)
    {
        Enter(SampleRole.New);
        OnServer(session => session.Of<Role>().Career = career);
        foreach (var row in ReincarnationDefManager.data.Values)
        {
            Command($"level {row.m_player_level}");
            OnServer(session => Assert.True(session.Give(Goods.Parse(row.m_consume))));
            var before = Strength();
            GatewayClient.Inst.Send(new c2gs_zhuan_sheng { type = (int)NpcValue.Rebirth });
            Until(() => Helpers.PlayerInfo.m_reinLev == row.m_level);
            Assert.All(Strength().Zip(before), pair => Assert.True(pair.First > pair.Second, $"{pair.Second} became {pair.First}"));
        }

        // Power, life, the attacks of his career and the defences.
        int[] Strength() => OnServer(session =>
        {
            var progress = session.Of<PracticeServer.Progress>();
            int lowerAttack = 4 + 2 * career;
            return (int[])[progress.Power, .. ((int[])[2, lowerAttack, lowerAttack + 1, 12, 36, 13, 37]).Select(id => progress.Attributes[id])];
        });
    }

    [Fact]
    public void Equipment_that_waits_for_the_rebirth_is_offered_with_it()
    {
        const int Sword = 10217;
        Enter(SampleRole.New);
        Array.ForEach(["task none", "level 100", $"give {Sword}", "give 40001 2", "money 1 20000"], Command);
        Wait(11, frame: 0.1);
        Assert.False(IsOpen<UIEquipmentTips>());
        GatewayClient.Inst.Send(new c2gs_zhuan_sheng { type = (int)NpcValue.Rebirth });
        Until(IsOpen<UIEquipmentTips>, 5);
        Assert.Contains(ItemDefManager.data[Sword].m_name, Read(nameof(UIEquipmentTips)), StringComparison.Ordinal);
    }

    [Fact]
    public void Souls_act_once_in_their_cooldown()
    {
        const int ShieldBuff = 40007;
        Enter();
        OnServer(session =>
        {
            var (fights, world) = (session.Server.Shared<Fights>(), session.Server.Shared<Population>());
            var row = MonsterPropertyDefManager.data.Values.MaxBy(monster => monster.m_hp)!;
            var place = session.Of<RoleLocation>();
            var skill = session.Of<SkillBook>().Entries.First(entry => entry.Row.IsPlainAttack).Row;
            WildMonster first = new(world, place.Map, place.At, row, respawnSeconds: 0), second = new(world, place.Map, place.At, row, respawnSeconds: 0);
            foreach (var monster in (WildMonster[])[first, second])
                while (monster.Health == monster.MaxHealth)
                    fights.Strike(session, monster, skill);
            Assert.Equal((1L, 0L), (first.Conditions >> ConditionBit.Slowed & 1, second.Conditions));

            // In the same step as the blow: with time in between, the hero may drink a potion.
            var progress = session.Of<PracticeServer.Progress>();
            progress.Set(Property_Type.Hp, progress.MaxHealth / 5);
            fights.Hurt(session, first, skill, attack: 1, time: 0);
        });
        Until(() => MainCharacterBuffs.instance.GetBuff(ShieldBuff) is not null);
    }
}
