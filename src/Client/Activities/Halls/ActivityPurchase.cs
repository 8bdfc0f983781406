namespace Willowgate;

/// The questions before something in an activity is paid.
static class ActivityPurchase
{
    const int ID_GoldLess_RushValcheck = 100016, ID_RushValcheck = 70339;

    /// Whether the player has `param2` of the currency `param1`, which is gold when none is named. If not, he is shown the way to more.
    public static bool CanPay(PrizeData pack)
    {
        var currency = pack.param1 == 0 ? Currency_Type.Gold : (Currency_Type)pack.param1;
        bool canPay = ItemManager.instance.GetMonneyNumberByType(currency) >= pack.param2;
        if (!canPay)
            UIHelper.ShowNoMoney(currency, pack.param2);
        return canPay;
    }

    /// Asks, and buys on a yes. With too little gold it offers a recharge instead.
    public static async void AskForGold(int price, string question, Action buy)
    {
        if (Helpers.playerData.m_gold < price)
            OfferRecharge(ActivityTexts.Of(ID_GoldLess_RushValcheck));
        else if (await IStage.Current.Confirm(question))
            buy();
    }

    public static async void OfferRecharge(string question)
    {
        if (await IStage.Current.Confirm(question, UIHelper.GetCancalWord(), ActivityTexts.Of(ID_RushValcheck)))
            IPurse.Current?.Recharge();
    }
}
