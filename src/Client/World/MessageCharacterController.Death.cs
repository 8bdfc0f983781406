namespace Willowgate;

/// Death, what becomes of the body, and revival.
public abstract partial class MessageCharacterController
{
    const float FallsAfter = 0.5f, GoesAfter = 4;

    DelayedCall? _fall, _end;

    /// An effect has taken the body's place.
    bool _isDissolved;

    public override void OnDead(long caster)
    {
        if (m_bDead)
            return;
        Die();
        _fall = After(FallsAfter, () => OnAnimationDead(caster));
        CharacterManager.instance.TellDied(this, caster);
    }

    void Die()
    {
        (m_bDead, _gesture) = (true, null);
        if (!IsPlayer)
            _end = After(GoesAfter, DestroySelf);
    }

    public override void OnAnimationDead(long caster)
    {
        OnDead(caster);
        _fall?.Cancel();
        if (!IsFallen)
            AskOnly(new OtherDeadState(caster));
    }

    /// It was dead when it came into sight.
    void LieDead()
    {
        Die();
        AskOnly(new OtherDeadState(0));
    }

    public override void ResetAlive()
    {
        _fall?.Cancel();
        _end?.Cancel();
        m_bDead = false;
        if (IsFallen)
            AskOnly(PoseState.Idle);
    }

    void DestroySelf() => CharacterManager.instance.DelCharacterUnit(m_info.m_ID);

    /// The body of a monster or a pet: it has no sign, can no longer be chosen, and may dissolve.
    bool IsCarcass => IsFallen && m_info.m_objType is OBJECT_TYPE.NTYPE_MONSTER or OBJECT_TYPE.NTYPE_PET;

    /// The body lies there.
    internal void StayDead(long killer)
    {
        if (!IsCarcass)
            return;
        var info = m_info;
        var effects = IUnitEffects.Current;
        effects.PlaySound(info.m_deadMusicID);
        if (IsSelected)
            GameGlobalData.instance.mSeleteCharacter = null;
        RemoveHead();
        Owner.Get<Capsule>()?.Enabled = false;
        if (CharacterManager.instance.GetCharacter(killer) is not { } victor)
            return;
        Face(victor.m_info.m_pos);
        if (info.m_deadType == 0)
            return;
        effects.On(Owner, info.m_deadEffect, EffectPlace.Plain, once: true);
        _isDissolved = true;
        ShowFigure();
    }

    /// It lives again, with all that the dead lose.
    internal void Rise()
    {
        _isDissolved = false;
        Owner.Get<Capsule>()?.Enabled = true;
        if (m_setOver && mBind is null)
            MakeHead();
        ShowFigure();
    }
}
