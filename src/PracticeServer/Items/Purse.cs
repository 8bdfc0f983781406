namespace Willowgate.PracticeServer;

/// <summary>A role's currencies. Every change is sent to the client.</summary>
public sealed class Purse : RoleState
{
    public const int Coin = 1, Gold = 2, Silver = 5;

    const int UsualReason = 1;

    readonly Dictionary<int, int> _amounts = [];

    public int this[int currency] => _amounts.GetValueOrDefault(currency);

    /// <summary>The lowest item ids stand for currencies.</summary>
    public static bool IsCurrency(int id) => id is >= Coin and <= Silver;

    /// <summary>`reason` chooses the client's line: 1001 recycled, 203 none.</summary>
    public void Set(int currency, long amount, int reason = UsualReason)
    {
        int clamped = (int)Math.Clamp(amount, 0, int.MaxValue);
        if (clamped == this[currency])
            return;
        _amounts[currency] = clamped;
        SendSurely(new gs2c_money_changed { change_reason = reason, money_type = currency, money_value = clamped });
    }

    public void Gain(int currency, long amount, int reason = UsualReason) => Set(currency, this[currency] + amount, reason);
}
