using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

/// <summary>Random steering, presses, pushes, stuns and lag. MINUTES in the environment makes a run longer than its usual one.</summary>
public sealed class FightEnduranceTests : InFight
{
    /// <summary>A change of map would rightly drop the reports that still wait.</summary>
    const int MapWithoutDoors = 1006;

    static readonly Key[] s_keys = [Key.Left, Key.Right, Key.Up, Key.Down];

    [Theory]
    [InlineData(SampleRole.Warrior, 20)]
    [InlineData(SampleRole.Warrior, 60)]
    [InlineData(SampleRole.Mage, 20)]
    [InlineData(SampleRole.Mage, 60)]
    [InlineData(SampleRole.Taoist, 20)]
    [InlineData(SampleRole.Taoist, 60)]
    public void Each_report_is_shown_once_and_both_sides_agree_where_he_stands(SampleRole role, int rate)
    {
        EnterWastes(role, MapWithoutDoors);
        LocallySaveFile.instance.ShowAutoDoubleHit = true;
        var (random, home, frame) = (new Random(rate + (int)role), Hero.At, 1.0 / rate);
        var shown = new List<object>();
        SkillUseCheckManager.instance.Shown += (_, _, targets) => shown.Add(targets);
        int Reports() => Server.Record.Count(gs2c_skill_effect.Id) + Server.Record.Count(gs2c_role_effect.Id);
        int before = Reports();
        Spawn(Dummy);
        double minutes = double.TryParse(Environment.GetEnvironmentVariable("MINUTES"), out double asked) ? asked : 1;
        for (double end = Clock.Time + minutes * 60; Clock.Time < end;)
        {
            Command($"place {home.X} {home.Z}");
            Command("health 100%");
            Command("mana 100%");
            for (int i = 0; i < 30; i++)
            {
                Disturb(random);
                Wait(random.NextDouble() * 0.5, frame);
            }
            Array.ForEach(s_keys, key => Fake.Hold(key, false));
            Step(frame);
            Hero.Stop(-1, -1);
            // A mage may still shield himself.
            Wait(2.5, frame);
            Assert.False(IsCasting || Hero.FsmMachine.Is(CharacterStateType.PUSH_MOVE_STATE));
            Assert.Null(Hero.Next);
            Assert.Equal(OnServer(session => session.Of<RoleLocation>().At), Hero.At);
            Assert.Equal(Define.CellToWorld(Hero.At), Hero.Owner.Position);
        }
        Until(() => shown.Count == Reports() - before, 10);
        Assert.Equal(shown.Count, shown.Distinct().Count());
        Assert.True(shown.Count > minutes * 15, $"{shown.Count} reports");
    }

    void Disturb(Random random)
    {
        switch (random.Next(14))
        {
            case 0: Fake.Hold(s_keys[random.Next(4)], true); break;
            case 1 or 2: Array.ForEach(s_keys, key => Fake.Hold(key, false)); break;
            case 3:
                var way = new Cell(random.Next(-1, 2), random.Next(-1, 2));
                OnServer(session => Fights.PushRole(session, 0, 900102, way));
                break;
            case 4 when random.Next(3) == 0: Command("buff 30118 1"); break;
            case 5: Command($"lag {random.Next(500)}"); break;
            case 6: Command("hit 3 0"); break;
            default:
                HeroCasts.instance.Press(random.Next(2) * random.Next(9));
                ClickCheck.instance.clickMapPos = Hero.At;
                UIEventManager.instance.OnEvent(UIEventEnum.PlaceChosen);
                break;
        }
    }
}
