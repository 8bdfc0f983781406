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
