namespace Willowgate;

/// <summary>The feast's panel: the experience gained, and the purchase of the next multiplier.</summary>
public sealed class Feast : TargetBase
{
    const int NoGoldText = 100016, RechargeText = 70339, BuyQuestionText = 730017;

    [Field] Label m_expContent = null!, m_expLabel = null!, multiplier = null!;
    [Field] Slider m_expInput = null!;
    [Field] SceneObject m_expProgress = null!, buy = null!;
    [Field] float m_length = 292;

    public async void BuyOnClick()
    {
        if (FeastActivityData.Current?.currentSpend.next is not { } step)
            return;
        string cancel = UIHelper.GetCancalWord();
        if (Helpers.playerData.m_gold < step.gold)
        {
            if (await IStage.Current.Confirm(Helpers.Language(NoGoldText), cancel, Helpers.Language(RechargeText)))
                IPurse.Current?.Recharge();
        }
        else if (await IStage.Current.Confirm(ActivityTexts.Of(BuyQuestionText, step.gold, step.@double), cancel, UIHelper.GetOkWord()))
            GatewayClient.Inst.Send(new c2gs_buy_map_exp());
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.FeastChanged, Draw);
        Listen(() => ref EventDeleManager.instance.feastActivityDataEvent, _ => Draw());
        Draw();
    }

    void Draw()
    {
        var feast = FeastActivityData.Current;
        double bands = feast?.Bands ?? 0;
        m_expContent.Text = $"{feast?.exp ?? 0}";
        m_expLabel.Text = $"x{(long)bands}";
        m_expInput.Value = (float)(bands % 1);
        m_expProgress.Position = new(m_length * m_expInput.Value, 0, 0);
        multiplier.Text = $"{feast?.currentSpend.@double ?? 1}倍";
        buy.Active = feast?.currentSpend.next is not null;
    }
}
