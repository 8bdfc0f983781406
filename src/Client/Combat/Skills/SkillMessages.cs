namespace Willowgate;

/// <summary>Messages about the hero's skill set.</summary>
static class SkillMessages
{
    const int Locked = 1, Unlocked = 0;

    public static void SendSlot(int id, int slot) => GatewayClient.Inst.Send(new c2gs_set_skill { skill_id = id, allShowplace = slot });

    public static void SendSlot(Skill skill) => SendSlot(skill.m_info.m_id, skill.m_slotIndexAllShow);

    /// <summary>Asks for proficiencies and locks.</summary>
    public static void AskForStates() => GatewayClient.Inst.Send(new c2gs_open_skill());

    public static void ToggleLock(Skill skill) =>
        GatewayClient.Inst.Send(new c2gs_change_skill_state
        {
            skil_id = skill.m_info.m_id,
            skil_state = skill.IsLocked ? Unlocked : Locked
        });

    [MessageHandler]
    static void Processergs2c_level_up_skill(gs2c_level_up_skill message)
    {
        if (message.ret_code == (int)SkillResult.Raised)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "技能强化成功");
        if (message.new_skill_id != 0)
            MainCharacterSkills.instance.LearnSkill(message.new_skill_id);
    }

    [MessageHandler]
    static void Processergs2c_open_skill(gs2c_open_skill message)
    {
        foreach (var info in message.skill_info)
            MainCharacterSkills.instance.SetSkillExp(info.skill_id, info.proficiency);
    }

    [MessageHandler]
    static void Processergs2c_change_skill_state(gs2c_change_skill_state message)
    {
        var locked = MainCharacterSkills.instance.Locked;
        int id = (int)message.skil_id;
        if (message.skil_state == Locked && !locked.Contains(id))
            locked.Add(id);
        else if (message.skil_state != Unlocked || !locked.Remove(id))
            return;
        SceneEventManager.instance.OnEvent(SceneEventEnum.SkillLock);
    }

    [MessageHandler]
    static void Processergs2c_not_can_use_skill(gs2c_not_can_use_skill message)
    {
        MainCharacterSkills.instance.Locked.Clear();
        MainCharacterSkills.instance.Locked.AddRange(message.skil_id.Select(id => (int)id).Distinct());
        SceneEventManager.instance.OnEvent(SceneEventEnum.SkillLock);
    }
}
