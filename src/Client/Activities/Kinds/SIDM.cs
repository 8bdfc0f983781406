using static Willowgate.SignInState_Type;

namespace Willowgate;

public enum SignInState_Type { NotCanSignIn, CanSignIn, YetSignIn }

public static partial class Define
{
    public const int SignIn_Success = 0, SignIn_OrderError = 1, SignIn_ReceiveError = 2, SignIn_LevelLimit = 3;
    public const int SignIn_ResetDay = 1, SignIn_ResetMonth = 2;
}

public static partial class UIEventEnum
{
    /// <summary>A new day or month has begun.</summary>
    public static readonly UIEvent SignInReset = new(13004);

    /// <summary>Whether the server has accepted the signing.</summary>
    public static readonly UIEvent<bool> SignInAnswered = new(13005);

    /// <summary>The reward for so many signed days has another state.</summary>
    public static readonly UIEvent<int> SerialSignInChanged = new(13006);
}

/// <summary>One day of the calendar.</summary>
public sealed class SIID(int order, SignInActivityDef? data)
{
    public int order { get; } = order;
    public SignInActivityDef? data { get; } = data;
    public PropData? prop { get; } = PropData.Parse(data?.m_awardItems ?? "").FirstOrDefault();
    public SignInState_Type state { get; internal set; }
}

/// <summary>The reward for having signed on so many days of the month.</summary>
public sealed class SSID(SignInActivityDef row)
{
    public int serialDays => row.m_id;
    public List<PropData> rewards { get; } = PropData.Parse(row.m_c_awardItems);
    public SignInState_Type state { get; internal set; }
}

/// <summary>The sign-in calendar of the server's month. All states follow from two masks, today's
/// number and the count of signed days.</summary>
public sealed class SIDM : AnnouncedActivityData
{
    /// <summary>The message of a new month may come while the client's clock is still just before midnight.</summary>
    const int ClockToleranceSeconds = 600;

    SIID[] m_data = [];
    long _signed, _claimed;

    public SIDM(ActivityDef def) : base(def) => BuildMonth(Helpers.serverTime);

    public int Month { get; private set; }
    public int days => m_data.Length;
    public IReadOnlyList<SIID> Days => m_data;
    public List<SSID> m_serial { get; private set; } = [];

    /// <summary>Today's day of the month, as the server has told it.</summary>
    public int CurOrder { get; private set; }
    public int serialSignIn { get; private set; }
    public int SignInDay => m_data.Count(static day => day.state == YetSignIn);

    protected override bool HasReminder =>
        GetCurrentSIID() is { state: CanSignIn } || m_serial.Exists(static serial => serial.state == CanSignIn);

    static SIDM? Visible => ActivityManager.instance.GetActivity(Activity_Type.DaySign) as SIDM;

    public SIID? Get(int day) => m_data.ElementAtOrDefault(day - 1);
    public SIID? GetCurrentSIID() => Get(CurOrder);
    public SSID? GetSerial(int position) => m_serial.ElementAtOrDefault(position);

    public void InitSignIn(long mask) => Set(mask, CurOrder, serialSignIn, _claimed);
    public void SetOrder(int day) => Set(_signed, day, serialSignIn, _claimed);
    public void SetSerialDays(int count) => Set(_signed, CurOrder, count, _claimed);
    public void InitSerialState(long mask) => Set(_signed, CurOrder, serialSignIn, mask);

    public void SignInSuccess(int order)
    {
        if (Get(order) is { state: not YetSignIn })
            Set(_signed | 1L << order, CurOrder, serialSignIn + 1, _claimed);
    }

    public void SerialSignInSuccess(int count)
    {
        if (m_serial.Exists(serial => serial.serialDays == count))
            InitSerialState(_claimed | 1L << count);
    }

    /// <summary>An unsigned day moves on by the clock only: the new day's number may have come before this message.</summary>
    public void ResetByDay() =>
        SetOrder(HasBit(_signed, CurOrder)
            ? Math.Min(CurOrder + 1, days)
            : Math.Max(CurOrder, Helpers.DateOf(Helpers.serverTime + ClockToleranceSeconds).Day));

    public void ResetByMonth()
    {
        BuildMonth(Helpers.serverTime + ClockToleranceSeconds);
        Set(signed: 0, today: 1, count: 0, claimed: 0);
    }

    void BuildMonth(long time)
    {
        var date = Helpers.DateOf(time);
        Month = date.Month;
        m_data = [.. Enumerable.Range(1, DateTime.DaysInMonth(date.Year, Month)).Select(static day =>
            new SIID(day, SignInActivityDefManager.GetDataByID(day)))];
        m_serial = [.. m_data.Where(static day => day.data is { m_c_awardItems.Length: > 0 }).Select(static day => new SSID(day.data!))];
    }

    void Set(long signed, int today, int count, long claimed)
    {
        (_signed, CurOrder, serialSignIn, _claimed) = (signed, today, count, claimed);
        foreach (var day in m_data)
            day.state = HasBit(signed, day.order) ? YetSignIn : day.order == today ? CanSignIn : NotCanSignIn;
        foreach (var serial in m_serial)
        {
            var state = HasBit(claimed, serial.serialDays) ? YetSignIn : count >= serial.serialDays ? CanSignIn : NotCanSignIn;
            if (serial.state == state)
                continue;
            serial.state = state;
            UIEventManager.instance.OnEvent(UIEventEnum.SerialSignInChanged, serial.serialDays);
        }
        StateChange();
    }

    [MessageHandler]
    static void Processergs2c_get_sign_in_award(gs2c_get_sign_in_award message)
    {
        if (Visible is not { } calendar)
            return;
        bool isAccepted = message.ret_code == Define.SignIn_Success;
        if (isAccepted)
        {
            calendar.SignInSuccess(message.order);
            AudioPlayHelper.PlaySFX(ActivityMessages.RewardSound);
        }
        else if (message.ret_code == Define.SignIn_LevelLimit)
            UIMessageNew.AddString("等级不足，不能签到");
        else
            Helpers.TellRewardRefused(message.ret_code);
        UIEventManager.instance.OnEvent(UIEventEnum.SignInAnswered, isAccepted);
    }

    [MessageHandler]
    static void Processergs2c_continue_sign_in_award(gs2c_continue_sign_in_award message) => Visible?.SerialSignInSuccess(message.order);

    [MessageHandler]
    static void Processergs2c_reset_sign_in_award(gs2c_reset_sign_in_award message)
    {
        if (Visible is not { } calendar || message.type is not (Define.SignIn_ResetDay or Define.SignIn_ResetMonth))
            return;
        if (message.type == Define.SignIn_ResetDay)
            calendar.ResetByDay();
        else
            calendar.ResetByMonth();
        UIEventManager.instance.OnEvent(UIEventEnum.SignInReset);
    }
}
