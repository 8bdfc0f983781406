namespace Willowgate;

public static partial class UIEventEnum
{
    /// `RechargeLinks.Options` gives another list.
    public static readonly UIEvent RechargeOptionsChanged = new(240003);
}

/// An entry of the server's recharge list. `Id` is its row of `RushValDef`.
public readonly record struct RechargeOption(int Id, int Type, int RealMoney, int GameMoney, int FirstPay);

/// What activities need of the payment flow. Commerce fills it in.
public sealed class RechargeLinks : SingleInstance<RechargeLinks>
{
    /// Starts the purchase of a row of `RushValDef`.
    public Action<int> Buy { get; set; } = static _ => { };

    /// The recharge list as it is known now.
    public Func<IReadOnlyList<RechargeOption>> Options { get; set; } = static () => [];

    /// Asks the server for that list.
    public Action? RequestOptions { get; set; }

    /// In yuan; 0 without a row.
    public static int PriceOf(int option) => RushValDefManager.GetDataByID(option)?.m_realMoney ?? 0;
}
