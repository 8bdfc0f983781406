namespace Willowgate;

/// <summary>Casts of others, and what comes of all casts.</summary>
static class FightMessages
{
    static CharacterBase? Find(long id) => CharacterManager.instance.GetCharacter(id);

    /// <summary>The cast of a monster that is petrified, or still on its way, is not played.</summary>
    [MessageHandler]
    static void Processergs2c_use_skill(gs2c_use_skill message)
    {
        if (message.casterid == IHeroUnit.Current.Id)
            WinMain.NoteImmediateAttackEcho();
        if (Find(message.casterid) is not MessageCharacterController caster
            || caster is MonsterBase { mIsParalysis: true } or MonsterBase { isMoveArrive: false })
            return;
        (caster as PlayerBase)?.IsAttAckEnter = true;
        caster.Skill(message);
    }

    [MessageHandler]
    static void Processergs2c_skill_special_effect(gs2c_skill_special_effect message) =>
        (Find(message.player_id) as PlayerBase)?.IsAttAckEnter = true;

    [MessageHandler]
    static void Processergs2c_skill_effect(gs2c_skill_effect message)
    {
        if (message.casterid == IHeroUnit.Current.Id)
            WinMain.NoteAttackEcho(message.accept_time, message.send_time);
        SkillUseCheckManager.instance.ProcessSkillEffect(message.casterid, message.skillid, message.time, message.effectList);
    }

    /// <summary>Effects without a caster, such as poison.</summary>
    [MessageHandler]
    static void Processergs2c_role_effect(gs2c_role_effect message) =>
        SkillUseCheckManager.instance.ProcessSkillEffect(0, 0, 0, message.effectList);

    /// <summary>The targets are plain cells, not scaled wire coordinates. The caster himself may be among the moved.</summary>
    [MessageHandler]
    static void Processergs2c_skill_push_role_list(gs2c_skill_push_role_list message)
    {
        var casterCell = message.affect_roles.FindLast(role => role.id == message.castid) is { } own
            ? new(own.target_x, 0, own.target_y)
            : Find(message.castid)?.m_info.m_pos ?? default;
        foreach (var role in message.affect_roles)
        {
            var cell = new Vector3(role.target_x, 0, role.target_y);
            if (role.id == message.castid)
                Find(role.id)?.OnSkillMove(cell, message.skill_id);
            else if (Find(role.id) is { } unit && CanBePushed(unit))
                unit.OnPushMove(message.castid, cell, message.skill_id, casterCell);
        }
    }

    static bool CanBePushed(CharacterBase unit) =>
        unit is not MonsterBase || MonsterPropertyDefManager.GetDataByID(unit.m_info.m_configID) is { m_is_can_push_move: 1 };
}

/// <summary>Round-trip times of the hero's casts, in milliseconds.</summary>
public partial class WinMain
{
    /// <summary>When the last request was sent, and the last one of a skill that enters no state.</summary>
    public static long c_attackProtocolTime, c_immediateAttackProtocolTime;

    public static long c_attackClientReceiveSendProtocolTimeInterval { get; private set; }
    public static long c_immediateAttackClientReceiveSendProtocolTimeInterval { get; private set; }

    /// <summary>The server's processing time.</summary>
    public static long s_attackServerReceiveSendProtocolTimeInterval { get; private set; }

    internal static void NoteImmediateAttackEcho() =>
        c_immediateAttackClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_immediateAttackProtocolTime;

    internal static void NoteAttackEcho(long accepted, long sent)
    {
        c_attackClientReceiveSendProtocolTimeInterval = C_LocalTimeMs - c_attackProtocolTime;
        s_attackServerReceiveSendProtocolTimeInterval = sent - accepted;
    }
}
