namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>`RechargeLinks.Options` gives another list.</summary>
    public static readonly UIEvent RechargeOptionsChanged = new(240003);
}

/// <summary>An entry of the server's recharge list. `Id` is its row of `RushValDef`.</summary>
public readonly record struct RechargeOption(int Id, int Type, int RealMoney, int GameMoney, int FirstPay);

/// <summary>What activities need of the payment flow. Commerce fills it in.</summary>
public sealed class RechargeLinks : SingleInstance<RechargeLinks>
{
    /// <summary>Starts the purchase of a row of `RushValDef`.</summary>
    public Action<int> Buy { get; set; } = static _ => { };

    /// <summary>The recharge list as it is known now.</summary>
    public Func<IReadOnlyList<RechargeOption>> Options { get; set; } = static () => [];

    /// <summary>Asks the server for that list.</summary>
    public Action? RequestOptions { get; set; }

    /// <summary>In yuan; 0 without a row.</summary>
    public static int PriceOf(int option) => RushValDefManager.GetDataByID(option)?.m_realMoney ?? 0;
}
