namespace Willowgate;

/// Takes the end of the revive ring's cooldown from the player's state values.
sealed class ActivitiesReviveRingFeature : IFeature
{
    const int RingIndex = 48;

    public void Register() => StateValues.On(StateValues.Player, RingIndex, static seconds => WinMain.KingServerTime = seconds);
}
