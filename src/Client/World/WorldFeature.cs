namespace Willowgate;

sealed class WorldFeature : IFeature
{
    public void Register()
    {
        CharacterManager.instance.Add(PetManager.instance);
        EventDeleManager.instance.petAIStateEvent += PetManager.instance.OnUpdateBbState;
        GraceManager.instance.Register();
        EventDeleManager.instance.player_data += static _ => RedDotManager.instance.PlayerDataChanged();
        RedDotBase.Function = static id =>
            UnlockTipsDefManager.GetDataByID(id) is { } row
                ? (FunctionManageItem.IsShowFunc(row), FunctionManageItem.IsOpenFunc(row))
                : (true, true);
        LoginFlow.ReconnectKeyReceived += IdleExperience.SetPaodianExp;
    }
}
