namespace Willowgate.Tests.Items;

/// <summary>What the player has ticked is kept, however the game ends while the page is open.</summary>
public sealed class ItemListTests : InGame
{
    const string Recycling = "UIPlayerBag/hangUpSetting/白绿装备/selected", PickUp = "UISetting/药品/selected";

    static SystemSettingManager Lists => SystemSettingManager.instance;

    void Tick()
    {
        Enter();
        Open<UIPlayerBag>();
        Press("UIPlayerBag/buttons/recycle");
        Press(Recycling);
    }

    [Theory]
    [InlineData("automatic login")]
    [InlineData("kicked out")]
    [InlineData("closed")]
    public void Ticks_outlast_an_end_that_hides_no_window(string end)
    {
        Tick();
        Open<UISetting>();
        Press("UISetting/tabs/拾取");
        Press(PickUp);
        var expected = Read();
        Assert.True(expected is ({ Length: > 0 }, { Length: > 0 }));

        if (end == "automatic login")
        {
            NetworkHelper.ReturnLogin(true, "");
            Until(() => !IsInWorld);
            Until(() => IsInWorld, 60);
        }
        else if (end == "kicked out")
        {
            Server.Command("kick 1");
            Until(IsOpen<UICommonHint>);
        }
        else
            Game.SGame!.GameDestroy();
        LocallySaveFile.instance.Destroy();
        LocallySaveFile.instance.Load();
        Assert.Equal(expected, (LocallySaveFile.instance.ResycItemStr, LocallySaveFile.instance.PickStr));

        static (string, string) Read() => (Text(Lists.dic_autoResyc), Text(Lists.dic_noAutoPickup));
        static string Text(List<int> items) => SystemSettingManager.SaveData(new() { [Helpers.PlayerInfo.m_ID] = items });
    }

    [Fact]
    public void The_words_beside_an_items_two_boxes_switch_them()
    {
        Enter();
        Open<UISetting>();
        Press("UISetting/tabs/拾取");
        Press("UISetting/详细");
        Press("UIItemList/拾取");
        Assert.Equal((1, 0), (Lists.dic_noAutoPickup.Count, Lists.dic_redNameItem.Count));
        Press("UIItemList/红名");
        Assert.Equal((1, 1), (Lists.dic_noAutoPickup.Count, Lists.dic_redNameItem.Count));
    }

    [Fact]
    public void The_next_account_begins_with_its_own_lists()
    {
        Tick();
        LogOut();
        Wait(1);
        LocallySaveFile.instance.GetAcc("another");
        Lists.SetDecos();
        Assert.Equal("", LocallySaveFile.instance.ResycItemStr);
    }
}
