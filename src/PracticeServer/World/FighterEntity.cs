namespace Willowgate.PracticeServer;

/// <summary>What a fighter stands, and what a blow of 100 % takes: before the target's defence, or in spite of it.</summary>
readonly record struct FighterStrength(int Health, int Attack, bool IgnoresDefence = false);

/// <summary>A neighbour who casts the skills of his career at roles.</summary>
abstract class FighterEntity : PlayerEntity
{
    const int DefenceId = (int)Attribute_Type.Phy_Defen;

    readonly FighterStrength _strength;
    readonly Dictionary<int, double> _readyAt = [];

    protected FighterEntity(Population world, Neighbour neighbour, int map, Cell at, FighterStrength strength) : base(world, map, at)
    {
        (Neighbour, Speed, _strength) = (neighbour, 400, strength);
        Health = MaxHealth = strength.Health;
    }

    public Neighbour Neighbour { get; }

    public override bool CanBeFought => Health > 0;

    protected double ReadyAt(SkillDef skill) => _readyAt.GetValueOrDefault(skill.m_id);

    /// <summary>The blow lands after the skill's delay, unless he falls before.</summary>
    protected void Strike(Session target, SkillDef skill, long time)
    {
        _readyAt[skill.m_id] = World.Now + skill.m_cd / 1000.0;
        World.Broadcast(this, new gs2c_use_skill { casterid = Id, skillid = skill.m_id, targetid = target.Role, time = time });
        target.After(skill.m_delay_hurt / 1000.0, now =>
        {
            int spared = _strength.IgnoresDefence ? now.Of<Progress>().Attributes.GetValueOrDefault(DefenceId) : 0;
            if (CanBeFought)
                World.Fights.Hurt(now, this, skill, spared + _strength.Attack * skill.m_powerPercent / 100, time);
        });
    }
}
