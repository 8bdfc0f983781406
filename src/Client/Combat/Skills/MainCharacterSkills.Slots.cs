namespace Willowgate;

/// <summary>The slots. Slot 0 of the bar is the plain attack; slots 1 to 8 have buttons.</summary>
public sealed partial class MainCharacterSkills
{
    public const int ButtonCount = 8;

    readonly int[] _bar = new int[GameDefaultSet.s_skillSlotNumber], _wheel = new int[GameDefaultSet.s_skillSlotNumber];

    /// <summary>The skill id in each slot of the bar; 0 = empty.</summary>
    public IReadOnlyList<int> AllShowSlot => _bar;

    /// <summary>The skill id in each slot of the wheel; 0 = empty.</summary>
    public IReadOnlyList<int> RotateSlot => _wheel;

    /// <summary>Among those with a button; -1 when all are taken.</summary>
    int FirstEmptySlot => Array.IndexOf(_bar, 0, 1, ButtonCount);

    static bool IsSlot(int slot) => slot is >= 0 and < GameDefaultSet.s_skillSlotNumber;

    public Skill? GetSlotSkill(int slot) => IsSlot(slot) ? Find(_bar[slot]) : null;
    public Skill? GetRotateSlotSkill(int slot) => IsSlot(slot) ? Find(_wheel[slot]) : null;
    public bool IsContainSkill(int id) => _bar.Contains(id);
    public Skill? GetRagingFire() => GetSlotSkill(SlotOf(SkillFamily.RagingFire));
    public Skill? GetHotWall() => GetSlotSkill(SlotOf(SkillFamily.FireWall));

    /// <summary>The slot with which the hero goes on attacking; -1 when that skill is not on the bar.</summary>
    public int GetDefaultDoubleHitSkill() => SlotOf(Helpers.PlayerInfo.m_career switch
    {
        CommonEnum.Career_Type.Warrior => SkillFamily.Assassinate,
        CommonEnum.Career_Type.Master => SkillFamily.Lightning,
        _ => SkillFamily.FireSymbol,
    });

    int SlotOf(int family)
    {
        for (int slot = 0; slot < _bar.Length; slot++)
            if (_bar[slot] / 100 == family)
                return slot;
        return -1;
    }

    /// <summary>Puts a skill into a slot; the one that was there takes its former slot. Id -1 empties the slot,
    /// and slot -1 takes the skill off.</summary>
    public void SetAllShowSlot(int slot, int id)
    {
        if (slot >= _bar.Length)
            return;
        var displaced = GetSlotSkill(slot);
        if (displaced is not null && id != -1)
            SkillMessages.SendSlot(displaced.m_info.m_id, -1);
        Place(_bar, slot, Find(id), static (skill, place) => skill.m_slotIndexAllShow = place);
        OnBarChanged();
    }

    /// <summary>The same for the wheel, of which the server is not told.</summary>
    public void SetRotateSlot(int slot, int id)
    {
        if (slot < _wheel.Length)
            Place(_wheel, slot, Find(id), static (skill, place) => skill.m_slotIndexRotate = place);
        UIEventManager.instance.OnEvent(UIEventEnum.SkillWheelChanged);
    }

    void Place(int[] slots, int slot, Skill? placed, Action<Skill, int> setSlot)
    {
        int former = placed is null ? -1 : Array.FindIndex(slots, id => id / 10 == placed.m_info.Group);
        if (former >= 0)
            slots[former] = 0;
        if (slot >= 0 && Find(slots[slot]) is { } displaced)
        {
            setSlot(displaced, former);
            if (former >= 0)
                slots[former] = displaced.m_info.m_id;
        }
        if (slot >= 0)
            slots[slot] = placed?.m_info.m_id ?? 0;
        if (placed is not null)
            setSlot(placed, Math.Max(slot, -1));
    }

    /// <summary>Puts an active skill that is not on the bar into the first empty slot, and tells the server.</summary>
    public void AutoSetSkill(int id)
    {
        if (Find(id) is not { IsPassivitySkill: false } || IsContainSkill(id) || FirstEmptySlot is not (> 0 and var slot))
            return;
        SetAllShowSlot(slot, id);
        SkillMessages.SendSlot(id, slot);
    }

    /// <summary>The server may have missed what was arranged while the connection was lost. What lies in no slot comes first.</summary>
    void SendBar()
    {
        var active = _skills.Values.Where(static skill => skill is { m_isLearn: true, IsPassivitySkill: false });
        foreach (var skill in active.OrderBy(static skill => skill.m_slotIndexAllShow))
            SkillMessages.SendSlot(skill);
    }

    void OnBarChanged()
    {
        _autoSkills.Clear();
        _autoSkills.AddRange(_skills.Values.Where(static skill => skill.m_info.m_autoSkill == 1).Take(MaxAutoSkills));
        UIEventManager.instance.OnEvent(UIEventEnum.SkillBarChanged);
    }
}
