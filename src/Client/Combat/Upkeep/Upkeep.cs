namespace Willowgate;

/// What the hero does for himself with or without auto-fight: drinks, flees with a scroll, and sells what is marked.
public sealed class Upkeep : RoleStore<Upkeep>
{
    const float BagIntervalSeconds = 10;

    float _bagSeconds = BagIntervalSeconds;

    /// Between two regular checks a short bag leads to one sale at most.
    bool _hasSold;

    public void SellForRoom() => _hasSold = _hasSold || Recycling.SellAutomatically();

    internal void Tick(MainCharacterController hero)
    {
        if ((_bagSeconds -= Clock.Delta) > 0)
            return;
        _bagSeconds = BagIntervalSeconds;
        _hasSold = false;
        Recycling.SellAutomatically();
    }
}

sealed class CombatUpkeepFeature : IFeature
{
    public void Register()
    {
        AutoSteps.instance.Upkeep += static () => Upkeep.instance.Tick(MainCharacter.instance!.controller);
        UIEventEnum.BagNearlyFull.Subscribe(static () => Upkeep.instance.SellForRoom());
    }
}
