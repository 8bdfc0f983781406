namespace Willowgate;

/// Tracks the monsters that overlap the hero and hide him.
public sealed class ShadowTrigger : Component, ITrigger
{
    /// Small, so that a monster on a neighbouring cell does not count.
    public const float Radius = 0.05f;

    readonly List<Collider> _monsters = [];

    [Own] public bool IsEmpty => _monsters.Count == 0;

    public void OnTrigger(Collider other, bool inside)
    {
        if (!inside ? !_monsters.Remove(other) : other.Owner.Get<MonsterBase>() is null)
            return;
        if (inside)
            _monsters.Add(other);
        Owner.Get<MainCharacterController>()?.CheckTransparencyState();
    }
}
