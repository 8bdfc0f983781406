namespace Willowgate;

/// Due while a skill can be raised. Its changes also switch the main screen's reminder.
public sealed class RedDot_SkillUpgrade : RedDotBase
{
    bool isRed;

    public override RedDotType GetRedDotType() => RedDotType.SkillUpgrade;

    public override void AddEvent()
    {
        base.AddEvent();
        Listen(UIEventEnum.HeroLevel, MainLevelUp);
        Listen(() => ref EventDeleManager.instance.refreshSkill, _ => CheckRedState());
        Listen(() => ref EventDeleManager.instance.player_data, _ => CheckRedState());
    }

    public override bool ShowRedDot(object[]? args)
    {
        bool isDue = base.ShowRedDot(args) && MainCharacterSkills.instance.SkillDic.Values.Any(skill => skill.CanBeRaised);
        if (isDue != isRed)
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Skill, isRed = isDue);
        return isDue;
    }

    public override void OpenUI() => UIManager.instance.OpenUI<UISkill>();
}
