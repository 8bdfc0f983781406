using System.Globalization;

namespace Willowgate.PracticeServer;

/// <summary>The feast gives experience and coins each second. The totals and the bought multiplier last for the day.</summary>
sealed class FeastRun(Session session, ActivityDef activity) : ActivityRun(session, activity)
{
    const int ReportSeconds = 10;

    /// <summary>Reasons of a gain of which the client shows no line: at the feast it counts by itself.</summary>
    const int QuietExperience = 13, QuietCoins = 203;

    sealed class Totals
    {
        public int Experience { get; set; }
        public int Coins { get; set; }
        public int StepsBought { get; set; }
    }

    /// <summary>Exponent, factor and band for experience, then the same for coins.</summary>
    readonly float[] _coefficients =
        [.. Settings.m_feast_exp.Split(',', ';').Select(part => float.Parse(part, CultureInfo.InvariantCulture))];

    /// <summary>Multiplier and price.</summary>
    readonly int[][] _steps = Cells.Numbers(Settings.m_map_exp_gold);

    static GlobalVariableDef Settings => GlobalVariableDefManager.GetDataByID(1)!;

    Totals Today => Session.Today<Totals>();
    int Multiplier => Today.StepsBought == 0 ? 1 : _steps[Today.StepsBought - 1][0];

    public override void Report() =>
        Session.Send(new gs2c_enter_map_activity { exp = Today.Experience, coin = Today.Coins, @double = Multiplier });

    public void BuyNextStep()
    {
        if (_steps.ElementAtOrDefault(Today.StepsBought) is not [_, var price] || !Session.TryPay(new Goods(Purse.Gold, price)))
        {
            Session.AnswerNpc(NpcResult.CostNotEnough);
            return;
        }
        Today.StepsBought++;
        Session.Send(new gs2c_buy_map_exp
        {
            player_id = Session.Role, cost = price,
            cost_total = _steps.Take(Today.StepsBought).Sum(step => step[1])
        });
    }

    protected override void OnSecond()
    {
        var progress = Session.Of<Progress>();
        int experience = Gain(_coefficients[0], _coefficients[1]), coins = Gain(_coefficients[3], _coefficients[4]);
        Today.Experience += experience;
        Today.Coins += coins;
        progress.GainExperience(experience, QuietExperience);
        Session.Of<Purse>().Gain(Purse.Coin, coins, QuietCoins);
        if (Earns(PrizeSeconds))
            Pay(0, Winnings);
        if (Seconds % ReportSeconds == 0)
            Session.Of<PlayerValues>().Set([(PlayerValue.FeastExperience, Today.Experience), (PlayerValue.FeastCoins, Today.Coins)]);

        int Gain(float exponent, float factor) => Multiplier * (int)((MathF.Pow(progress.Level, exponent) + progress.Level) * factor);
    }
}
