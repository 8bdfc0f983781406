namespace Willowgate;

/// <summary>The parts of a fire wall.</summary>
public enum PosEnum { None, Center, Top, Down, Left, Right }

/// <summary>A fire wall: a flame on its centre cell and on each of the four cells beside it.</summary>
public sealed class HotWallEffect : Component
{
    /// <summary>In the order of `PosEnum`.</summary>
    public List<SceneObject> effect_all = [];

    internal static (PosEnum Part, Cell Cell)[] PartsAround(Cell centre) =>
    [
        (PosEnum.Center, centre),
        (PosEnum.Top, centre with { Z = centre.Z - 1 }),
        (PosEnum.Down, centre with { Z = centre.Z + 1 }),
        (PosEnum.Left, centre with { X = centre.X - 1 }),
        (PosEnum.Right, centre with { X = centre.X + 1 }),
    ];

    /// <summary>The size of a cell depends on the map.</summary>
    protected override void OnEnabled()
    {
        foreach (var (part, cell) in PartsAround(default))
            Part(part)?.Position = Define.CellToWorld(cell);
        ShowAll();
    }

    SceneObject? Part(PosEnum part) => effect_all.ElementAtOrDefault((int)part - 1);

    public void ShowAll() => effect_all.ForEach(static part => part.Active = true);
    public void HideAll() => effect_all.ForEach(static part => part.Active = false);
    public void EffectStateShow(PosEnum part) => Part(part)?.Active = true;

    /// <summary>Shows all parts but this one.</summary>
    public void EffectStateHide(PosEnum part)
    {
        ShowAll();
        Part(part)?.Active = false;
    }
}
