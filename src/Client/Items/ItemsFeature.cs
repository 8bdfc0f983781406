namespace Willowgate;

sealed class ItemsFeature : IFeature
{
    public void Register()
    {
        SynthesisDefManager.Player = new HeroFacts();
        UIEventEnum.BetterEquipmentFound.Subscribe(Offers.OfferBetterEquipment);
        UIEventEnum.ItemOffered.Subscribe(Offers.OfferUse);
        // The news of a gain may have been lost, or the time of a card have run out while nothing could be sent.
        UIEventEnum.Reconnected.Subscribe(static () => ItemManager.instance.CheckEquip());
        UIEventEnum.HeroLevel.Subscribe(static level => FreeBagRows.instance.AskAt(level));
        NpcOperations.On(NpcResult.StoredValue, BagMessages.OnStoredValue);
        SceneHelper.ConfirmWith(ChangeMapTypeEnum.Reel_Map, ItemActions.ConfirmScroll);
        PlayerData.Entering += static (_, message) =>
        {
            ItemManager.instance.CurGridNum = message.grid_num;
            ItemManager.instance.CurBoxNum = message.warehouse_num;
            EquipMents.instance.Init(message);
        };
    }
}
