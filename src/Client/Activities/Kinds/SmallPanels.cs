namespace Willowgate;

/// <summary>A field for a gift code or a recharge code. The server answers in a floating line.</summary>
public sealed class CDKeyActivityPanel : ActivityPanelBase
{
    const int GiftCodeHint = 400030, RechargeCodeHint = 80000091;

    [Field] TextField m_input = null!;

    protected override void Draw() =>
        m_input.Hint = ActivityTexts.Of(m_data!.type == Activity_Type.CdKeyRushVal ? RechargeCodeHint : GiftCodeHint);

    void ButtonOnClick()
    {
        if (NpcOperations.Send(NpcOperation.RedeemCode, m_input.Value))
            m_input.Value = "";
    }
}

/// <summary>What the winners and the losers of the castle war get, and when it is fought.</summary>
public sealed class ForThePlacePanel : ActivityPanelBase
{
    [Field] Label _timeDes = null!;
    [Field] Prop _winrewards = null!, _failrewards = null!;

    protected override void OnEnabled()
    {
        base.OnEnabled();
        Listen(UIEventEnum.ActivitiesRebuilt, Ask);
        this.AskWhileShown(Ask);
    }

    static void Ask() => NpcOperations.Send(NpcOperation.AskCastleSchedule);

    protected override void Draw()
    {
        if (m_data is not ForThePlaceData war)
            return;
        _timeDes.Text = war.timeDes;
        _winrewards.Fill(war.GetActivityPrizeData(1)?.props ?? []);
        _failrewards.Fill(war.GetActivityPrizeData(2)?.props ?? []);
    }
}

/// <summary>The bowl, its amount while a button is held, and the one claim after the end.</summary>
public sealed class TreasureBowlActivityPanel : ActivityPanelBase
{
    [Field] SceneObject m_controlButton = null!, m_control = null!, m_sprite = null!, m_sprite1 = null!;
    [Field] Label m_controlTitle = null!, m_controlContent = null!;
    [Field] Button m_button = null!;

    bool _hasEnded;

    protected override void OnCreated() => Ui.Listen(m_controlButton).Press.Add((_, isPressed) => PressContol(isPressed));

    protected override void OnDisabled() => PressContol(false);

    protected override void OnFrame()
    {
        if (m_data is TreasureBowlActivityData bowl && bowl.HasEnded != _hasEnded)
            bowl.StateChange();
    }

    protected override void Draw()
    {
        if (m_data is not TreasureBowlActivityData bowl)
            return;
        _hasEnded = bowl.HasEnded;
        m_controlTitle.Text = bowl.name;
        m_controlContent.Text = ActivityTexts.Format(bowl.details, bowl.treasureBowleCheckNum);
        m_sprite.Active = bowl.bowlState == TreasureBowlActivityData.Claimed;
        m_sprite1.Active = !m_sprite.Active && _hasEnded && bowl.treasureBowleCheckNum < 1;
        m_button.Owner.Active = !m_sprite.Active && !m_sprite1.Active;
        m_button.Usable = _hasEnded;
    }

    void PressContol(bool isPressed) => m_control.Active = isPressed;

    void get_award() => ActivityManager.SendGetActivityReward(activityId, 1);
}
