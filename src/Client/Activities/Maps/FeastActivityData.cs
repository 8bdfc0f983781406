using System.Globalization;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The feast's experience or multiplier has changed.</summary>
    public static readonly UIEvent FeastChanged = new(15001);
}

/// <summary>What the role has gained at the feast, and its running count. The catalogue's records are
/// replaced now and then; this stays.</summary>
public sealed class FeastGains : RoleStore<FeastGains>
{
    TimeTask? _accrual;

    public int Experience { get; set; }
    public int Coins { get; set; }
    public int Multiplier { get; set; } = 1;

    public void Count(long seconds)
    {
        Stop();
        if (seconds >= 1)
            _accrual = TimeTaskManager.instance.AddTask(static _ => FeastActivityData.Current?.Accrue(), seconds, 1, null);
    }

    public void Stop()
    {
        TimeTaskManager.instance.RemoveTask(_accrual);
        _accrual = null;
    }

    protected override void OnDropped() => Stop();
}

/// <summary>The feast. While the player is there it counts his gains each second; that is a display, and the server gives them.</summary>
public sealed class FeastActivityData : DailyUsualActivityDataBase
{
    const int GainText = 10301, Exponent = 0, Factor = 1, Band = 2;

    /// <summary>A multiplier, and what it costs in gold.</summary>
    public sealed record Spend(int @double, int gold)
    {
        public Spend? next { get; set; }
    }

    /// <summary>By multiplier, which is 1 before the first purchase.</summary>
    readonly Dictionary<int, Spend> m_spend = new() { [1] = new(1, 0) };

    public FeastActivityData(ActivityDef def, GlobalVariableDef settings) : base(def)
    {
        ReadCoefficients(settings.m_feast_exp);
        var last = m_spend[1];
        foreach (int[] entry in Cells.Numbers(settings.m_map_exp_gold).Where(static entry => entry.Length == 2))
            last = last.next = m_spend[entry[0]] = new(entry[0], entry[1]);
    }

    static FeastGains Gains => FeastGains.instance;

    public static FeastActivityData? Current => ActivityManager.instance.GetActivity(Activity_Type.Feast) as FeastActivityData;

    /// <summary>Experience gained so far.</summary>
    public int exp { get => Gains.Experience; set => Gains.Experience = value; }

    /// <summary>Coins gained so far.</summary>
    public int gold { get => Gains.Coins; set => Gains.Coins = value; }

    public Spend currentSpend { get => m_spend.GetValueOrDefault(Gains.Multiplier) ?? m_spend[1]; set => Gains.Multiplier = value.@double; }

    /// <summary>For experience: the level's exponent, the factor for a second, and the size of one band of the bar.</summary>
    public float[] expRatio { get; } = [1.3f, 1.2f, 3_000_000];

    /// <summary>For coins: the same numbers as in `expRatio`.</summary>
    public float[] goldRatio { get; } = [1.5f, 0.2f, 3_000_000];

    /// <summary>How many bands the experience fills; the fraction is that of the bar.</summary>
    public double Bands => Math.Max(exp, 0) / (double)expRatio[Band];

    /// <summary>A multiplier that is no step changes nothing.</summary>
    public void Set(int multiplier) => currentSpend = m_spend.GetValueOrDefault(multiplier) ?? currentSpend;

    public void NextStep()
    {
        currentSpend = currentSpend.next ?? currentSpend;
        UIEventManager.instance.OnEvent(UIEventEnum.FeastChanged);
    }

    public void StartAccrual() => Gains.Count(endTime - Helpers.serverTime);

    internal void Accrue()
    {
        int experience = GainOf(expRatio), coins = GainOf(goldRatio);
        (exp, gold) = (exp + experience, gold + coins);
        UIEventManager.instance.OnEvent(UIEventEnum.FeastChanged);
        if (!SceneHelper.bIsChangeScene)
            UIEventManager.instance.OnEvent(UIEventEnum.SideTip, ActivityTexts.Of(GainText, experience, coins));
    }

    int GainOf(float[] ratio) => currentSpend.@double * (int)((MathF.Pow(Helpers.level, ratio[Exponent]) + Helpers.level) * ratio[Factor]);

    /// <summary>Six numbers replace the defaults, except for one that is broken and a band that is not positive.</summary>
    void ReadCoefficients(string cell)
    {
        string[] parts = cell.Split(',', ';');
        if (parts.Length != expRatio.Length + goldRatio.Length)
            return;
        for (int i = 0; i < parts.Length; i++)
        {
            var (ratio, index) = (i < expRatio.Length ? expRatio : goldRatio, i % expRatio.Length);
            if (float.TryParse(parts[i], CultureInfo.InvariantCulture, out float value) && float.IsFinite(value)
                && (index != Band || value > 0))
                ratio[index] = value;
        }
    }
}
