namespace Willowgate;

/// <summary>The flight to a world boss, from the notice or from the boss window.</summary>
static class BossTravel
{
    const int NoChallengesText = 70355, VipNeededText = 401176, TravelSound = 4032;

    /// <summary>False when it was refused, of which the player has been told; or when he stays where he is.</summary>
    public static async Task<bool> Begin(WorldBossInfo boss)
    {
        var row = boss.m_def;
        if (boss.restChallengeTime < 1)
        {
            UIMessageNew.AddString(Helpers.Language(NoChallengesText));
            return false;
        }
        if (Helpers.playerData.m_vipLevel < row.m_vip)
        {
            OfferVip(row.m_vip);
            return false;
        }
        bool canPay = row.m_boss.Length == 0 || SynthesisDefManager.IsMatEnough(row.m_boss, notify: true);
        if (!canPay || !await Travel.ConfirmLeaving(row.m_mapID)
            || !Travel.Fly(row.m_mapID, 0, 0, (int)FlightReason.ToWorldBoss, row.m_id, boss.m_line))
            return false;
        UIManager.instance.CloseUI<UIWorldBoss>();
        AudioPlayHelper.PlaySFX(TravelSound);
        return true;
    }

    static async void OfferVip(int level)
    {
        if (await IStage.Current.Confirm(ActivityTexts.Of(VipNeededText, level), UIHelper.GetCancalWord(), "特权"))
            UIManager.instance.OpenFromHere("UIVipPrepaid");
    }
}
