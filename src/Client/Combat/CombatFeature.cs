namespace Willowgate;

sealed class CombatFeature : IFeature
{
    public void Register()
    {
        MainCharacterSkills.Register();
        MainCharacterBuffs.Register();
        HeroCasts.Register();
        SkillUseCheckManager.Register();
        RangeCircle.Register();
        MainCharacterDeadState.Register();
        RedDotManager.instance.Register(new RedDot_SkillUpgrade());
        SceneHelper.At(Stage.Over, static () => FocusManager.instance.Check(GameGlobalData.instance.mapData.m_mapID));
    }
}
