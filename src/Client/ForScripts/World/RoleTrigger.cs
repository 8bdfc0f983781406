namespace Willowgate;

/// <summary>Marks the position of a character in a template.</summary>
public sealed class RoleTrigger : Component;

/// <summary>When it touches the ground, all objects of its parent move to its x and z. Their height is
/// then the ground's less its own.</summary>
public sealed class CommonRoleTrigger : Component, ITrigger
{
    const int Ground = 14;

    protected override void OnCreated()
    {
        var box = Owner.GetOrAdd<Box>();
        (box.Size, box.IsTrigger) = (new(1, 200, 1), true);
    }

    public void OnTrigger(Collider other, bool inside)
    {
        if (!inside || other.Owner.Layer != Ground || Owner.Parent is not { } parent)
            return;
        var place = Owner.WorldPosition;
        place.Y = other.Owner.WorldPosition.Y - place.Y;
        for (int i = 0; i < parent.ChildCount; i++)
            parent.Child(i).WorldPosition = place;
    }
}
