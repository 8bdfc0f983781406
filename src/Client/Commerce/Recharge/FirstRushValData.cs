namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Tells the window of the first recharge that its state has changed.</summary>
    public static readonly UIEvent FirstRechargeChanged = new(13030);

    /// <summary>Tells the main screen that the state of the first recharge has changed.</summary>
    public static readonly UIEvent FirstPayChange = new(13028);
}

public enum FistRushValPrizeState_Type { Cant, Can, Yet }

/// <summary>One day's gift for the first recharge.</summary>
public sealed class FirstRushValData(int tier)
{
    public FirstRushValPrizeDef? def { get; } = FirstRushValPrizeDefManager.GetDataByID(tier);
    public int id => def?.m_iD ?? 0;
    public FistRushValPrizeState_Type prizeState { get; set; }

    /// <summary>The rewards for all, then those of the player's career.</summary>
    public List<PropData> props => PrizeData.ItemsOf($"{def?.m_awardItems};{RewardsOfCareer}");

    string? RewardsOfCareer => Helpers.PlayerInfo.m_career switch
    {
        CommonEnum.Career_Type.Warrior => def?.m_zhanShiAwardItems,
        CommonEnum.Career_Type.Master => def?.m_faShiAwardItems,
        CommonEnum.Career_Type.Taoist => def?.m_daoShiAwardItems,
        _ => "",
    };
}

public sealed partial class VIPHelper
{
    public IReadOnlyList<FirstRushValData> RushValDatas { get; } = [new(1), new(2), new(3)];

    /// <summary>Two bits a tier, reached and claimed; 0 before the first purchase.</summary>
    public int firstrushvalPrizeState { get; private set; }

    /// <summary>Every tier is claimed.</summary>
    public bool getReawrdPrizeState => RushValDatas.All(static tier => tier.prizeState == FistRushValPrizeState_Type.Yet);

    /// <summary>The first tier to claim, else the first to wait for, else the last.</summary>
    public FirstRushValData FirstRushValPrizeData =>
        FirstIn(FistRushValPrizeState_Type.Can) ?? FirstIn(FistRushValPrizeState_Type.Cant) ?? RushValDatas[^1];

    /// <summary>The mask has a bit for each option whose first bonus is used up.</summary>
    public static void RefshPayListFirstSingle(int mask)
    {
        Helpers.playerData.DoubleSingle = mask;
        EventDeleManager.instance.refreshPaidNode?.Invoke(VipRushManager.instance.RushvalList);
    }

    public void SetFirstPayAward(int mask)
    {
        firstrushvalPrizeState = mask;
        foreach (var (index, tier) in RushValDatas.Index())
            tier.prizeState = (mask >> 2 * index & 0b11) switch
            {
                0b01 => FistRushValPrizeState_Type.Can,
                0b11 => FistRushValPrizeState_Type.Yet,
                _ => FistRushValPrizeState_Type.Cant,
            };
        UIEventManager.instance.OnEvent(UIEventEnum.FirstRechargeChanged);
        UIEventManager.instance.OnEvent(UIEventEnum.FirstPayChange);
    }

    FirstRushValData? FirstIn(FistRushValPrizeState_Type state) => RushValDatas.FirstOrDefault(tier => tier.prizeState == state);
}
