namespace Willowgate;

/// <summary>Presses of the bar, and ground skills that wait for their target.</summary>
public sealed partial class HeroCasts
{
    const double PressSeconds = 1;

    /// <summary>Presses that could not be cast, since the last cast.</summary>
    int _refusedPresses;

    double _aimBegan;

    /// <summary>When a button of the bar was pressed last.</summary>
    double _pressedAt = double.NegativeInfinity;

    /// <summary>Who was the target when a button of the bar was pressed last.</summary>
    MessageCharacterController? _pressedOn;

    /// <summary>The player has just pressed a button of the bar, or has joined an auto-fight that way and the enemy still stands.</summary>
    internal bool IsFightByHand => Clock.Time < _pressedAt + PressSeconds
        || (AutoRealize.instance.AutoFightState && _pressedOn is not null && _pressedOn == TargetChoice.SelectedEnemy
            && !TargetChoice.IsTargetInvulnerable);

    /// <summary>How long a ground skill has waited for its target; 0 while none does.</summary>
    internal double AimSeconds => WaitingSlot == 0 ? 0 : Clock.Time - _aimBegan;

    /// <summary>A slot's button has gone down. A ground skill first waits for its target, except in slot
    /// 1; a second press cancels that.</summary>
    public void Press(int slot) => Press(slot, waitsForPlace: slot > 1);

    /// <summary>The attack button has gone down: a queued skill, else the plain attack. A queued ground
    /// skill goes for the target's cell.</summary>
    public void Attack() => Press(QueuedSlot ?? 0, waitsForPlace: false);

    void Press(int slot, bool waitsForPlace)
    {
        (_pressedAt, _pressedOn) = (Clock.Time, TargetChoice.SelectedEnemy);
        int waiting = WaitingSlot;
        CancelAim();
        if (slot == waiting && slot > 0 || Hero is not { } hero || Skills.GetSlotSkill(slot) is not { } skill)
            return;
        if (LacksMana(skill))
            Tip("魔法值不足");
        else if (!Helpers.instance.CanUseSkillByMap(skill.m_info.m_id))
            Tip("该场景无法使用该操作");
        if (!MayCast(hero) || !IsUsable(skill) || skill.CooldownLeft > (CastOf(hero)?.SecondsLeft ?? 0) + CastPlan.ReadySlackSeconds)
        {
            // With double hit off, pressing again brings the usual attack instead.
            if (++_refusedPresses > 1 && !LocallySaveFile.instance.ShowAutoDoubleHit)
                _repeats = true;
            return;
        }
        var (row, routes) = (skill.m_info, AutoRealize.instance);
        if (routes.IsPickUp
            || (routes.IsTravelling && row.TargetType is CommonTargetType.NoTarget or CommonTargetType.UseItOnYourSelfOrATarget))
            return;
        if (row.TargetType == CommonTargetType.MapUseAtSomePoint && waitsForPlace)
        {
            Skills.LockSkillIndex = slot;
            _aimBegan = Clock.Time;
            GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.ReadySkillLockRelease, slot);
            return;
        }
        if (routes.AutoFightState || routes.IsAutoMove)
            UIEventManager.instance.OnEvent(UIEventEnum.InitiativeSkillOpen, slot, false);
        UIEventManager.instance.OnEvent(UIEventEnum.SkillButton, slot, true);
    }

    void OnUseSkill(Skill skill, int slot)
    {
        Order(new(slot, CastSource.Hand, Cell: slot > 0 && slot == WaitingSlot ? ClickCheck.instance.clickMapPos : null));
        CancelAim();
    }

    /// <summary>The waiting skill's target was chosen. While he cannot use the skill, it waits on.</summary>
    void SkillLockRelease()
    {
        if (WaitingSlot > 0 && Skills.GetSlotSkill(WaitingSlot) is { } skill && IsUsable(skill))
            UIEventManager.instance.OnEvent(UIEventEnum.SkillButton, WaitingSlot, true);
    }

    public void CancelAim()
    {
        if (WaitingSlot == 0)
            return;
        Skills.LockSkillIndex = 0;
        GameEntry.Event.CommonEvent.Dispatch((int)CommonEventEnum.CloseSkillLockRelease);
    }
}
