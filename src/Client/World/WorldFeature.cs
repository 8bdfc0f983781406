namespace Willowgate;

sealed class WorldFeature : IFeature
{
    public void Register()
    {
        EventDeleManager.instance.player_data += static _ => RedDotManager.instance.PlayerDataChanged();
        Road.Known += IdleExperience.SetPaodianExp;
    }
}
