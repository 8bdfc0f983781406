namespace Willowgate.Tests.UI;

public sealed class RedDotTests : WindowWorld
{
    sealed class Rule(RedDotType type) : RedDotBase
    {
        public bool Due;
        public int Asked;

        public override RedDotType GetRedDotType() => type;

        public override bool ShowRedDot(object[]? args)
        {
            Asked++;
            return Due;
        }
    }

    readonly Rule _friend, _guild;

    public RedDotTests()
    {
        _friend = new(RedDotType.Menu_Friend);
        _guild = new(RedDotType.Menu_Guild);
        RedDotManager.instance.Register(_friend);
        RedDotManager.instance.Register(_guild);
    }

    static RedDotItem Badge(params List<RedDotType> types)
    {
        var badge = new SceneObject("badge") { Active = false }.Add<RedDotItem>();
        (badge.redDotTypes, badge.Go_RedDot) = (types, new("dot", badge.Owner));
        badge.Owner.Active = true;
        return badge;
    }

    [Fact]
    public void Many_item_changes_make_two_notifications()
    {
        Badge(RedDotType.Menu_Friend);
        _friend.Asked = 0;
        for (int i = 0; i < 500; i++)
        {
            UIEventManager.instance.OnEvent(UIEventEnum.ItemAdded, 460 + i);
            if (i % 12 == 0)
                Pass(0.02);
        }
        Pass(3);
        Assert.Equal(2, _friend.Asked);
    }

    [Fact]
    public void A_badge_shows_while_one_of_its_reasons_holds()
    {
        var badge = Badge(RedDotType.Menu_Guild, RedDotType.Menu_Friend);
        Assert.False(badge.Go_RedDot!.Active);
        _guild.Due = _friend.Due = true;
        RedDotManager.instance.NotifyAll(RedDotType.Menu_Guild);
        Pass(0.1);
        Assert.True(badge.Go_RedDot.Active);

        _guild.Due = false;
        RedDotManager.instance.NotifyAll(RedDotType.Menu_Guild);
        Pass(0.1);
        Assert.True(badge.Go_RedDot.Active);

        _friend.Due = false;
        RedDotManager.instance.NotifyAll(RedDotType.Menu_Guild);
        Pass(0.1);
        Assert.False(badge.Go_RedDot.Active);
    }
}
