namespace Willowgate.Tests.Config;

public sealed class MaterialCheckTests : ClientTest
{
    readonly Bag _bag = new() { Items = { [1] = 400, [2] = 150, [1050] = 2 }, Starred = 1050, Level = 60, VipLevel = 2 };
    readonly List<int> _notices = [];

    public MaterialCheckTests() => (SynthesisDefManager.Player, SynthesisDefManager.Missing) = (_bag, (item, _) => _notices.Add(item));

    [Theory]
    [InlineData("2,100;1050,2", true, 0)]
    [InlineData("2,100;1050,3", false, 1050)]
    [InlineData("1050,2,1", true, 0)]          // a binding does not matter here
    [InlineData("1050,2;", true, 0)]
    [InlineData("1,500;1050,3", false, 1)]     // the first that is short
    [InlineData("3,0", true, 0)]
    [InlineData("3,1", false, 3)]
    [InlineData("", false, 0)]
    [InlineData("1050,x", false, 0)]
    [InlineData("1050", false, 0)]
    public void A_material_check_passes_or_names_what_is_missing(string cell, bool enough, int missing)
    {
        AllowErrors("is left out");
        Assert.Equal(enough, SynthesisDefManager.IsMatEnough(cell, notify: true));
        Assert.Equal(missing == 0 ? [] : [missing], _notices);
        Assert.Equal(enough, SynthesisDefManager.IsMatEnough(cell, notify: false));
        Assert.Equal(missing == 0 ? 0 : 1, _notices.Count);
    }

    [Fact]
    public void Ten_times_needs_ten_times_as_much()
    {
        Assert.True(SynthesisDefManager.IsMatEnoughTen("2,15", notify: false));
        Assert.False(SynthesisDefManager.IsMatEnoughTen("2,16", notify: false));
    }

    [Theory]
    [InlineData("1050,1", true)]
    [InlineData("5,1;1051,1", false)]
    public void Starred_equipment_among_the_materials_is_detected(string cell, bool starred) =>
        Assert.Equal(starred, SynthesisDefManager.HaveStarEquitItem(cell));

    [Theory]
    [InlineData("", true, "")]
    [InlineData("23,60;25,2;44,0;7,99", true, "")]     // 7 is for the server to judge
    [InlineData("23,50;25,3", false, "VIP 3 级")]
    [InlineData("23,80;23,10", false, "等级80")]
    [InlineData("6,1", false, "1")]                    // no caption
    [InlineData("23", false, "")]
    public void A_condition_check_passes_or_names_the_unmet_condition(string cell, bool met, string asked)
    {
        AllowErrors("is left out");
        TiaojianDefManager.Load(new() { m_id = 23, m_des = "等级" }, new() { m_id = 25, m_des = "VIP {0} 级" });

        Assert.Equal(met, SynthesisDefManager.IsHaveCondition(cell, out string description));
        Assert.Equal(asked, description);
        Assert.Equal(met, SynthesisDefManager.IsHaveCondition(cell));
    }

    [Fact]
    public void A_broken_cell_is_reported_once()
    {
        var log = new List<string>();
        GameTables.Log = log.Add;
        for (int time = 0; time < 3; time++)
            SynthesisDefManager.IsMatEnough("7,3;seven,3", notify: false);

        Assert.Contains("\"seven,3\"", Assert.Single(log));
    }

    sealed class Bag : IPlayerFacts
    {
        public Dictionary<int, long> Items { get; } = [];
        public int Starred { get; init; }
        public int Level { get; init; }
        public int ReinLevel => 0;
        public int VipLevel { get; init; }
        public int ServiceOpenDays => 1;

        public long Held(int itemOrCurrency) => Items.GetValueOrDefault(itemOrCurrency);
        public bool HoldsStarred(int item) => item == Starred;
    }
}
