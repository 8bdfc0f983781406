namespace Willowgate.Tests.UI;

public sealed class HelperTests : WindowWorld
{
    [Theory]
    [InlineData(9999, true, "9999")]
    [InlineData(10000, true, "1万")]
    [InlineData(10000, false, "10000")]
    [InlineData(123456, true, "12.3万")]
    [InlineData(129999, true, "12.9万")]
    public void Large_amounts_are_abbreviated(long money, bool shortened, string shown) =>
        Assert.Equal(shown, UIHelper.MoneyTransform(money, shortened));

    [Theory]
    [InlineData(59000, true, "0小时0分59秒")]
    [InlineData(3725, false, "1小时2分5秒")]
    [InlineData(90061, false, "1天1小时1分1秒")]
    public void Times_are_written_out(long time, bool milliseconds, string shown) => Assert.Equal(shown, UIHelper.ChangeTime(time, milliseconds));

    [Theory]
    [InlineData(false, 0, 2.5f)]
    [InlineData(false, 10, 3.5f)]
    [InlineData(true, 10, -1)]
    public void The_length_of_an_effect_is_that_of_its_last_particle(bool endless, float rate, float length)
    {
        var effect = new SceneObject("effect");
        effect.Add<Particles>().Loop = false;
        effect.Get<Particles>()!.Duration = 1;
        var part = new SceneObject("sparks", effect) { Active = false }.Add<Particles>();
        part.Loop = endless;
        part.Rate = rate;
        part.Delay = 0.5f;
        part.Duration = 3;
        part.Life = new(1, 2);

        Assert.Equal(length, Helpers.ParticleSystemLength(effect));
    }

    sealed class Purse : IPurse
    {
        public readonly List<string> Told = [];

        public string UIRechargeStr => "";

        public void Exchange(long missing) => Told.Add($"exchange {missing}");
        public void Recharge() => Told.Add("recharge");

        public bool Suggest(int level, int rebirth, string window)
        {
            Told.Add($"{window} {level} {rebirth}");
            return window == "store";
        }
    }

    /// <summary>The dialog says what is missing, closes, and opens the way to get more.</summary>
    [Theory]
    [InlineData(Currency_Type.yinliang, "exchange 70")]
    [InlineData(Currency_Type.Coin, "UIFirstRushVal 60 0;store 1000 0")]
    public void A_player_short_of_money_is_offered_a_way_to_get_more(Currency_Type money, string ways)
    {
        var purse = new Purse();
        IPurse.Current = purse;
        IStage.Current = new WindowStage();
        UIHelper.ShowNoMoney(money, 70);
        App.Step();

        Assert.True(Fake.Click(Windows.GetUI<UICommonHint>()!.Owner.Below<CommonHint>()!.m_centerButton.Owner));
        Pass(0.1);

        Assert.Equal(ways, string.Join(';', purse.Told));
        Assert.False(Windows.GetUI<UICommonHint>()!.Owner.Active);
    }

    [Theory]
    [InlineData("987654,1", false, "987654不足", false)]
    [InlineData("1,5", false, "金币不足", true)]
    [InlineData("1,5", true, "不足", false)]
    public void A_shortage_is_named_and_only_the_plain_check_offers_coins(string cell, bool isTenfold, string tip, bool opensDialog)
    {
        SynthesisDefManager.Player = null;
        SynthesisDefManager.Missing = UIHelper.ShowMissing;
        var tips = Windows.OpenUI<UIMessageNew>();
        App.Step();
        Assert.False(isTenfold ? SynthesisDefManager.IsMatEnoughTen(cell, notify: true) : SynthesisDefManager.IsMatEnough(cell, notify: true));
        SynthesisDefManager.Missing = null;
        Assert.Contains(tip, Read(tips.Owner));
        Assert.Equal(opensDialog, Windows.GetUI<UICommonHint>() is not null);
    }
}
