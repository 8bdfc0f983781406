namespace Willowgate;

sealed class ActivitiesArenaFeature : IFeature
{
    const int OpenWorldMapType = 1;

    public void Register()
    {
        Game.WorldEntered += static () =>
        {
            if (UnlockFunctionManager.instance.IsUnlockByFunctionType(Function_Type.Fight_Fun))
                UArenaData.SendOpenMsg();
        };
        PlayerManager.instance.Created += static player =>
        {
            if (IMapRules.Current.Type == CommonEnum.Map_Type.FightLand)
                player.Owner.GetOrAdd<ArenaRobot>().InitFightData();
        };
        SceneHelper.At(Stage.Close, ReopenAfterFight);
    }

    static void ReopenAfterFight()
    {
        if (!Helpers.instance.IsBeginFight || SceneHelper.s_currentMapType != OpenWorldMapType)
            return;
        Helpers.instance.IsBeginFight = false;
        UIManager.instance.OpenUI<UIArena>();
    }
}
