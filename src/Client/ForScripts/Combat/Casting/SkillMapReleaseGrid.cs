namespace Willowgate;

/// <summary>Marks the cells at one and two steps from the hero in the eight directions: green
/// where he could stand, red elsewhere.</summary>
public sealed class SkillMapReleaseGrid : Component
{
    const int Rings = 2;

    readonly List<ParticleSystemBase> _markers = [];

    public void OnOpenScopeGrid(Cell hero)
    {
        OnCloseScopeGrid();
        for (int distance = 1; distance <= Rings; distance++)
            foreach (var way in Direction.All)
                SettingGrid(way.From(hero, distance));
    }

    void SettingGrid(Cell cell)
    {
        if (EffectManager.instance.Play<ParticleSystemBase>(MapControl.Instance.IsWalkOrRun(cell.X, cell.Z)
            ? "skillGridGreen"
            : "skillGridRed") is not { } marker)
            return;
        marker.Owner.Position = Define.CellToWorld(cell);
        marker.Owner.Scale = new(Define.MapGridX, 1, Define.MapGridZ);
        _markers.Add(marker);
    }

    public void OnCloseScopeGrid()
    {
        _markers.ForEach(static marker => marker.Remove());
        _markers.Clear();
    }

    protected override void OnDisabled() => OnCloseScopeGrid();
}
