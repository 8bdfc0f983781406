using System.Globalization;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// The feast's experience or multiplier has changed.
    public static readonly UIEvent FeastChanged = new(15001);
}

/// The feast. While the player is there it counts his gains each second; that is a display, and the server gives them.
public sealed class FeastActivityData : DailyUsualActivityDataBase
{
    const int GainText = 10301, Exponent = 0, Factor = 1, Band = 2;

    /// A multiplier, and what it costs in gold.
    public sealed record Spend(int @double, int gold)
    {
        public Spend? next { get; set; }
    }

    readonly Dictionary<int, Spend> m_spend = [];
    TimeTask? _accrual;

    public FeastActivityData(ActivityDef def, GlobalVariableDef settings) : base(def)
    {
        ReadCoefficients(settings.m_feast_exp);
        var last = currentSpend;
        foreach (int[] entry in Cells.Numbers(settings.m_map_exp_gold).Where(static entry => entry.Length == 2))
            last = last.next = m_spend[entry[0]] = new(entry[0], entry[1]);
    }

    public static FeastActivityData? Current => ActivityManager.instance.GetActivity(Activity_Type.Feast) as FeastActivityData;

    /// Gained so far.
    public int exp { get; set; }
    public int gold { get; set; }
    public Spend currentSpend { get; set; } = new(1, 0);

    /// The level's exponent, the factor for a second, and the size of one band of the bar.
    public float[] expRatio { get; } = [1.3f, 1.2f, 3_000_000];
    public float[] goldRatio { get; } = [1.5f, 0.2f, 3_000_000];

    /// How many bands the experience fills; the fraction is that of the bar.
    public double Bands => Math.Max(exp, 0) / (double)expRatio[Band];

    /// A multiplier that is no step changes nothing.
    public void Set(int multiplier) => currentSpend = m_spend.GetValueOrDefault(multiplier) ?? currentSpend;

    public void NextStep()
    {
        currentSpend = currentSpend.next ?? currentSpend;
        UIEventManager.instance.OnEvent(UIEventEnum.FeastChanged);
    }

    public void StartAccrual()
    {
        StopAccrual();
        if (endTime - Helpers.serverTime is >= 1 and var secondsLeft)
            _accrual = TimeTaskManager.instance.AddTask(_ => Accrue(), secondsLeft, 1, null);
    }

    public void StopAccrual()
    {
        TimeTaskManager.instance.RemoveTask(_accrual);
        _accrual = null;
    }

    public override void OnDestroy()
    {
        StopAccrual();
        base.OnDestroy();
    }

    void Accrue()
    {
        int experience = GainOf(expRatio), coins = GainOf(goldRatio);
        (exp, gold) = (exp + experience, gold + coins);
        UIEventManager.instance.OnEvent(UIEventEnum.FeastChanged);
        if (!SceneHelper.bIsChangeScene)
            UIEventManager.instance.OnEvent(UIEventEnum.SideTip, ActivityTexts.Of(GainText, experience, coins));
    }

    int GainOf(float[] ratio) => currentSpend.@double * (int)((MathF.Pow(Helpers.level, ratio[Exponent]) + Helpers.level) * ratio[Factor]);

    /// Six numbers replace the defaults, except for one that is broken and a band that is not positive.
    void ReadCoefficients(string cell)
    {
        string[] parts = cell.Split(',', ';');
        if (parts.Length != expRatio.Length + goldRatio.Length)
            return;
        for (int i = 0; i < parts.Length; i++)
        {
            var (ratio, index) = (i < expRatio.Length ? expRatio : goldRatio, i % expRatio.Length);
            if (float.TryParse(parts[i], CultureInfo.InvariantCulture, out float value) && float.IsFinite(value) && (index != Band || value > 0))
                ratio[index] = value;
        }
    }
}
