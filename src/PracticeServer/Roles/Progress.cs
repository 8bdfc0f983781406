namespace Willowgate.PracticeServer;

/// <summary>A role's level, experience, health, mana, attributes and power. Every change is sent to the client.</summary>
public sealed class Progress : RoleState
{
    public const int MaxLevel = 100;

    internal const int MaxHealthId = (int)Attribute_Type.Max_Health;

    const int MaxManaId = (int)Attribute_Type.Max_Mana, UsualReason = 1;

    /// <summary>These two count for the lower and the upper attack of all three careers.</summary>
    internal const int AnyLowerAttackId = (int)Attribute_Type.mingongmodao, AnyUpperAttackId = (int)Attribute_Type.maxgongmodao;

    /// <summary>The lower and the upper attack of each career.</summary>
    internal static readonly int[] AttackIds = [.. Enumerable.Range((int)Attribute_Type.Min_PhyAttack, 6)];

    /// <summary>For a server without tables.</summary>
    static readonly PlayerPropertyDef s_defaultRow = new() { m_hp = 180, m_mp = 60 };

    readonly Dictionary<string, (int Id, int Value)[]> _bonuses = [];
    readonly Dictionary<string, (int Id, double Percent)[]> _percentBonuses = [];
    readonly Dictionary<Property_Type, long> _others = [];
    Dictionary<int, int>? _attributes;
    int _extraPower;
    bool _changesTogether;

    /// <summary>Null while full.</summary>
    int? _health, _mana;

    /// <summary>The level, an attribute or the power has changed.</summary>
    public event Action? Changed;

    public int Level { get; internal set; } = 1;
    public long Experience { get; private set; }

    /// <summary>What is still missing for the highest level.</summary>
    public long ExperienceToTop => Enumerable.Range(Level, MaxLevel - Level)
        .Sum(static level => (long)(PlayerExpDefManager.GetDataByID(level)?.m_exp ?? 0)) - Experience;
    public int Health => Math.Min(_health ?? MaxHealth, MaxHealth);
    public int Mana => Math.Min(_mana ?? MaxMana, MaxMana);
    public int MaxHealth => Attributes.GetValueOrDefault(MaxHealthId);
    public int MaxMana => Attributes.GetValueOrDefault(MaxManaId);
    public int Power => PowerOf(Attributes) + _extraPower;

    /// <summary>By the ids of `AttributeDef`: what career and level give, and all bonuses.</summary>
    public IReadOnlyDictionary<int, int> Attributes => _attributes ??= SumAttributes();

    public long this[Property_Type property] => property switch
    {
        Property_Type.Level => Level,
        Property_Type.Exp => Experience,
        Property_Type.Hp => Health,
        Property_Type.Mp => Mana,
        Property_Type.Coin => Session.Of<Purse>()[Purse.Coin],
        Property_Type.FightPower => Power,
        _ => _others.GetValueOrDefault(property),
    };

    /// <summary>What a career has at a level, without bonuses.</summary>
    public static Dictionary<int, int> BaseAttributes(int career, int level)
    {
        var row = PlayerPropertyDefManager.data.Values.FirstOrDefault(row => row.m_career == career && row.m_level == level)
            ?? s_defaultRow;
        return new Dictionary<Attribute_Type, int>
        {
            [Attribute_Type.Max_Health] = row.m_hp, [Attribute_Type.Max_Mana] = row.m_mp,
            [Attribute_Type.Min_PhyAttack] = row.m_phy_attack_bottom, [Attribute_Type.Max_PhyAttack] = row.m_phy_attack_top,
            [Attribute_Type.Min_MagAttack] = row.m_magic_attack_bottom, [Attribute_Type.Max_MagAttack] = row.m_magic_attack_top,
            [Attribute_Type.Min_TasAttack] = row.m_dow_attack_bottom, [Attribute_Type.Max_TasAttack] = row.m_dow_attack_top,
            [Attribute_Type.Phy_Defen] = row.m_phy_defence, [Attribute_Type.Max_Phy_Defen] = row.m_phy_defence_top,
            [Attribute_Type.Mag_Defen] = row.m_magic_defence, [Attribute_Type.Max_Mag_Defen] = row.m_magic_defence_top,
            [Attribute_Type.Hit_Rate] = row.m_hit, [Attribute_Type.Lose_Rata] = row.m_dodge,
            [Attribute_Type.Pick_Radius] = row.m_pick_radius,
        }.ToDictionary(static entry => (int)entry.Key, static entry => entry.Value);
    }

    /// <summary>As the client counts what a piece of equipment is worth.</summary>
    public static int PowerOf(IReadOnlyDictionary<int, int> attributes) =>
        attributes.Sum(static attribute => attribute.Value * (AttributeDefManager.GetDataByID(attribute.Key)?.m_fight ?? 0))
            + (int)AttributeDefManager.ExtraPower(type => attributes.GetValueOrDefault((int)type));

    /// <summary>Sets a property, within its limits. A power that is set continues to follow attribute changes from that value.</summary>
    public void Set(Property_Type property, long value)
    {
        switch (property)
        {
            case Property_Type.Level:
                SetLevel((int)Math.Clamp(value, 1, MaxLevel));
                return;
            case Property_Type.Exp:
                Experience = Math.Max(value, 0);
                SendSurely(new gs2c_exp_changed { change_reason = UsualReason, value = Experience });
                return;
            case Property_Type.Coin:
                Session.Of<Purse>().Set(Purse.Coin, value);
                return;
            case Property_Type.FightPower:
                _extraPower = (int)Math.Clamp(value, 0, int.MaxValue) - PowerOf(Attributes);
                SendAttributes(Attributes.Keys);
                return;
            case Property_Type.Hp:
                _health = value >= MaxHealth ? null : (int)Math.Max(value, 0);
                break;
            case Property_Type.Mp:
                _mana = value >= MaxMana ? null : (int)Math.Max(value, 0);
                break;
            default:
                _others[property] = value;
                break;
        }
        SendProperty(property);
    }

    /// <summary>Adds to or subtracts from a property. Experience can raise several levels at once.</summary>
    public void Gain(Property_Type property, long amount)
    {
        if (property == Property_Type.Exp)
            GainExperience(amount);
        else
            Set(property, this[property] + amount);
    }

    public void GainExperience(long amount, int reason = UsualReason)
    {
        int level = Level;
        Experience = Math.Max(Experience + amount, 0);
        for (; level < MaxLevel && PlayerExpDefManager.GetDataByID(level) is { } row && Experience >= row.m_exp; level++)
            Experience -= row.m_exp;
        SendSurely(new gs2c_exp_changed { change_reason = reason, value = Experience, add_value = amount });
        SetLevel(level);
    }

    /// <summary>Tells the client of the attributes and the power once, after all these changes.</summary>
    public void ChangeTogether(Action changes)
    {
        int[] idsBefore = [.. Attributes.Keys];
        _changesTogether = true;
        changes();
        _changesTogether = false;
        RecountAttributes(idsBefore);
    }

    /// <summary>Replaces all that one source ("equipment", "growth") adds to the attributes.</summary>
    public void SetBonus(string source, params IEnumerable<(int Id, int Value)> attributes)
    {
        int[] idsBefore = [.. Attributes.Keys];
        _bonuses[source] = [.. attributes];
        RecountAttributes(idsBefore);
    }

    /// <summary>Replaces both kinds of one source's bonus, and tells the client once.</summary>
    public void SetBonuses(string source, IEnumerable<(int Id, int Value)> values, IEnumerable<(int Id, double Percent)> percentages)
    {
        _percentBonuses[source] = [.. percentages];
        SetBonus(source, values);
    }

    /// <summary>Replaces the percentages by which one source raises attributes, after all other bonuses.</summary>
    public void SetPercentBonus(string source, params IEnumerable<(int Id, double Percent)> attributes)
    {
        _percentBonuses[source] = [.. attributes];
        RecountAttributes([]);
    }

    internal void SendProperty(Property_Type property)
    {
        var message = new gs2c_player_single_property { type = (int)property, value = this[property] };
        // A reconnect sends the present health and mana.
        if (property is Property_Type.Hp or Property_Type.Mp)
            Send(message);
        else
            SendSurely(message);
    }

    void SetLevel(int level)
    {
        if (level == Level)
            return;
        bool hasRisen = level > Level;
        Level = level;
        SendProperty(Property_Type.Level);
        RecountAttributes([]);
        if (hasRisen)
            Session.Did(DeedKind.Levelled, level);
    }

    void RecountAttributes(int[] idsBefore)
    {
        _attributes = null;
        if (_changesTogether)
            return;
        // An attribute that was removed is sent as 0.
        SendAttributes(Attributes.Keys.Union(idsBefore));
        SendProperty(Property_Type.Hp);
        SendProperty(Property_Type.Mp);
    }

    void SendAttributes(IEnumerable<int> ids)
    {
        var message = new gs2c_player_fight_property { fight = Power };
        message.element_properity.AddRange(ids.Select(id => new properity { id = id, value = Attributes.GetValueOrDefault(id) }));
        SendSurely(message);
        Changed?.Invoke();
    }

    Dictionary<int, int> SumAttributes()
    {
        var sum = BaseAttributes(Of<Role>().Career, Level);
        foreach (var (id, value) in _bonuses.Values.SelectMany(bonus => bonus))
            foreach (int counted in id switch { AnyLowerAttackId => [6, 8, 10], AnyUpperAttackId => [7, 9, 11], _ => (int[])[id] })
                sum[counted] = sum.GetValueOrDefault(counted) + value;
        foreach (var (id, percent) in _percentBonuses.Values.SelectMany(bonus => bonus))
            sum[id] = (int)(sum.GetValueOrDefault(id) * (100 + percent) / 100);
        return sum;
    }
}
