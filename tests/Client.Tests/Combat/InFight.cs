using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

/// <summary>The hero on open ground in the wastes, with a record of all numbers and refusals.</summary>
public abstract class InFight : InGame
{
    /// <summary>The dummy has endless health and never moves.</summary>
    protected const int Dummy = 401052, Wastes = 30001, BattleGround = 1004;

    protected List<(string Text, long Unit)> Numbers { get; } = [];
    protected List<string> Refusals { get; } = [];

    protected static MainCharacterSkills Skills => MainCharacterSkills.instance;
    protected static bool IsCasting => Hero.FsmMachine.Is(CharacterStateType.SKILL_STATE);

    protected void EnterWastes(SampleRole role, int map = Wastes)
    {
        Enter(role);
        Command($"map {map}");
        Until(() => GameGlobalData.instance.mapData.m_mapID == map && !SceneHelper.bIsChangeScene);
        HUDText.instance.Added += (number, unit) => Numbers.Add((number.Text, unit));
        ServerPrinted += line =>
        {
            if (line.Contains("is refused", StringComparison.Ordinal))
                Refusals.Add(line);
        };
        Wait(0.5);
    }

    /// <summary>For tests of single casts: with these switches off he casts only what he is told to.</summary>
    protected static void SwitchOffRepeats()
    {
        var save = LocallySaveFile.instance;
        save.ShowAutoDoubleHit = save.ShowAutoBeatBack = save.AutoMoFaDun = false;
    }

    /// <summary>A monster on the cell at his right.</summary>
    protected MonsterBase Spawn(int row)
    {
        var known = MonsterManager.instance.All.ToHashSet();
        Command($"spawn {row}");
        Until(() => MonsterManager.instance.All.Except(known).Any(monster => monster.m_info.m_configID == row && monster.mBind is not null));
        return MonsterManager.instance.All.Except(known).First(monster => monster.m_info.m_configID == row);
    }

    protected void StepAside(int x, int z)
    {
        Command($"place {Hero.At.X + x} {Hero.At.Z + z}");
        Wait(0.4);
    }

    protected static string Button(int slot) => slot == 0 ? "SkillBar/attack" : $"SkillBar/slot{slot}";

    protected static int SlotOf(int family) => Skills.AllShowSlot.ToList().FindIndex(id => id / 100 == family);
}
