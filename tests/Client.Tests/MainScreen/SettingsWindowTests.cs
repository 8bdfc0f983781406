namespace Willowgate.Tests.MainScreen;

public sealed class SettingsWindowTests : InGame
{
    static LocallySaveFile Saved => LocallySaveFile.instance;

    void OpenPage(string page)
    {
        Open<UISetting>();
        Press("UISetting/tabs/" + page);
    }

    [Fact]
    public void Settings_act_at_once_and_are_saved_when_the_window_closes()
    {
        Enter();
        float zoom = Camera.Main!.Size;
        OpenPage("基础");
        Press("UISetting/zoom/more");
        Press("UISetting/music/less");
        Drag("UISetting/players/thumb", 400, 0);
        Assert.True(Camera.Main.Size > zoom);
        Assert.Equal(("(75%)", 30), (Read("UISetting/music/value"), Saved.ScreenNumLevel));

        Press("UISetting/tabs/画面");
        Press("UISetting/screenLow");
        Assert.True(Find("UISetting/shiledEffectTog").Get<Toggle>()!.Value);
        Press("UISetting/hpTog");
        Press("UISetting/close");
        Saved.Destroy();
        Saved.Load();
        Assert.Equal((1, true, true, 30), (Saved.ScreenDefinition, Saved.ShieldingEffect, Saved.ShowHp, Saved.ScreenNumLevel));

        OpenPage("画面");
        Press("UISetting/defaults");
        Assert.Equal((3, false), (Saved.ScreenDefinition, Saved.ShieldingEffect));
    }

    [Fact]
    public void Thresholds_are_sent_once_a_change_and_come_back_with_the_next_login()
    {
        Enter();
        OpenPage("保护");
        Assert.Empty(Sent<c2gs_quick_item_set>());
        Drag("UISetting/Protection/1/thumb", -50, 0);
        Assert.Single(Sent<c2gs_quick_item_set>());
        Press("UISetting/Protection/2/more");
        int[] set = [.. SettingData.instance.autoSetSliderVal];
        Assert.True(set is [80, < 60, 30, 30, 50, 50]);

        Enter(SampleRole.Mage);
        Assert.Equal(60, SettingData.instance.autoSetSliderVal[1]);
        Enter();
        Assert.Equal(set, SettingData.instance.autoSetSliderVal);
    }

    [Fact]
    public void Each_press_on_a_threshold_is_sent_and_the_page_shows_what_the_server_keeps()
    {
        Enter();
        OpenPage("保护");
        Command("late 0 2000");
        foreach (string step in (string[])["more", "less", "more"])
            Press("UISetting/Protection/2/" + step);
        Assert.Equal([30, 20, 30], Sent<c2gs_quick_item_set>().Select(static request => request.hp[2].id));

        Command("clear");
        Until(static () => !SentRequests.IsDue(static request => request is c2gs_quick_item_set));
        var least = new gs2c_quick_item_set();
        least.hp.AddRange(Enumerable.Repeat(new properity { id = 45 }, 6));
        Push(least);
        Until(() => Read("UISetting/Protection/2/value") == "45%");
    }

    [Fact]
    public void A_late_answer_leaves_the_slider_alone_that_is_dragged()
    {
        const string Dragged = "UISetting/Protection/1";
        Enter();
        OpenPage("保护");
        Command("late 0 1500");
        Press("UISetting/Protection/2/more");
        PressDown($"{Dragged}/thumb");
        Step();
        Fake.Move(UiQuery.CentreOf(Find($"{Dragged}/thumb")) - new Vector2(80, 0));
        Step();
        string chosen = Read($"{Dragged}/value");
        Wait(2);
        Release();
        Settle();
        Assert.Equal(chosen, $"{Sent<c2gs_quick_item_set>()[^1].hp[1].id}%");
        Assert.NotEqual("60%", chosen);
    }

    [Fact]
    public void A_threshold_that_was_lost_with_the_connection_shows_what_the_server_keeps()
    {
        Enter();
        OpenPage("保护");
        string kept = Read("UISetting/Protection/2/value");
        Command($"drop {c2gs_quick_item_set.Id}");
        Press("UISetting/Protection/2/more");
        Until(() => Read("UISetting/Protection/2/value") == kept, 60);
    }

    [Theory]
    [InlineData("换角色", nameof(UIChoiceRole))]
    [InlineData("退出登录", nameof(UILogin))]
    [InlineData("公告", nameof(UINotice))]
    public void The_ways_out_lead_to_their_screens(string button, string window)
    {
        Enter();
        OpenPage("基础");
        Press("UISetting/" + button);
        if (IsOpen<UICommonHint>())
            Press("UICommonHint/确定");
        Until(() => OpenWindows.Contains(window));
    }

    [Fact]
    public void Item_lists_are_kept_by_role_and_a_damaged_entry_is_skipped()
    {
        Enter();
        long role = Hero.m_info.m_ID;
        SystemSettingManager.instance.Destroy();
        Saved.PickStr = $"{role},3;5;3;|9,x;|7,11;|{role},8;";
        var lists = SystemSettingManager.instance;
        Assert.Equal([8], lists.dic_noAutoPickup);
        Assert.Single(Lines, line => line.Contains("damaged"));

        lists.AddItemInNoPick(4, SystemSettingManager.NoPickup);
        lists.SetPicks();
        Assert.Equal(($"{role},8;4;|7,11;", false), (Saved.PickStr, Saved.PickupAll));
        lists.RemoveItemInNoPick(4, SystemSettingManager.NoPickup);
        lists.RemoveItemInNoPick(8, SystemSettingManager.NoPickup);
        Assert.True(Saved.PickupAll);
        Assert.False(lists.IsAutoPickType(-1) || lists.IsRedNameByType(-1));
    }
}
