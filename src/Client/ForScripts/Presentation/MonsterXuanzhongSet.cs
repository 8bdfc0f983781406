namespace Willowgate;

/// <summary>Turns a monster's selection mark with the monster, its grandparent object.</summary>
public sealed class MonsterXuanzhongSet : Component
{
    protected override void OnFrame()
    {
        if (Owner.Parent?.Parent is { } monster)
            Owner.Rotation = monster.Rotation;
    }
}
