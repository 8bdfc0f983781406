namespace Willowgate;

/// The mark of a chosen monster turns with it, two objects further up.
public sealed class MonsterXuanzhongSet : Component
{
    protected override void OnFrame()
    {
        if (Owner.Parent?.Parent is { } monster)
            Owner.Rotation = monster.Rotation;
    }
}
