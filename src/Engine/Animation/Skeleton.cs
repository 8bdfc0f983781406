using System.Numerics;

namespace Engine;

/// <summary>The joints of a figure. It is on the figure's root object; the meshes below follow it.</summary>
public sealed class Skeleton : Component
{
    Model? _model;
    Vector4[] _rows = [];
    Matrix4x4[] _joints = [];
    Playing _now, _before;
    float _fade;
    bool _stale = true;

    /// <summary>The file that the joints come from.</summary>
    public Model? Model
    {
        get => _model;
        set
        {
            if (_model == value)
                return;
            _model = value;
            int count = value?.Rig?.Count ?? 0;
            _rows = new Vector4[count * 3];
            _joints = new Matrix4x4[count];
            _stale = true;
        }
    }

    /// <summary>Whether a mesh that follows it is visible; set when that mesh is drawn.</summary>
    internal bool InView => SeenIn >= Clock.Frame - 1;
    internal long SeenIn { get; set; } = long.MinValue;

    protected override void OnCreated()
    {
        // Binds the meshes and animators that were created before it.
        Visuals.Reorder();
        (Owner.Above<Animator>() ?? Owner.Below<Animator>())?.Attach(this);
    }

    /// <summary>Sets the pose: one clip, cross-faded over another (1 = the first alone).</summary>
    internal void Show(in Playing now, in Playing before, float fade)
    {
        (_now, _before, _fade) = (now, before, fade);
        _stale = true;
    }

    /// <summary>Three matrix rows a joint, as the GPU takes them; null without joints. Computed on demand.</summary>
    internal Vector4[]? Rows
    {
        get
        {
            if (_stale)
                Pose();
            return _rows.Length == 0 ? null : _rows;
        }
    }

    /// <summary>The number of a joint, or -1.</summary>
    internal int Find(string joint) => _model?.Rig?.Find(joint) ?? -1;

    /// <summary>A joint's current transform, in the space of the skeleton's object.</summary>
    internal Matrix4x4 Joint(int index)
    {
        if (_stale)
            Pose();
        return _joints[index];
    }

    void Pose()
    {
        _stale = false;
        if (_model?.Rig is not { } rig)
            return;
        bool moves = _now.Clip is not null, fades = _fade < 1 && _before.Clip is not null;
        int[] map = moves ? rig.Map(_now.Clip!.Rig) : [], mapBefore = fades ? rig.Map(_before.Clip!.Rig) : [];
        var now = moves ? _now.Clip!.At(_now.Time) : default;
        var before = fades ? _before.Clip!.At(_before.Time) : default;
        for (int i = 0; i < rig.Count; i++)
        {
            var pose = moves && map[i] >= 0 ? now.Joint(map[i]) : new(rig.Turns[i], default);
            if (fades)
            {
                var other = mapBefore[i] >= 0 ? before.Joint(mapBefore[i]) : new(rig.Turns[i], default);
                pose = new(Quaternion.Lerp(other.Turn, pose.Turn, _fade), Vector3.Lerp(other.Away, pose.Away, _fade));
            }
            var joint = Matrix4x4.CreateFromQuaternion(pose.Turn);
            joint.Translation = rig.Places[i] + pose.Away;
            int parent = rig.Parents[i];
            if (parent >= 0)
                joint *= _joints[parent];
            _joints[i] = joint;
            var skin = rig.ToJoint[i] * joint;
            _rows[i * 3] = new(skin.M11, skin.M21, skin.M31, skin.M41);
            _rows[i * 3 + 1] = new(skin.M12, skin.M22, skin.M32, skin.M42);
            _rows[i * 3 + 2] = new(skin.M13, skin.M23, skin.M33, skin.M43);
        }
    }
}

/// <summary>A time in a clip; without a clip the figure is in its rest pose.</summary>
readonly record struct Playing(Motion? Clip, float Time);
