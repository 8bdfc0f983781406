using System.Globalization;

namespace Willowgate;

public enum Currency_Type { Coin = 1, Gold = 2, yinliang = 5 }

/// <summary>Small pieces of interface that many features repeat: money, shortage tips, simple questions.</summary>
public static partial class UIHelper
{
    const int OkText = 70001, CancelText = 70002, NoCoinText = 70052, TenThousandText = 30051, MissingText = 900220, Suggestions = 42;
    const string Short = "ff0000", Enough = "09E127";

    static readonly Dictionary<int, string> s_moneys = new() { [1] = "金币", [2] = "元宝", [5] = "银两" };

    // Simple questions

    public static string GetOkWord() => LanguageManager.instance.GetValueById(OkText);
    public static string GetCancalWord() => LanguageManager.instance.GetValueById(CancelText);

    /// <summary>Waits until the dialog asks nothing else.</summary>
    public static void ShowHintOnlyOK(string str) => Tell(str);

    /// <summary>True when the player has read it, false when something else has closed the dialog. With `isOptional` false it comes back
    /// instead, until the role leaves the world.</summary>
    internal static Task<bool> Tell(string text, bool isOptional = true) =>
        PendingQuestions.instance.Add(new(HintType.Center | HintType.Text, text, "", GetOkWord())
        {
            IsOptional = isOptional,
            Waits = true,
        });

    /// <summary>The two actions close the dialog themselves.</summary>
    public static void ShowHintOkCancal(string text, Action cancal, Action ok)
    {
        UIManager.instance.OpenUI<UICommonHint>();
        new Hint(HintType.Both | HintType.Text, text, new(GetCancalWord(), cancal), new("", null), new(GetOkWord(), ok)).Show();
    }

    /// <summary>Says which money is missing and offers a way to get more. `num` is what was needed.</summary>
    public static async void ShowNoMoney(Currency_Type _type, long num)
    {
        switch (_type)
        {
            case Currency_Type.yinliang when await IStage.Current.Confirm("银两不足，是否前往兑换", "", "兑换"):
                IPurse.Current?.Exchange(Math.Max(num - Held(Currency_Type.yinliang), 0));
                break;
            case Currency_Type.Gold when await IStage.Current.Confirm(IPurse.Current?.UIRechargeStr ?? "元宝不足"):
                IPurse.Current?.Recharge();
                break;
            case Currency_Type.Coin when await Tell(LanguageManager.instance.GetValueById(NoCoinText)):
                GoldUnderspreadPopup();
                break;
        }
    }

    /// <summary>Shows a tip that an item or currency is short. The tables call it to explain a failed check.</summary>
    public static void ShowMissing(int itemOrCurrency, bool isTipOnly = false)
    {
        if (itemOrCurrency == (int)Currency_Type.Coin && !isTipOnly)
            ShowNoMoney(Currency_Type.Coin, 0);
        string name = !isTipOnly && s_moneys.TryGetValue(itemOrCurrency, out string? money) ? money : ItemDefManager.NameOf(itemOrCurrency);
        UIMessageNew.AddString(string.Format(CultureInfo.InvariantCulture, LanguageManager.instance.GetValueById(MissingText), name));
    }

    /// <summary>The first suggestion of the table that fits the player.</summary>
    public static void GoldUnderspreadPopup()
    {
        foreach (string entry in (Map_conditonDefManager.GetDataByID(Suggestions)?.m_function ?? "").Split(';'))
            if (entry.Split(',') is [var level, var rebirth, var window]
                && int.TryParse(level, out int mostLevel) && int.TryParse(rebirth, out int mostRebirth)
                && IPurse.Current?.Suggest(mostLevel, mostRebirth, window) == true)
                return;
    }

    // Amounts

    static long Held(Currency_Type money) => SynthesisDefManager.Player?.Held((int)money) ?? 0;

    public static string GetCoin(bool isNeedTransform) => MoneyTransform(Held(Currency_Type.Coin), isNeedTransform);
    public static string GetGold(bool isNeedTransform) => MoneyTransform(Held(Currency_Type.Gold), isNeedTransform);
    public static string GetYinliang(bool isNeedTransform) => MoneyTransform(Held(Currency_Type.yinliang), isNeedTransform);

    /// <summary>Abbreviates from ten thousand on: 12.3 and the unit.</summary>
    public static string MoneyTransform(long money, bool isNeedTransform) => money < 10000 || !isNeedTransform
        ? money.ToString(CultureInfo.InvariantCulture)
        : (money / 1000 / 10m).ToString("0.#", CultureInfo.InvariantCulture) + LanguageManager.instance.GetValueById(TenThousandText);

    /// <summary>The required and the owned amount, red when there is not enough.</summary>
    public static string GetEnoughMoney(long showMoney, long haveMoney) =>
        $"[{(haveMoney < showMoney ? Short : Enough)}]{MoneyTransform(showMoney, true)}/{MoneyTransform(haveMoney, true)}[-]";

    public static string GetEnoughCoin(long money) => GetEnoughMoney(money, Held(Currency_Type.Coin));
    public static string GetEnoughGold(long money) => GetEnoughMoney(money, Held(Currency_Type.Gold));
    public static string GetEnoughYinliang(long money) => GetEnoughMoney(money, Held(Currency_Type.yinliang));

    /// <summary>Name of an item, how many are needed, and how many the player has.</summary>
    public static string GetItem(int id, int num)
    {
        if (ItemDefManager.GetDataByID(id) is not { } item)
        {
            Log.Error($"There is no item {id}.");
            return "";
        }
        int held = GetItemNumber(id);
        return $"{item.m_name}X[{(held < num ? Short : Enough)}]{num}/{held}[-]";
    }

    public static int GetItemNumber(int id) => (int)(SynthesisDefManager.Player?.Held(id) ?? 0);

    // Time

    /// <summary>Days only when there are some; hours, minutes and seconds always.</summary>
    public static string ChangeTime(long time, bool isMS)
    {
        var span = TimeSpan.FromSeconds(isMS ? time / 1000 : time);
        return $"{(span.Days > 0 ? $"{span.Days}天" : "")}{span.Hours}小时{span.Minutes}分{span.Seconds}秒";
    }

    public static string ChangeTime(float time, bool isMS) => ChangeTime((long)time, isMS);
}
