/*
 * Builds small windows out of Make parts and plays pointer input or tweens on them. The scenes
 * first lay out their widgets; all but Tweens then hand Make.Act a series of Fake pointer actions.
 * The local Point functions turn window coordinates into the screen coordinates that Fake works
 * with. Tweens needs no pointer and starts its motions at once, those of position through Move.
 */
namespace Willowgate.Gallery;

/// <summary>Scroll views, drop-down lists and dragged items.</summary>
static class ListScenes
{
    [Scene("scrolling list", Seconds = 0.7f)]
    static void List(SceneObject stage)
    {
        var window = Make.Window(stage, "好友", 760, 760);
        Make.Picture(window, "well", -12, -20, 620, 560, depth: 1);
        var list = Make.At(window, "list", -12, -20);
        var panel = list.Add<Panel>();
        (panel.Depth, panel.Clip, panel.ClipRect) = (1, Clip.Cut, new(0, 0, 596, 536));
        var view = list.Add<ScrollView>();
        // The clipped area is 536 high, so its top edge is at 268. A cell of 72 has its middle 36
        // lower, which gives 232 for the first row. The paper is 64 high and leaves 8 between
        // rows.
        var rows = Make.At(list, "rows", 0, 232);
        (rows.Add<Grid>().CellHeight, rows.Get<Grid>()!.Flow) = (72, Flow.Down);
        for (int i = 0; i < 60; i++)
        {
            var row = Make.Picture(rows, "paper", 0, 0, 596, 64);
            row.Owner.Add<Box>();
            Make.Text(row.Owner, $"{i + 1}", -270, 0, color: Make.Soft);
            // The number rises after every five names, so no two of the sixty rows are alike: i =
            // 7 gives 白鹭2, i = 59 gives 长安12.
            Make.Text(row.Owner, ((string[])["青衫", "晚风", "白鹭", "听雨", "长安"])[i % 5] + (i / 5 + 1), -200, 0);
            Make.Text(row.Owner, $"Lv {90 - i}", 270, 0, pivot: Pivot.Right);
        }
        var groove = Make.Picture(window, "groove", 326, -20, 16, 536, depth: 1);
        groove.Owner.Add<Box>();
        var bar = groove.Owner.Add<Slider>();
        (bar.Vertical, bar.Thumb) = (true, Make.Picture(groove.Owner, "runner", 0, 0, 16, 80, depth: 2));
        view.BarY = bar;
        // A flick upward; the picture is taken while the list still moves.
        Vector2 Point(float y) => Ui.ToScreen(window.ToWorld(new(-12, y, 0)));
        // The way grows with the square of the step: from -200 the pointer goes to -195, -180,
        // -155, -120, -75, -20 and 45. The last move is the longest, so the release comes at the
        // highest speed and the list runs on.
        Make.Act(view, 1, [() => Fake.Press(Point(-200)),
            .. Enumerable.Range(1, 7).Select(step => (Action)(() => Fake.Move(Point(-200 + step * step * 5)))), Fake.Release]);
    }

    [Scene("drop list")]
    static void DropList(SceneObject stage)
    {
        var window = Make.Window(stage, "服务器", 760, 700);
        var drops = new DropList[2];
        for (int i = 0; i < 2; i++)
        {
            // The heads stand at x -160 and 160 and are 290 wide, which leaves 30 between them.
            var head = Make.Picture(window, "field", i * 320 - 160, 200, 290, 68, depth: 2);
            head.Owner.Add<Box>();
            var value = Make.Text(head.Owner, "Choose one", -120, 0);
            Make.Picture(head.Owner, "down", 114, 0, depth: 3).Color = Make.Soft;
            var list = Make.Picture(head.Owner, "tip", 0, -38, 290, 76);
            list.Pivot = Pivot.Top;
            list.Owner.Add<Panel>().Depth = 2;
            list.Owner.Add<Box>();
            // Only one row is built for the four items. DropList receives it as Row, and the words
            // come from Items, so its text is empty here.
            var row = Make.Picture(list.Owner, "white", 0, -38, 260, 48, depth: 1);
            row.Color = Maths.Color("#3F4262");
            row.Owner.Add<Box>();
            Make.Text(row.Owner, "", -110, 0, color: Make.Cream);
            var drop = head.Owner.Add<DropList>();
            (drop.List, drop.Row, drop.Label) = (list.Owner, row.Owner, value);
            drop.Items = ["春风渡", "夏荷塘", "秋水阁", "冬雪亭"];
            drops[i] = drop;
        }
        // Opens the first list, picks its child "2" and opens the second list, so that one picture
        // holds both a chosen value and an open list.
        Make.Act(drops[0], 6, () => Fake.Click(drops[0].Owner), () => Fake.Click(drops[0].List!.Child("2")!), () => Fake.Click(drops[1].Owner));
    }

    sealed class Carried : DragItem;

    [Scene("drag item")]
    static void DragItem(SceneObject stage)
    {
        var window = Make.Window(stage, "背包", 900, 560);
        // Two rows of six, 112 apart: i = 7 lies at x -168, y -42.
        for (int i = 0; i < 12; i++)
            Make.Picture(window, "slot", i % 6 * 112 - 280, 70 - i / 6 * 112, depth: 1).Owner.Add<Box>();
        SceneObject? first = null;
        for (int i = 0; i < 3; i++)
        {
            // Earlier items lie higher: the pictures have depths 9, 7 and 5, each with its star
            // one above. The first item is dragged across the other two and has to stay on top of
            // them.
            var item = Make.Picture(window, "quality" + (2 + i), i * 112 - 280, 70, depth: 3 + 2 * (3 - i)).Owner;
            Make.Picture(item, "star", 0, 0, 56, 56, depth: 4 + 2 * (3 - i));
            item.Add<Box>();
            item.Add<Carried>();
            first ??= item;
        }
        Vector2 Point(float x, float y) => Ui.ToScreen(window.ToWorld(new(x, y, 0)));
        var hand = first!.Get<Carried>()!;
        // The press falls just beside the middle of the first item, at (-280, 70). No release
        // follows in this series, so the picture shows the item in the hand.
        Make.Act(hand, 6, () => Fake.Press(Point(-270, 60)), () => Fake.Move(Point(-100, 0)), () => Fake.Move(Point(90, -20)));
        // Released after the picture, so that a viewer can use the mouse.
        Make.Act(hand, 90, Fake.Release);
    }

    [Scene("tweens", Seconds = 0.6f)]
    static void Tweens(SceneObject stage)
    {
        var window = Make.Window(stage, "动画", 1040, 720);
        // The index decides what a row does: 0 to 3 become the Ease of that value, 4 goes back and
        // forth, 5 to 8 select a case of the switch below. A name can't be moved or inserted
        // alone.
        string[] names = ["Linear", "In", "Out", "InOut", "back and forth", "turn", "grow", "fade", "shake"];
        for (int i = 0; i < names.Length; i++)
        {
            float y = 230 - i * 58;
            Make.Text(window, names[i], -440, y);
            // A trail of its positions, ten per second.
            for (int k = 0; k < 6 && i < 5; k++)
                Move(Make.Picture(window, "bead", -200, y, depth: 2), i, k * 0.1f);
            var thing = Make.Picture(window, "star", i < 5 ? -200 : 100, y, depth: 3);
            if (i < 5)
                Move(thing, i, 0.6f);
            else
                _ = i switch
                {
                    5 => Tween.Begin(thing.Owner, TweenOf.Angles, new Vector3(0, 0, 144), 1),
                    6 => Tween.Begin(thing.Owner, TweenOf.Scale, new Vector3(2), 1),
                    7 => Tween.Begin(thing.Owner, TweenOf.Alpha, 0, 1),
                    _ => Tween.Begin(thing.Owner, TweenOf.ShakePosition, new Vector3(60, 10, 0), 1),
                };
        }
    }

    /// <summary>Starts a tween that stops where it would be after that many seconds.</summary>
    static void Move(Sprite thing, int how, float seconds)
    {
        // Back and forth takes 0.4 one way, so at 0.6 it is half way back, 300 from its start. The
        // others need the full 0.6 for their 600.
        var tween = Tween.Begin(thing.Owner, TweenOf.Position, thing.Owner.Position + new Vector3(600, 0, 0), how == 4 ? 0.4f : 0.6f);
        (tween.Ease, tween.Repeat) = (how < 4 ? (Ease)how : Ease.Linear, how == 4 ? Repeat.PingPong : Repeat.Once);
        // Beads get 0 to 0.5 and freeze there; the star gets 0.6 and is left running.
        if (seconds < 0.6f)
            tween.After(seconds, () => tween.Enabled = false);
    }
}
