namespace Willowgate.Gallery;

/// <summary>Measures the open windows: no text is too small, cut, wider than its button, on top of another or under a
/// button, and nothing leaves the screen.</summary>
static class LayoutCheck
{
    const int SmallestText = 18;

    /// <summary>Units by which two things may meet before a player notices.</summary>
    const float Tolerance = 3;

    /// <summary>A caption stands so far from the value before it, else both read as one.</summary>
    const float CaptionGap = 12;

    static readonly (int Width, int Height)[] s_otherScreens = [(1024, 768), (2560, 1080)];

    /// <summary>The middle of the hero's head above his feet, and half its size, in scene units.</summary>
    const float HeadHeight = 1.05f, HeadSize = 0.19f;

    /// <summary>What `NoteNotices` has found in the present scene.</summary>
    static readonly List<string> s_noted = [];

    /// <summary>A visible line of text, in the units of the interface's root.</summary>
    public sealed record Line(Label Label, Rect Area, Panel Panel);

    public static string[] Faults()
    {
        Screen.Drawn = false;
        LayOut();
        List<Line> lines = [.. Lines()];
        List<string> faults = [.. lines.Select(FaultOf).OfType<string>(), .. Overlaps(lines), .. Covered(lines)];
        // A folded menu waits beside the screen.
        HashSet<SceneObject> parked = [.. OutsideScreen().Where(outside => outside.IsHidden).Select(outside => outside.Owner)];
        var real = Platform.Window;
        foreach (var (width, height) in s_otherScreens)
        {
            Platform.Window = new SilentWindow(width, height);
            LayOut();
            faults.AddRange(OutsideScreen().Where(outside => !parked.Contains(outside.Owner))
                .Select(outside => $"{Describe(outside.Owner)} leaves a screen of {width} x {height}"));
        }
        Platform.Window = real;
        LayOut();
        faults.AddRange(s_noted);
        s_noted.Clear();
        return [.. faults.Distinct()];
    }

    /// <summary>Notes the notices that lie on another text, on a button or on the hero's face at this moment of a scene. What
    /// a window darkens does not count.</summary>
    public static void NoteNotices()
    {
        LayOut();
        bool isDarkened = UIManager.instance.Room != NoticeRoom.Free;
        List<Line> lines = [.. from line in Lines()
                               where !isDarkened || line.Label.Owner.Above<MainScreenView>() is null
                               select line with { Area = Clipped(line.Label.Owner, line.Area) }];
        var buttons = from button in Buttons()
                      where !isDarkened || button.Owner.Above<MainScreenView>() is null
                      select (button.Owner, Area: Clipped(button.Owner, button.Area));
        List<(SceneObject Owner, Rect Area)> covered = [.. lines.Select(line => (line.Label.Owner, line.Area)), .. buttons];
        if (!isDarkened && MainCharacter.instance?.controller is { } hero && Camera.Main is { } camera)
            covered.Add((hero.Owner, FaceOf(hero.Owner, camera)));
        s_noted.AddRange(from line in lines
                         let notice = NoticeOf(line.Label.Owner)
                         where notice is not null && notice.Owner.Above<OfferCard>() is null
                         from other in covered
                         where NoticeOf(other.Owner) != notice && other.Area.Within(line.Area) is { Width: > Tolerance, Height: > Tolerance }
                         select $"{Describe(line.Label.Owner)} lies on {Describe(other.Owner)}");
    }

    /// <summary>The line or banner that an object belongs to.</summary>
    static Component? NoticeOf(SceneObject o) => (Component?)o.Above<RisingLine>() ?? o.Above<NoticePlace>();

    static Rect FaceOf(SceneObject hero, Camera camera)
    {
        var middle = Space.Raise(hero.WorldPosition, HeadHeight);
        var half = camera.Owner.Right * HeadSize + camera.Owner.Up * HeadSize;
        Vector2 low = PlaceOf(middle - half), high = PlaceOf(middle + half);
        return new(low.X, low.Y, high.X - low.X, high.Y - low.Y);

        Vector2 PlaceOf(Vector3 point) => Ui.Root!.Owner.ToLocal(Ui.ToWorld(camera.WorldToScreen(point).AsVector2())).AsVector2();
    }

    /// <summary>A new object asks for its layout in its first frame.</summary>
    static void LayOut()
    {
        App.Step(0);
        App.Step(0);
    }

    static IEnumerable<SceneObject> InWindows() => Ui.Root is { } root ? UiQuery.Visible(root.Owner).Where(o => o.Above<IUIPanel>() is not null) : [];

    public static IEnumerable<Line> Lines() =>
        from o in InWindows()
        let label = o.Get<Label>()
        where label is not null && UiQuery.TextOf(o).Trim().Length > 0 && IsOpaque(label)
        from row in Enumerable.Range(0, label.Lay().Lines.Count)
        let line = new Line(label, InRoot(o, label.LineArea(row)), o.Above<Panel>()!)
        where Clipped(o, line.Area) is { Width: > 0, Height: > 0 }
        select line;

    static string? FaultOf(Line line)
    {
        var o = line.Label.Owner;
        bool isTyped = o.Above<TextField>() is { Value.Length: > 0 };
        if (line.Area.Height < SmallestText - 0.5f)
            return $"{Describe(o)} is drawn at size {line.Area.Height:0}";
        if (line.Label.Lay().IsCut && !isTyped)
            return $"{Describe(o)} is cut";
        if (!isTyped && o.Above<ScrollView>() is { Movement: Movement.Vertical } && Clipped(o, line.Area).Width < line.Area.Width - Tolerance)
            return $"{Describe(o)} is clipped at the side of its list";
        if (o.Parent!.Get<Button>() is not null && o.Parent.Get<Sprite>() is { } face && InRoot(o.Parent, face.Area) is var area
            && area.Contains(line.Area.Centre) && area.Width > area.Height * 1.2f && line.Area.Width > area.Width - Tolerance)
        {
            return $"{Describe(o)} is wider than its button";
        }
        return null;
    }

    /// <summary>Tips and dialogs cover the texts of other panels, and a chosen tab covers its caption with the same words.</summary>
    static IEnumerable<string> Overlaps(List<Line> lines) =>
        from first in lines.Index()
        from second in lines.Skip(first.Index + 1)
        where first.Item.Label.Text != second.Label.Text && first.Item.Panel == second.Panel
        where WithGap(first.Item).Within(WithGap(second)) is { Width: > Tolerance, Height: > Tolerance }
        select $"{Describe(first.Item.Label.Owner)} overlaps {Describe(second.Label.Owner)}";

    static Rect WithGap(Line line) => line.Label.Text.EndsWith('：')
        ? line.Area with { X = line.Area.X - CaptionGap, Width = line.Area.Width + CaptionGap }
        : line.Area;

    /// <summary>Texts that another button of their panel hides in part.</summary>
    static IEnumerable<string> Covered(List<Line> lines) =>
        from button in Buttons()
        let face = button.Owner.Get<Sprite>()
        where face is not null
        from line in lines
        where line.Panel == button.Owner.Above<Panel>() && line.Label.Depth <= face.Depth && !IsIn(button.Owner, line.Label.Owner)
        let area = Clipped(line.Label.Owner, line.Area)
        where Round(button.Area).Any(part => part.Within(area) is { Width: > Tolerance, Height: > Tolerance })
        select $"{Describe(line.Label.Owner)} lies under {Describe(button.Owner)}";

    /// <summary>An upright and a flat piece of the area that a round button fills, too.</summary>
    static Rect[] Round(Rect area)
    {
        float side = Math.Min(area.Width, area.Height), near = side * 0.05f, far = side * 0.3f;
        return [Inset(near, far), Inset(far, near)];

        Rect Inset(float x, float y) => new(area.X + x, area.Y + y, area.Width - 2 * x, area.Height - 2 * y);
    }

    public static bool IsIn(SceneObject whole, SceneObject? part) => part is not null && (part == whole || IsIn(whole, part.Parent));

    static IEnumerable<(SceneObject Owner, Rect Area)> Buttons() =>
        from o in InWindows()
        where o.Get<Button>() is not null && o.Get<Widget>() is { Running: true, StretchTo: null } widget && IsOpaque(widget)
        select (o, InRoot(o, o.Get<Widget>()!.Area));

    /// <summary>Texts and buttons that the edge of the screen cuts or hides.</summary>
    static IEnumerable<(SceneObject Owner, bool IsHidden)> OutsideScreen() =>
        from shown in Buttons().Concat(Lines().Select(line => (line.Label.Owner, line.Area)))
        let area = Clipped(shown.Owner, shown.Area)
        let onScreen = area.Within(Ui.Root!.View)
        where area is { Width: > 0, Height: > 0 } && (onScreen.Width < area.Width - Tolerance || onScreen.Height < area.Height - Tolerance)
        select (shown.Owner, onScreen.Width * onScreen.Height == 0);

    static bool IsOpaque(Widget widget)
    {
        float alpha = 1;
        for (var o = widget.Owner; o is not null; o = o.Parent)
            alpha *= (o.Widget?.Alpha ?? 1) * (o.Panel?.Alpha ?? 1);
        return alpha > 0.5f;
    }

    /// <summary>What the clipping panels around the object leave of the area.</summary>
    static Rect Clipped(SceneObject o, Rect area)
    {
        for (var above = o; above is not null; above = above.Parent)
            if (above.Panel is { Clip: Clip.Cut } panel)
                area = area.Within(InRoot(above, panel.View));
        return area;
    }

    static Rect InRoot(SceneObject o, Rect area) => Ui.Turn(area, o.Within(Ui.Root!.Owner));

    public static string Describe(SceneObject o)
    {
        string text = UiQuery.TextOf(o).ReplaceLineEndings(" ");
        return UiQuery.PathOf(o, Ui.Root!.Owner) + (text.Length > 0 ? $" \"{text[..Math.Min(text.Length, 20)]}\"" : "");
    }
}
