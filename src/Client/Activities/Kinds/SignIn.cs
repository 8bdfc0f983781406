using static Willowgate.SignInState_Type;

namespace Willowgate;

/// <summary>The month's calendar, and beside it the rewards for so many signed days.</summary>
public sealed class SignIn : ActivityPanelBase
{
    const int ID_SignIn_MonthSignInNumber = 70127, ID_SignIn_SerialDays = 70129;

    [Field] SignInItem m_items = null!;
    [Field] ChoiceTab m_serialSignIns = null!;
    [Field] Prop curShowSerialReward = null!;
    [Field] Button claimSerial = null!;
    [Field] Label m_day = null!, getSeriLab = null!;
    [Field] SceneObject m_button = null!, signedToday = null!, getSeriRedPoint = null!;

    /// <summary>The serial reward that the player has chosen, by its days. It stays until its state changes,
    /// or the number that he can claim.</summary>
    (int Days, SignInState_Type State, int Claimable) _chosen;

    SIDM Calendar => (SIDM)m_data!;
    int Claimable => Calendar.m_serial.Count(static serial => serial.state == CanSignIn);

    SSID? Selected => Calendar.m_serial.Find(serial => (serial.serialDays, serial.state, Claimable) == _chosen)
        ?? Calendar.m_serial.FindLast(static serial => serial.state == CanSignIn)
        ?? Calendar.m_serial.Find(static serial => serial.state == NotCanSignIn) ?? Calendar.GetSerial(0);

    public override void Init(ActivityDataBase? data)
    {
        _chosen = default;
        base.Init(data);
    }

    public void SignInOnClick()
    {
        if (Calendar.GetCurrentSIID() is { state: CanSignIn } today)
            Request(today.order, today.prop is { } reward ? [reward] : []);
    }

    protected override void Draw()
    {
        if (m_data is not SIDM calendar)
            return;
        m_button.Active = calendar.GetCurrentSIID() is { state: CanSignIn };
        signedToday.Active = calendar.GetCurrentSIID() is { state: YetSignIn };
        m_day.Text = ActivityTexts.Of(ID_SignIn_MonthSignInNumber, calendar.SignInDay, calendar.days);
        Rows.Fill(m_items, calendar.Days, (cell, day) => cell.Init(day, calendar));

        var shown = Selected;
        Rows.Fill(m_serialSignIns, calendar.m_serial, (tab, serial) =>
            tab.Show(ActivityTexts.Of(ID_SignIn_SerialDays, serial.serialDays), serial == shown, serial.state == CanSignIn, () =>
                ClickSeri(serial)));
        curShowSerialReward.Fill(shown?.rewards ?? []);
        getSeriRedPoint.Active = shown is { state: CanSignIn };

        claimSerial.LooksUsable = getSeriRedPoint.Active;
        getSeriLab.Text = shown?.state switch { CanSignIn => "领取", YetSignIn => "已签到", _ => "未达标" };
    }

    void ClickSeri(SSID serial)
    {
        _chosen = (serial.serialDays, serial.state, Claimable);
        Draw();
    }

    void ClickGetSeriReward()
    {
        if (Selected is { state: CanSignIn } serial)
            Request((int)SignInOrder.Serial + serial.serialDays, serial.rewards);
        else
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, Selected is { state: YetSignIn } ? "您已经领取过啦" : "不满足领取条件");
    }

    void Request(int order, List<PropData> rewards)
    {
        if (!Helpers.BagIsFull(rewards, tip: true))
            GatewayClient.Inst.Send(new c2gs_get_sign_in_award { order = order });
    }
}

/// <summary>One day of the calendar. A click on today signs; on any other day it shows the reward's tip.</summary>
public sealed class SignInItem : Component
{
    const int DateText = 10070013, ID_SignIn_Vip = 70132;

    [Field] ItemCell dayCell = null!;
    [Field] Label dayDes = null!, m_vipLabel = null!;
    [Field] Sprite m_sign = null!;

    public void Init(SIID day, SIDM calendar)
    {
        bool isMissed = day.order < calendar.CurOrder && day.state != YetSignIn;
        dayCell.Show(day.prop ?? new PropData());
        dayCell.IsGrey = isMissed;
        dayCell.IsSelected = day.state == CanSignIn;
        dayCell.Clicked = day.state == CanSignIn ? _ => Owner.Above<SignIn>()!.SignInOnClick() : null;
        dayDes.Text = day.order > calendar.CurOrder
            ? ActivityTexts.Of(DateText, calendar.Month, day.order)
            : day.state == CanSignIn ? "点击签到" : "";
        m_sign.Picture = isMissed ? "biaoqian_yiguoqi" : day.state == YetSignIn ? "biaoqian_yiqiandao" : "";
        m_vipLabel.Text = m_sign.Picture.Length == 0 && day.data is { m_vip_double: > 0 and var vip }
            ? ActivityTexts.Of(ID_SignIn_Vip, vip)
            : "";
    }
}
