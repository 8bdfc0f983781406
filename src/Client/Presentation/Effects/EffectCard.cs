namespace Willowgate;

/// <summary>How an `EffectCard` lies: flat on the ground with its right edge ahead, upright on the screen, or
/// upright with its right edge ahead.</summary>
public enum CardFacing { Ground, Screen, Aimed }

/// <summary>One picture of an effect that, unlike a particle, has a direction: a crescent, a beam, a circle on the ground. It grows and
/// travels fastest at its start, and fades in the second half of its life.</summary>
public sealed class EffectCard : Component
{
    const int GroundQueue = 1600, AirQueue = 3010;

    SceneObject _quad = null!;
    Material? _material;
    float _seconds, _speed = 1;

    public Atlas? Atlas { get; set; }
    public string Picture { get; set; } = "";
    public CardFacing Facing { get; set; }
    public bool Additive { get; set; }
    public Vector4 Color { get; set; } = Vector4.One;

    /// <summary>Cards of a higher order are drawn over the others.</summary>
    public int Order { get; set; }

    public float Delay { get; set; }

    /// <summary>Seconds; 0 = it stays, at its full size.</summary>
    public float Life { get; set; }

    /// <summary>Width and height at the end.</summary>
    public Vector2 Size { get; set; } = Vector2.One;

    /// <summary>The fractions of width and height at the start.</summary>
    public Vector2 Grow { get; set; } = Vector2.One;

    /// <summary>Degrees anticlockwise at the start.</summary>
    public float Angle { get; set; }

    /// <summary>Degrees more by the end; for one that stays, in each second.</summary>
    public float Turn { get; set; }

    /// <summary>The distance that it travels during its life, in its object's space.</summary>
    public Vector3 Travel { get; set; }

    [Own] public bool IsPlaying => Life <= 0 || _seconds < Delay + Life;

    protected override void OnCreated()
    {
        _quad = new SceneObject("quad", Owner) { Layer = Owner.Layer, Active = false };
        if (Atlas?.Texture is not { } texture || Atlas.Find(Picture) is not { } picture)
            return;
        _material = GroundMark.MaterialOf(texture, picture.Rect, Additive ? MaterialKind.Additive : MaterialKind.Plain);
        _material.Queue = (Facing == CardFacing.Ground ? GroundQueue : AirQueue) + Order;
        var renderer = _quad.Add<MeshRenderer>();
        renderer.Mesh = Mesh.Quad;
        renderer.Shared = [_material];
    }

    internal void Play(float speed)
    {
        (_seconds, _speed) = (0, speed);
        Enabled = true;
        _quad.Active = false;
    }

    protected override void OnLate()
    {
        _seconds += Clock.Delta * _speed;
        _quad.Active = _seconds >= Delay && IsPlaying;
        if (!_quad.Active || _material is null || Camera.Main is not { } camera)
            return;
        float part = Life > 0 ? (_seconds - Delay) / Life : 0, eased = Life > 0 ? 1 - MathF.Pow(1 - part, 3) : 1;
        float angle = Angle + Turn * (Life > 0 ? eased : _seconds);
        var size = Size * Vector2.Lerp(Grow, Vector2.One, eased);
        _material.Color = Color with { W = Color.W * Math.Min(2 - 2 * part, 1) };
        _quad.Position = Travel * eased;
        if (Facing == CardFacing.Ground)
            _quad.Rotation = Maths.Rotation(new(-90, -90 + angle, 0));
        else
        {
            var view = camera.Owner;
            if (Facing == CardFacing.Aimed)
                angle = AimedAngle(view, angle, ref size);
            _quad.WorldRotation = view.WorldRotation * Quaternion.CreateFromAxisAngle(Vector3.UnitZ, float.DegreesToRadians(angle));
        }
        _quad.Scale = new(size, 1);
    }

    /// <summary>A card that points to the left is mirrored, so that its top stays up.</summary>
    float AimedAngle(SceneObject view, float angle, ref Vector2 size)
    {
        float right = Vector3.Dot(Owner.Forward, view.Right), up = Vector3.Dot(Owner.Forward, view.Up);
        float ahead = float.RadiansToDegrees(MathF.Atan2(up, right));
        if (right >= -0.01f)
            return ahead + angle;
        size.Y = -size.Y;
        return ahead - angle;
    }
}
