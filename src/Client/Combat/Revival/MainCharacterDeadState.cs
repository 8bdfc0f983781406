using System.Globalization;

namespace Willowgate;

public partial class WinMain
{
    /// <summary>Until when the revive ring cools down, in the server's seconds; 0 = it does not.</summary>
    public static long KingServerTime { get; set; }
}

/// <summary>Offers a fallen hero his ways back, again and again until he has risen. One timer runs all the while.</summary>
public static class MainCharacterDeadState
{
    const float AtOnceSeconds = 1, RingSeconds = 4, AnswerSeconds = 5;
    const int GoldWaitSeconds = 3;
    const int CityText = 70103, OnTheSpotText = 70104, QuestionText = 70106, LackText = 100016, RechargeText = 100032;

    static TimeTask? s_timer;

    /// <summary>An automatic request is due, or was made in this death: the ring is not tried twice.</summary>
    static bool s_isRequestDue, s_hasAsked;

    static bool LiesDead => MainCharacter.instance?.controller is { mDead: true, m_info.m_HP: < 1 };

    static bool IsRingReady =>
        EquipMents.instance.GetEquipMentItem(EquipPart.FuHuoKing) is { } ring && MainCharacterBuffs.instance.HaveBuff(ring.Param1)
        && WinMain.KingServerTime <= WinMain.C_LocalTimeMs / 1000;

    internal static void Register()
    {
        MainCharacterController.Fell += ShowDeadMessage;
        MainCharacterController.Rose += OnRose;
        CharacterManager.instance.HeroStillDead += Send;
        CommonHint.InsteadOfClosing = static () =>
        {
            Send();
            return LiesDead && !s_isRequestDue;
        };
        SceneHelper.At(Stage.Close, OnMapEntered);
        WorldReset.Register(ResetStep.Hero, static () =>
        {
            Clear();
            WinMain.KingServerTime = 0;
        });
    }

    static void OnMapEntered()
    {
        if (!Helpers.playerData.HasArrivedDead)
            return;
        Helpers.playerData.HasArrivedDead = false;
        ShowDeadMessage();
    }

    static void ShowDeadMessage()
    {
        Clear();
        Send();
    }

    /// <summary>Offers the revival: by the ring, else in the dialog; on some maps he rises by himself.
    /// Does nothing unless he lies dead.</summary>
    public static void Send()
    {
        if (!LiesDead || s_isRequestDue)
            return;
        if (Helpers.instance.ReliveNowMap)
        {
            RequestAfter(AtOnceSeconds, Revival.InTheCity);
            return;
        }
        CommonHint.m_autoSend = true;
        if (!IsOfferOpen)
            UIManager.instance.CloseAllUI();
        UIRootInstrance.instance.ShieldAllUI(true);
        if (s_hasAsked || !IsRingReady)
        {
            ShowDialog();
            Watch();
            return;
        }
        UIEventManager.instance.OnEvent(UIEventEnum.TopButtonsShown, false, true);
        RequestAfter(RingSeconds, Revival.ByRing);
    }

    static bool IsDialogOpen => UIManager.instance.GetUI<UICommonHint>()?.Owner.Active == true;
    static bool IsOfferOpen => IsDialogOpen && Hint.Current.Has(HintType.Resurgence);

    static void ShowDialog()
    {
        int price = Helpers.globalVariable?.m_recoverLifeGold ?? 0;
        bool canPay = Helpers.playerData.m_gold >= price;
        UIManager.instance.OpenUI<UICommonHint>();
        new Hint(HintType.Both | HintType.Text | HintType.Resurgence | HintType.CustomColor,
            string.Format(CultureInfo.InvariantCulture, Helpers.Language(QuestionText), price),
            new(Helpers.Language(CityText), BackToCity, UICommonHintSprite.Color_Yellow), new("", null),
            new(Helpers.Language(OnTheSpotText), canPay ? PayGold : AskToRecharge, UICommonHintSprite.ReviveGreen))
        {
            RightEnd = canPay ? Clock.Time + GoldWaitSeconds : 0,
        }.Show();
    }

    static void BackToCity()
    {
        Helpers.instance.backCityRebirth = true;
        SendRecoverMsg(Revival.InTheCity);
    }

    static void PayGold()
    {
        if (CommonHint.rightLabCDNum == 0)
            SendRecoverMsg(Revival.ForGold);
    }

    static async void AskToRecharge()
    {
        if (await IStage.Current.Confirm(Helpers.Language(LackText), confirm: Helpers.Language(RechargeText)))
        {
            CommonHint.DeteleAutoReliveTimeTask();
            UIManager.instance.OpenUI("UIRecharge");
        }
        else
            Send();
    }

    static void RequestAfter(float seconds, Revival type)
    {
        s_isRequestDue = true;
        StartTimer(seconds, () => SendRecoverMsg(type));
    }

    public static void SendRecoverMsg(Revival type)
    {
        s_isRequestDue = false;
        CloseDialog();
        s_hasAsked |= GatewayClient.Inst.Send(new c2gs_recover_life { recover_type = (int)type });
        Watch();
    }

    /// <summary>Brings the offer back when no answer came, or when something has closed it. A notice or
    /// the recharge window is waited for.</summary>
    static void Watch() => StartTimer(AnswerSeconds, static () =>
    {
        if (!LiesDead)
            return;
        if (IsDialogOpen || UIRootInstrance.instance.IsCovered)
            Watch();
        else
            Send();
    });

    static void StartTimer(float seconds, Action action)
    {
        TimeTaskManager.instance.RemoveTask(s_timer);
        s_timer = TimeTaskManager.instance.AddTask(_ => action(), seconds, null);
    }

    static void CloseDialog()
    {
        CommonHint.DeteleAutoReliveTimeTask();
        if (IsDialogOpen)
            UIManager.instance.CloseUI<UICommonHint>();
    }

    static void OnRose()
    {
        if (s_timer is not null && IsOfferOpen)
            CloseDialog();
        CommonHint.DeteleAutoReliveTimeTask();
        Clear();
    }

    public static void Clear()
    {
        TimeTaskManager.instance.RemoveTask(s_timer);
        s_timer = null;
        s_isRequestDue = s_hasAsked = false;
    }

    [MessageHandler]
    static void Processergs2c_recover_life(gs2c_recover_life message)
    {
        if (message.ret_code == 0)
            MainCharacter.instance?.controller.ResetAlive();
        else if (message.ret_code is 1 or 2)
            Refuse(message.ret_code == 1 ? "物品不足" : "元宝不足");
    }

    static async void Refuse(string reason)
    {
        await UIHelper.Tell(reason);
        CommonHint.DeteleAutoReliveTimeTask();
        Send();
    }
}
