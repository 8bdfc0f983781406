namespace Willowgate;

sealed class ActivitiesArenaFeature : IFeature
{
    public void Register()
    {
        Game.WorldEntered += static () =>
        {
            if (UnlockFunctionManager.instance.IsUnlockByFunctionType(Function_Type.Fight_Fun))
                UArenaData.SendOpenMsg();
        };
        PlayerManager.instance.Created += static player =>
        {
            if (IMapRules.Current.Type == Map_Type.FightLand)
                player.Owner.GetOrAdd<ArenaRobot>().InitFightData();
        };
        SceneHelper.At(Stage.Close, ReopenAfterFight);
    }

    static void ReopenAfterFight()
    {
        if (!Helpers.playerData.IsDuelOn || SceneHelper.s_currentMapType != Map_Type.World_Map)
            return;
        Helpers.playerData.IsDuelOn = false;
        UIManager.instance.OpenUI<UIArena>();
    }
}
