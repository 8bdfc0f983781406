namespace Willowgate;

/// <summary>What the hero does for himself with or without auto-fight: drinks, flees with a scroll, and sells what is marked.</summary>
public sealed class Upkeep : RoleStore<Upkeep>
{
    const float FirstPotionSeconds = 1, PotionIntervalSeconds = 1.5f, BagIntervalSeconds = 10;

    readonly Potions _potions = new();
    float _potionSeconds = FirstPotionSeconds, _bagSeconds = BagIntervalSeconds;

    /// <summary>Between two regular checks a short bag leads to one sale at most.</summary>
    bool _hasSold;

    static int[] Thresholds => SettingData.instance.autoSetSliderVal;

    public void SellForRoom() => _hasSold = _hasSold || Recycling.SellAutomatically();

    internal void Tick(MainCharacterController hero)
    {
        (_potionSeconds, _bagSeconds) = (_potionSeconds - Clock.Delta, _bagSeconds - Clock.Delta);
        // Until the bag has come again, another item may lie where a potion did.
        if (ClientSession.IsRestoring)
            return;
        if (_potionSeconds <= 0)
        {
            // What is left of this frame counts, so that the interval does not depend on the frame rate.
            _potionSeconds = Math.Max(_potionSeconds, -Clock.Delta) + PotionIntervalSeconds;
            Drink(hero);
        }
        if (_bagSeconds > 0)
            return;
        _bagSeconds = BagIntervalSeconds;
        _hasSold = false;
        Flee(hero);
        Recycling.SellAutomatically();
    }

    static bool MayUseItems(MainCharacterController hero) =>
        hero is { mDead: false, mIsParalysis: false } && IMapRules.Current.Type is not (Map_Type.AreaFight or Map_Type.NightFight);

    void Drink(MainCharacterController hero)
    {
        if (MayUseItems(hero))
            foreach (var potion in _potions.Due(hero.m_info, Thresholds, static buff => MainCharacterBuffs.instance.HaveBuff(buff)))
                ItemActions.Use(potion);
    }

    void Flee(MainCharacterController hero)
    {
        // In a town the scroll would only lead him back, and in the arena it would lose the duel.
        var saved = LocallySaveFile.instance;
        if (!MayUseItems(hero) || SceneHelper.IsInTown || IMapRules.Current.Type == Map_Type.FightLand
            || _potions.EscapeScroll(hero.m_info, Thresholds, saved.AutoHuiCheng, saved.AutoRandomFly) is not { } scroll)
            return;
        UIEventManager.instance.OnEvent(UIEventEnum.AutoTransfer, AutoTransferFlow.Start);
        ItemActions.Use(scroll);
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
