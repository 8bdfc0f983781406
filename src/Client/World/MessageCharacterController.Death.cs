namespace Willowgate;

/// <summary>Death, corpses and revival.</summary>
public abstract partial class MessageCharacterController
{
    const float FallDelaySeconds = 0.5f, CorpseSeconds = 4;

    DelayedCall? _fall, _removal;

    /// <summary>The death effect has replaced the model.</summary>
    bool _isDissolved;

    /// <summary>The body of a monster or pet lies on the ground and takes no taps.</summary>
    bool _isCorpse;

    public override void OnDead(long caster)
    {
        if (m_bDead)
            return;
        Die();
        _fall = After(FallDelaySeconds, () => OnAnimationDead(caster));
        CharacterManager.instance.RaiseDied(this, caster);
    }

    void Die()
    {
        m_bDead = true;
        _gesture = null;
        if (!IsPlayer)
            _removal = After(CorpseSeconds, DestroySelf);
    }

    public override void OnAnimationDead(long caster)
    {
        OnDead(caster);
        _fall?.Cancel();
        if (!IsDeadOrDying)
            ReplaceQueue(new OtherDeadState(caster));
    }

    /// <summary>The unit was already dead when it came into sight. The state is entered at once, so
    /// that its figure lies when it loads.</summary>
    void SpawnDead()
    {
        Die();
        ReplaceQueue(new OtherDeadState(0));
        m_machine.Update(this);
    }

    public override void ResetAlive()
    {
        _fall?.Cancel();
        _removal?.Cancel();
        m_bDead = false;
        RestoreHealth();
        if (IsDeadOrDying)
            ReplaceQueue(PoseState.Idle);
    }

    void DestroySelf() => CharacterManager.instance.DelCharacterUnit(m_info.m_ID);

    /// <summary>A dead monster or pet loses its sign, cannot be selected, and may dissolve.</summary>
    bool IsMonsterCorpse => IsDeadOrDying && m_info.m_objType is OBJECT_TYPE.NTYPE_MONSTER or OBJECT_TYPE.NTYPE_PET;

    internal void ShowCorpse(long killer)
    {
        if (m_setOver)
            SetUpCollider();
        if (!IsMonsterCorpse)
            return;
        var info = m_info;
        var effects = IUnitEffects.Current;
        effects.PlaySound(info.m_deadMusicID, Owner);
        Deselect();
        RemoveHead();
        _isCorpse = true;
        UpdateVisibility();
        if (CharacterManager.instance.GetCharacter(killer) is not { } attacker)
            return;
        Face(attacker.m_info.m_pos);
        if (info.m_deadType == 0)
            return;
        effects.On(Owner, info.m_deadEffect, EffectPlace.Plain, once: true);
        _isDissolved = true;
        UpdateVisibility();
    }

    /// <summary>Restores model, collider and sign.</summary>
    internal void UndoDeath()
    {
        _isDissolved = _isCorpse = false;
        if (m_setOver)
        {
            SetUpCollider();
            if (mBind is null)
                MakeHead();
        }
        UpdateVisibility();
    }
}
