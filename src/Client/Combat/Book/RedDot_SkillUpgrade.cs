namespace Willowgate;

/// <summary>Due while a skill can be raised. Its changes also switch the main screen's reminder.</summary>
public sealed class RedDot_SkillUpgrade : RedDotBase
{
    public override RedDotType GetRedDotType() => RedDotType.SkillUpgrade;

    public override void AddEvent()
    {
        base.AddEvent();
        Listen(UIEventEnum.HeroLevel, MainLevelUp);
        Listen(UIEventEnum.BagReplaced, CheckRedState);
        Listen(() => ref EventDeleManager.instance.refreshSkill, _ => CheckRedState());
        Listen(() => ref EventDeleManager.instance.player_data, _ => CheckRedState());
    }

    public override bool ShowRedDot(object[]? args) => Remind(BottomRemindType.Skill,
        base.ShowRedDot(args) && MainCharacterSkills.instance.SkillDic.Values.Any(static skill => skill.CanBeRaised));

    public override void OpenUI() => UIManager.instance.OpenUI<UISkill>();
}
