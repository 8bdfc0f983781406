namespace Willowgate;

public static partial class UIEventEnum
{
    public static readonly UIEvent CastleScheduleArrived = new(19010);
    public static readonly UIEvent FundBoughtChanged = new(13018);
    public static readonly UIEvent<int> RebateStateArrived = new(13025);
    public static readonly UIEvent BowlClaimed = new(13026);
}

/// <summary>A reward activity that opens when it is announced, and whose prizes keep their order.</summary>
public abstract class AnnouncedActivityData(ActivityDef def) : RewardActivityDataBase(def)
{
    public override void WillOpen(int startTime, int endTime)
    {
        base.WillOpen(startTime, endTime);
        Open();
    }
}

/// <summary>Gift codes.</summary>
public class CDKeyActivityData : AnnouncedActivityData
{
    public CDKeyActivityData(ActivityDef def) : base(def) => panelType = ActivityPanel_Type.CDKey;
}

/// <summary>Recharge codes. The script builds it.</summary>
public sealed class CDKeyRushValActivityData(ActivityDef def) : CDKeyActivityData(def);

/// <summary>What the castle war pays: the first prize to the winners, the second to the losers.</summary>
public sealed class ForThePlaceData(ActivityDef def) : AnnouncedActivityData(def)
{
    /// <summary>When the war is fought, in the server's words.</summary>
    public string timeDes { get; private set; } = "";

    public void GetActivityTime(string text)
    {
        timeDes = text;
        StateChange();
        UIEventManager.instance.OnEvent(UIEventEnum.CastleScheduleArrived);
    }
}

/// <summary>Bought once for gold; its prizes can be claimed only afterwards.</summary>
public sealed class GrowthFundActivityData : RewardUsualActivityDataBase
{
    public GrowthFundActivityData(ActivityDef def) : base(def)
    {
        if (Helpers.instance.NormalDecodeToInt(Args.Replace(';', ',')) is [var vip, var cost, var gain])
            (condition, price, gold) = (vip, cost, gain);
    }

    /// <summary>The VIP level that the server asks for.</summary>
    public int condition { get; }
    public int price { get; }

    /// <summary>What all prizes are worth.</summary>
    public int gold { get; }
    public bool isBuy { get; set; }

    protected override bool HasReminder => isBuy && base.HasReminder;

    public void IniteData(gs2c_init_activity_of_buy_record message)
    {
        if (isBuy != (message.is_buy == 1))
        {
            isBuy = !isBuy;
            UIEventManager.instance.OnEvent(UIEventEnum.FundBoughtChanged);
        }
        ApplyStates(isBuy ? message.flags : []);
    }
}

/// <summary>Pays back a share of the gold of each recharge option, once an option.</summary>
public sealed class TopUpRebateActivityData(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    public int Percent { get; } = ActivityTexts.Numbers(def.m_args).FirstOrDefault(100) - 100;

    /// <summary>Bit k + 1: the option at place k of the recharge list has paid its rebate.</summary>
    public int rebateState
    {
        get;
        set
        {
            field = value;
            StateChange();
        }
    }
}

/// <summary>The server fills the bowl while the activity runs; it is claimed once, after the end.</summary>
public sealed class TreasureBowlActivityData(ActivityDef def) : RewardUsualActivityDataBase(def)
{
    public const int Claimed = 1;

    public int treasureBowleCheckNum => (int)amount;
    public bool HasEnded => endTime < Helpers.serverTime;

    public int bowlState
    {
        get;
        set
        {
            field = value;
            StateChange();
        }
    }

    protected override bool HasReminder => HasEnded && amount > 0 && bowlState != Claimed;

    public override void RewardStateChange(int prizeIndex, ActivityPrizeState_Type prizeState)
    {
        if (prizeIndex == 1 && prizeState == ActivityPrizeState_Type.Yet)
            bowlState = Claimed;
    }

    [MessageHandler]
    static void Processergs2c_treasure_bowl_init(gs2c_treasure_bowl_init message)
    {
        using var changes = ActivityChanges.Gather();
        ActivityManager.instance.SetBowlState(message.flag);
        ActivityManager.instance.SetBowlGold(message.gold);
        if (message.flag == Claimed)
            UIEventManager.instance.OnEvent(UIEventEnum.BowlClaimed);
    }
}
