using System.Numerics;

namespace Engine;

/// <summary>Keeps its object on a joint of the nearest skeleton above: a weapon in the hand, a place for effects.</summary>
public sealed class FollowJoint : Component
{
    Model? _model;
    string _joint = "";
    int _index = -1;

    public string Joint
    {
        get => _joint;
        set
        {
            _joint = value;
            _model = null;
        }
    }

    protected override void OnLate()
    {
        if (Owner.Above<Skeleton>() is not { } skeleton)
            return;
        bool first = _model != skeleton.Model;
        if (first)
        {
            _model = skeleton.Model;
            _index = skeleton.Find(_joint);
        }
        // Out of view, the joint need not be followed.
        if (_index < 0 || !(first || skeleton.InView))
            return;
        var place = skeleton.Joint(_index);
        if (Owner.Parent is { } parent && parent != skeleton.Owner && Matrix4x4.Invert(parent.Within(skeleton.Owner), out var inverse))
            place *= inverse;
        Owner.Position = place.Translation;
        Owner.Rotation = Quaternion.Normalize(Quaternion.CreateFromRotationMatrix(place));
    }
}
