using System.Numerics;

namespace Engine;

/// <summary>Position, rotation and scale.</summary>
public sealed partial class SceneObject
{
    Vector3 _position, _scale = Vector3.One;
    Quaternion _rotation = Quaternion.Identity;
    Vector3 _angles;
    bool _anglesKnown = true, _worldKnown;
    Matrix4x4 _matrix;
    int _poseWatchers;

    public Vector3 Position
    {
        get => _position;
        set { if (_position != value && IsAlive) { _position = value; PoseChanged(); } }
    }

    public Quaternion Rotation
    {
        get => _rotation;
        set { if (_rotation != value && IsAlive) { _rotation = value; _anglesKnown = false; PoseChanged(); } }
    }

    /// <summary>Degrees about x, y, z; reads back what was set, each wrapped to 0..360.</summary>
    public Vector3 Angles
    {
        get
        {
            if (!_anglesKnown)
            {
                _angles = Maths.Angles(_rotation);
                _anglesKnown = true;
            }
            return _angles;
        }
        set
        {
            if (!IsAlive)
                return;
            var rotation = Maths.Rotation(value);
            _angles = new(Maths.Turn(value.X), Maths.Turn(value.Y), Maths.Turn(value.Z));
            _anglesKnown = true;
            if (_rotation == rotation)
                return;
            _rotation = rotation;
            PoseChanged();
        }
    }

    public Vector3 Scale
    {
        get => _scale;
        set { if (_scale != value && IsAlive) { _scale = value; PoseChanged(); } }
    }

    public Vector3 WorldPosition
    {
        get => Matrix.Translation;
        set => Position = Parent is null ? value : Parent.ToLocal(value);
    }

    public Quaternion WorldRotation
    {
        get => Parent is null ? _rotation : Parent.WorldRotation * _rotation;
        set => Rotation = Parent is null ? value : Quaternion.Conjugate(Parent.WorldRotation) * value;
    }

    public Vector3 WorldAngles
    {
        get => Parent is null ? Angles : Maths.Angles(WorldRotation);
        set
        {
            if (Parent is null)
                Angles = value;
            else
                WorldRotation = Maths.Rotation(value);
        }
    }

    public Vector3 WorldScale => Parent is null ? _scale : Parent.WorldScale * _scale;

    public Vector3 Right => Vector3.Transform(Vector3.UnitX, WorldRotation);
    public Vector3 Up => Vector3.Transform(Vector3.UnitY, WorldRotation);
    public Vector3 Forward => Vector3.Transform(Vector3.UnitZ, WorldRotation);

    /// <summary>The local-to-world matrix; cached until its own or an ancestor's pose changes.</summary>
    public Matrix4x4 Matrix
    {
        get
        {
            if (_worldKnown)
                return _matrix;
            _matrix = LocalMatrix;
            if (Parent is not null)
                _matrix *= Parent.Matrix;
            _worldKnown = true;
            return _matrix;
        }
    }

    /// <summary>The local-to-parent matrix.</summary>
    internal Matrix4x4 LocalMatrix
    {
        get
        {
            if (_rotation == Quaternion.Identity)
                return new(_scale.X, 0, 0, 0, 0, _scale.Y, 0, 0, 0, 0, _scale.Z, 0, _position.X, _position.Y, _position.Z, 1);
            var matrix = Matrix4x4.CreateScale(_scale) * Matrix4x4.CreateFromQuaternion(_rotation);
            matrix.Translation = _position;
            return matrix;
        }
    }

    public Vector3 ToWorld(Vector3 point) => Vector3.Transform(point, Matrix);

    public Vector3 ToLocal(Vector3 point) =>
        Matrix4x4.Invert(Matrix, out var inverse) ? Vector3.Transform(point, inverse) : point - Matrix.Translation;

    /// <summary>Turns it to face a point, up or down as well.</summary>
    public void LookAt(Vector3 point) => WorldRotation = Maths.Look(point - WorldPosition);

    /// <summary>Turns it by these angles about its own axes.</summary>
    public void Turn(Vector3 angles) => Rotation = _rotation * Maths.Rotation(angles);

    public void TurnAround(Vector3 point, Vector3 axis, float degrees)
    {
        var turn = Quaternion.CreateFromAxisAngle(Maths.Normal(axis), float.DegreesToRadians(degrees));
        WorldPosition = point + Vector3.Transform(WorldPosition - point, turn);
        WorldRotation = turn * WorldRotation;
    }

    public void ResetPose()
    {
        Position = Vector3.Zero;
        Angles = Vector3.Zero;
        Scale = Vector3.One;
    }

    void CopyPose(SceneObject from)
    {
        (_position, _rotation, _scale) = (from._position, from._rotation, from._scale);
        (_angles, _anglesKnown, _worldKnown) = (from._angles, from._anglesKnown, false);
    }

    void PoseChanged()
    {
        if (Seen)
        {
            Panels.Resized();
            if (Quad < 0 || !Sheet!.Move(this))
                Moves.Add(this);
        }
        if (_worldKnown || _poseWatchers > 0)
            ForgetWorld();
    }

    void ForgetWorld()
    {
        _worldKnown = false;
        if (_poseWatchers > 0)
            foreach (var component in Components)
                if (component is IPoseWatcher watcher)
                    watcher.PoseChanged();
        foreach (var child in Children)
            child.ParentMoved();
    }

    /// <summary>A subtree that is dirty already need not be marked again.</summary>
    void ParentMoved()
    {
        if (_worldKnown)
            ForgetWorld();
    }
}
