namespace Willowgate;

/// Knows the monsters that stand where the hero does and hide him.
public sealed class ShadowTrigger : Component, ITrigger
{
    /// Who only stands beside him hides nothing.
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
