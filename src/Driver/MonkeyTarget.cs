namespace Willowgate.Driving;

/// <summary>Something that a player can press: a box of the interface, or a unit in the world. Its name is the same each time its window
/// opens; rows of one list differ by their captions.</summary>
sealed record MonkeyTarget(SceneObject Object, string Name, bool IsUnit = false)
{
    const int LongestCaption = 8;

    /// <summary>Where the pointer reaches it; null while it is covered, clipped or off the screen.</summary>
    public Vector2? Point => IsUnit ? PointOnUnit() : UiQuery.CentreOf(Object) is var point && Reaches(point, Object) ? point : null;

    public static List<MonkeyTarget> All()
    {
        List<MonkeyTarget> targets = [];
        Collect(Ui.Root!.Owner, "", targets);
        if (Camera.Main is not null && UIManager.instance.IsShown(nameof(UIMain)))
            targets.AddRange(CharacterManager.instance.GetMonstaerAll()
                .Select(unit => new MonkeyTarget(unit.Owner, NameOf(unit), IsUnit: true)));
        return targets;
    }

    static bool Reaches(Vector2 point, SceneObject? top) => UiQuery.IsOnScreen(point) && Ui.Top(point) == top;

    Vector2? PointOnUnit()
    {
        if (Object.Get<Capsule>() is not { Running: true } body)
            return null;
        var point = Camera.Main!.WorldToScreen(Object.ToWorld(body.Centre)).AsVector2();
        return Reaches(point, null) ? point : null;
    }

    static void Collect(SceneObject o, string window, List<MonkeyTarget> targets)
    {
        if (!o.Active)
            return;
        window = o.Get<IUIPanel>()?.GetType().Name ?? window;
        if (o.Get<Box>() is { Running: true } && CaptionOf(o) is not "退出游戏" and var caption)
            targets.Add(new(o, $"{window}/{o.Parent?.Name}/{o.Name} {caption}"));
        for (int i = 0; i < o.ChildCount; i++)
            Collect(o.Child(i), window, targets);
    }

    static string NameOf(CharacterBase unit) => unit is NPCBase ? $"NPC {unit.m_info.m_configID}" : unit.GetType().Name;

    /// <summary>Texts with numbers and long ones change too often to name anything.</summary>
    static string CaptionOf(SceneObject o) =>
        o.Get<TextField>() is null && o.Below<Label>(inactive: false)?.Text is { Length: <= LongestCaption } text
            && !text.AsSpan().ContainsAnyInRange('0', '9')
            ? text
            : "";
}
