namespace Willowgate.Tests.UI;

public sealed class NoticeTests : InGame
{
    [Fact]
    public void Notices_appear_beside_an_open_window()
    {
        Enter();
        Open<UIEquipUpStar>();
        UIMessageNew.AddString("升星成功");
        UIMessageNew.AddGain("获得：金币*10");
        for (int i = 0; i < 8; i++)
            UIMessageNew.AddAttrString($"攻击: {i}", 1);
        Command("power 900000");
        List<Label> texts = [];
        Find("UIMessageNew").AllBelow(texts);
        Find("UIFightingChange").AllBelow(texts);
        texts.RemoveAll(static text => !text.Owner.ActiveInScene || text.Text.Length == 0);
        Assert.Equal(13, texts.Count);
        var frame = Find("UIEquipUpStar/frame");
        Rect area = frame.Get<Sprite>()!.Area;
        Assert.All(texts, text => Assert.False(area.Contains(frame.ToLocal(text.Owner.WorldPosition).AsVector2())));
    }

    [Fact]
    public void Loot_beside_the_open_bag_covers_nothing_of_the_main_screen()
    {
        Enter();
        Open<UIPlayerBag>();
        for (int i = 0; i < 3; i++)
            UIMessageNew.AddGain($"获得：粗制头盔*{i + 1}");
        Wait(0.1);
        List<Label> texts = [];
        Find("UIMessageNew").AllBelow(texts);
        texts.RemoveAll(static text => !text.Owner.ActiveInScene || text.Text.Length == 0);
        Assert.Equal(3, texts.Count);
        List<Sprite> parts = [];
        Find("UIMain").AllBelow(parts);
        // Lists are cut off at their edges.
        foreach (var part in parts.Where(static part => part.Owner.ActiveInScene && part.Alpha > 0 && part.Owner.Above<ScrollView>() is null))
            Assert.All(texts, text => Assert.False(Meet(text, part), $"{text.Text} on {part.Owner.Name}"));
    }

    /// <summary>The menu is still open when the page closes that was opened from it.</summary>
    [Fact]
    public void A_change_of_power_leaves_the_open_menu_free()
    {
        Enter();
        Press("UIMain/menuBtn");
        Press("UIMain/menu/horse");
        Press("UIWing/升星");
        Press("UIWing/close");
        Assert.False(Meet(Find("UIFightingChange/band").Get<Sprite>()!, Find("UIMain/menuGround").Get<Sprite>()!));
    }

    static bool Meet(Widget one, Widget other)
    {
        var (a, b) = (OnScreen(one), OnScreen(other));
        return a.X < b.Right && b.X < a.Right && a.Y < b.Top && b.Y < a.Top;
    }

    static Rect OnScreen(Widget widget)
    {
        var area = widget.Area;
        Vector2 low = Ui.ToScreen(widget.Owner.ToWorld(new(area.X, area.Y, 0))), high = Ui.ToScreen(widget.Owner.ToWorld(new(area.Right, area.Top, 0)));
        return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);
    }

    [Fact]
    public void The_tracker_begins_and_ends_with_a_whole_task_wherever_it_is_scrolled()
    {
        Enter();
        var list = Find("UIMain/MissionInterFace/Scroll List").Get<ScrollView>()!;
        var view = list.Owner.Get<Panel>()!;
        List<MainTaskItem> tasks = [];
        list.Owner.AllBelow(tasks);
        tasks.RemoveAll(static task => !task.Owner.Active);
        List<float> edges = [0];
        foreach (var task in tasks)
            edges.Add(edges[^1] + task.Owner.Get<Sprite>()!.Height);
        foreach (int notches in (int[])[0, -1, -20, 1])
        {
            list.Wheel(notches);
            Wait(2);
            Assert.Contains(list.Offset.Y, edges);
            Assert.Contains(list.Offset.Y + view.ClipRect.W, edges);
        }
    }
}
