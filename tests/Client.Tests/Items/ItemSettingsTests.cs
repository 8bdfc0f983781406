namespace Willowgate.Tests.Items;

public sealed class ItemSettingsTests : InGame
{
    /// The windows in which he has ticked them are still open, and go without being closed.
    [Theory]
    [InlineData("kick 1")]
    [InlineData("refuse c2gs_reconnect 1", "drop 0")]
    [InlineData]
    public void What_is_ticked_outlasts_every_way_out_of_the_world(params string[] drills)
    {
        Enter();
        Open<UISetting>();
        Press("UISetting/拾取");
        Press("UISetting/selected");
        var left = SystemSettingManager.instance.dic_noAutoPickup;
        Assert.NotEmpty(left);
        Open<UIPlayerBag>();
        Press("UIPlayerBag/buttons/recycle");
        Press("UIPlayerBag/hangUpSetting/寻常装备/selected");
        var recycled = SystemSettingManager.instance.dic_autoResyc;
        Assert.NotEmpty(recycled);
        long role = Helpers.PlayerInfo.m_ID;

        foreach (string drill in drills)
            Command(drill);
        if (drills.Length == 0)
            Game.SGame!.GameDestroy();
        else
            Until(() => !IsOpen<UIPlayerBag>());
        Assert.Contains($"{role},{string.Join(';', left)};", LocallySaveFile.instance.PickStr);
        Assert.Contains($"{role},{string.Join(';', recycled)};", LocallySaveFile.instance.ResycItemStr);
    }
}
