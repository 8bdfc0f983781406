namespace Willowgate;

/// A circle around the hero that shows how far he reaches. There is one at a time.
public sealed class RangeCircle : ParticleSystemBase
{
    const float FlashSeconds = 1.5f;

    static RangeCircle? s_shown;

    internal static void Register()
    {
        var events = GameEntry.Event.CommonEvent;
        events.AddEventListener((int)CommonEventEnum.ReadySkillLockRelease,
            static slot => Show("ChangeSkillRange", ClickCheck.GroundReach(HeroCasts.instance.Reach(Convert.ToInt32(slot, null)))));
        events.AddEventListener((int)CommonEventEnum.CloseSkillLockRelease, static _ => s_shown?.Remove());
    }

    /// Shows for a moment that no target is near. Without a number of cells it takes the reach of the plain attack.
    public static void Flash(bool forPlayers, int cells = 0)
    {
        if (HeroCasts.instance.WaitingSlot == 0)
            Show(forPlayers ? "ChangePlayerRange" : "ChangeMonsterRange", cells > 0 ? cells : HeroCasts.instance.Reach(0))
                ?.AutoRemoveByTime(FlashSeconds);
    }

    static RangeCircle? Show(string name, int cells)
    {
        s_shown?.Remove();
        s_shown = EffectManager.instance.Play<RangeCircle>(name);
        float across = cells * 2 + 1;
        s_shown?.Owner.Scale = new(across * Define.MapGridX, 1, across * Define.MapGridZ);
        s_shown?.Move();
        return s_shown;
    }

    protected override void Move() => Owner.Position = MainCharacter.instance?.Owner.Position ?? default;

    protected override void OnRemoved()
    {
        if (s_shown == this)
            s_shown = null;
    }
}

/// Marks the cells at one and two steps from the hero in the eight directions: green where he could stand, red elsewhere.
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
