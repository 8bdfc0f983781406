namespace Willowgate;

/// <summary>The questions before something in an activity is paid.</summary>
static class ActivityPurchase
{
    const int ID_GoldLess_RushValcheck = 100016, ID_RushValcheck = 70339;

    /// <summary>Asks, and buys on a yes. With too little gold it offers a recharge instead.</summary>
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
