using static Willowgate.ActivityTexts;

namespace Willowgate;

/// <summary>How a prize row behaves, whatever its template.</summary>
public enum PrizeRowKind { Reward, Fund, Online, SingleRecharge, LoginDay, Exchange, Offer, VipOffer, Pack, Task, NoButton }

/// <summary>What stands at the end of a prize row: the main button, the plain one, the main button switched off, the plain one with that
/// look, a mark, a stamp, or nothing.</summary>
public enum PrizeButtonStyle { Main, Plain, Off, PlainOff, Mark, SoldOut, None }

/// <summary>The button of each kind of row in each state.</summary>
static class PrizeLooks
{
    public const int ID_Online_Time = 80035, YuanText = 902113;

    const int ID_RushValcheck = 70339, ID_Offline_FreeReceive = 900293, ID_Activity_ReplenishReceive = 740001;
    const int ExchangeText = 901313, PriceText = 11032, BoughtText = 70410, GoText = 10021;

    public readonly record struct Look(PrizeButtonStyle Style, Func<PrizeData, string> Caption);

    /// <summary>A login day that was missed.</summary>
    public static readonly Look MakeUp = Text(PrizeButtonStyle.Plain, ID_Activity_ReplenishReceive);

    /// <summary>A task that the player has not been given.</summary>
    public static readonly Look TaskNotHeld = new(PrizeButtonStyle.Off, static _ => "未开启");

    /// <summary>Of a fund that the player has not bought.</summary>
    public static readonly Look FundNotBought = new(PrizeButtonStyle.PlainOff, static _ => "未购买");

    /// <summary>Of a ranking that still runs.</summary>
    public static readonly Look DueAtEnd = new(PrizeButtonStyle.PlainOff, static _ => "结束后领取");

    static readonly Look s_claim = Text(PrizeButtonStyle.Main, ID_Activity_Receive),
        s_notYet = Text(PrizeButtonStyle.Off, ID_Activity_NotCanReceive);
    static readonly Look s_claimed = Text(PrizeButtonStyle.Mark, ID_SignIn_YetReceive), s_none = new(PrizeButtonStyle.None, static _ => "");
    static readonly Look s_buy = new(PrizeButtonStyle.Main, static _ => "立即购买");

    /// <summary>In the order of the states: can be claimed, not reached, claimed.</summary>
    static readonly Dictionary<PrizeRowKind, Look[]> s_looks = new()
    {
        [PrizeRowKind.Reward] = [s_claim, s_notYet, s_claimed],
        [PrizeRowKind.LoginDay] = [s_claim, s_notYet, s_claimed],
        [PrizeRowKind.Fund] = [s_claim, s_notYet with { Style = PrizeButtonStyle.PlainOff }, s_claimed],
        [PrizeRowKind.Online] = [s_claim, new(PrizeButtonStyle.Off, static prize => TimeText(OnlineSecondsLeft(prize))), s_claimed],
        [PrizeRowKind.SingleRecharge] =
            [Text(PrizeButtonStyle.Main, ID_Social_MailReceive), Text(PrizeButtonStyle.Plain, ID_RushValcheck), s_claimed],
        [PrizeRowKind.Exchange] = [Text(PrizeButtonStyle.Main, ExchangeText), s_notYet, new(PrizeButtonStyle.SoldOut, static _ => "已兑完")],
        [PrizeRowKind.Offer] = [s_buy, s_buy, new(PrizeButtonStyle.SoldOut, static _ => "已售罄")],
        [PrizeRowKind.VipOffer] = [s_buy, s_buy with { Style = PrizeButtonStyle.Plain }, Text(PrizeButtonStyle.Mark, BoughtText)],
        [PrizeRowKind.Task] = [s_claim, Text(PrizeButtonStyle.Plain, GoText), new(PrizeButtonStyle.Mark, static _ => "已完成")],
        [PrizeRowKind.NoButton] = [s_none, s_none, s_none],
    };

    public static Look For(PrizeRowKind kind, ActivityPrizeState_Type state) => s_looks[kind][(int)state];

    /// <summary>A pack has its price on the button.</summary>
    public static Look ForPack(PrizePrice price, ActivityPrizeState_Type state) => state != ActivityPrizeState_Type.Not
        ? Text(PrizeButtonStyle.Mark, price.IsFree ? ID_SignIn_YetReceive : BoughtText)
        : new(PrizeButtonStyle.Main, _ => price.IsFree ? Of(ID_Offline_FreeReceive)
            : price.IsMoney ? Of(YuanText, price.Amount) : Of(PriceText, price.Amount, ItemManager.GetMoneyNameByType(price.Currency)));

    public static PrizeRowKind KindOf(ActivityDataBase activity) => activity.type switch
    {
        Activity_Type.BuyEverDay => PrizeRowKind.Pack,
        Activity_Type.SpecialPreferential => ActivityIds.IsBuyLimit(activity.id) ? PrizeRowKind.Pack : PrizeRowKind.Offer,
        Activity_Type.VipDiscount => PrizeRowKind.VipOffer,
        Activity_Type.Online => PrizeRowKind.Online,
        Activity_Type.SingleRushValCheck => PrizeRowKind.SingleRecharge,
        Activity_Type.NewServiceLogin => PrizeRowKind.LoginDay,
        Activity_Type.Exchange => PrizeRowKind.Exchange,
        Activity_Type.WangZheDianFeng1 or Activity_Type.WangZheDianFeng2 => PrizeRowKind.Task,
        Activity_Type.ReinRank => PrizeRowKind.NoButton,
        _ => activity is GrowthFundActivityData ? PrizeRowKind.Fund : PrizeRowKind.Reward,
    };

    public static long OnlineSecondsLeft(PrizeData prize) => Math.Max(prize.condition - ActivityManager.instance.OnlineTime, 0);

    public static string TimeText(long seconds) => Of(ID_Online_Time, seconds / 60, seconds % 60);

    static Look Text(PrizeButtonStyle style, int text) => new(style, _ => Of(text));
}
