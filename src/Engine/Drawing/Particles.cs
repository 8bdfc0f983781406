using System.Numerics;

namespace Engine;

/// <summary>Where particles spawn and their initial direction.</summary>
public enum EmitterShape
{
    /// <summary>From one point, in all directions.</summary>
    Point,
    /// <summary>From a circle 1 across in the object's x/z plane, outward.</summary>
    Disc,
    /// <summary>From a ball 1 across, outward.</summary>
    Sphere,
    /// <summary>From one point, upward within 25 degrees.</summary>
    Cone,
}

/// <summary>A particle system of billboards: sparks, smoke, petals. Ranges are given as "min,max"; sizes and
/// speeds take the object's full scale.</summary>
public sealed class Particles : Visual
{
    struct Particle
    {
        public Vector3 Start, Speed;
        public double Born;
        public float Life, Size, Angle, Spin;
    }

    Particle[] _particles = [];
    int _count, _cycle;
    float _due;
    bool _paused, _stopped = true, _burst;

    /// <summary>The whole picture, unless there is an `Atlas`.</summary>
    public Texture? Texture { get; set; }

    /// <summary>The atlas that holds `Picture`.</summary>
    public Atlas? Atlas { get; set; }

    public string Picture { get; set; } = "";

    /// <summary>Uses additive blending.</summary>
    public bool Additive { get; set; }
    public int Queue { get; set; } = 3000;

    /// <summary>The maximum number of live particles.</summary>
    public int Max { get; set; } = 200;

    /// <summary>Particles emitted per second.</summary>
    public float Rate { get; set; } = 10;

    /// <summary>Particles emitted at once at the start.</summary>
    public int Burst { get; set; }

    /// <summary>Emission time in seconds; with `Loop` it repeats.</summary>
    public float Duration { get; set; } = 5;
    public bool Loop { get; set; } = true;
    public float Delay { get; set; }

    public Vector2 Life { get; set; } = Vector2.One;
    public Vector2 StartSize { get; set; } = Vector2.One;
    public Vector2 StartSpeed { get; set; } = Vector2.One;
    public EmitterShape Shape { get; set; } = EmitterShape.Cone;

    /// <summary>Downward acceleration, in units per second squared.</summary>
    public float Gravity { get; set; }

    /// <summary>Degrees a second.</summary>
    public Vector2 Spin { get; set; }

    /// <summary>The size factor at the end of a particle's life.</summary>
    public float SizeEnd { get; set; } = 1;
    public Vector4 ColorStart { get; set; } = Vector4.One;
    public Vector4 ColorEnd { get; set; } = Vector4.One;

    /// <summary>Particles move with the object.</summary>
    public bool Follow { get; set; }

    /// <summary>Starts whenever the object is shown.</summary>
    public bool PlayOnShow { get; set; } = true;

    /// <summary>Seconds since it began; with `Loop` that may be days ago.</summary>
    [Own] public double Time { get; private set; }
    public float Speed { get; set; } = 1;

    /// <summary>Still emitting.</summary>
    [Own] public bool Emitting => !_stopped && (Loop || Time < Delay + Duration || !_burst);

    /// <summary>False when no particle is alive and emission has stopped.</summary>
    [Own] public bool Alive => _count > 0 || Emitting;

    public void Play(bool whole = false)
    {
        Time = 0;
        _due = 0;
        _cycle = 0;
        _count = 0;
        _burst = false;
        _paused = _stopped = false;
        if (whole)
            Others(static other => other.Play());
    }

    public void Pause(bool whole = false)
    {
        _paused = true;
        if (whole)
            Others(static other => other.Pause());
    }

    /// <summary>Stops emitting; live particles finish.</summary>
    public void Stop(bool whole = false)
    {
        _stopped = true;
        _paused = false;
        if (whole)
            Others(static other => other.Stop());
    }

    void Others(Action<Particles> action)
    {
        var below = new List<Particles>();
        Owner.AllBelow(below);
        foreach (var particles in below)
            if (particles != this)
                action(particles);
    }

    protected override void OnEnabled()
    {
        base.OnEnabled();
        if (PlayOnShow)
            Play();
    }

    protected override void OnDisabled()
    {
        base.OnDisabled();
        _count = 0;
        _stopped = true;
    }

    // Movement

    private protected override void OnMove()
    {
        if (_paused || !Alive)
            return;
        double before = Time;
        Time += Clock.Delta * Math.Max(Speed, 0);
        int kept = 0;
        for (int i = 0; i < _count; i++)
            if (Time - _particles[i].Born < _particles[i].Life)
                _particles[kept++] = _particles[i];
        _count = kept;
        if (Emitting && Time >= Delay)
            Emit(Math.Max(before - Delay, 0), Time - Delay);
    }

    /// <summary>New particles are spread over the time since the last frame, so that their stream does not pulse.</summary>
    void Emit(double from, double to)
    {
        int cycle = Loop && Duration > 0 ? (int)(to / Duration) : 0;
        if (!_burst || cycle > _cycle)
            for (int i = 0; i < Burst; i++)
                Add(Time);
        (_burst, _cycle) = (true, cycle);
        if (!Loop)
            to = Math.Min(to, Duration);
        float share = Space.Quality < 2 ? 0.5f : 1, rate = Rate * share;
        _due += (float)(to - from) * rate;
        for (; _due >= 1; _due--)
            Add(Time - (_due - 1) / rate);
    }

    void Add(double born)
    {
        if (_count >= Max)
            return;
        if (_particles.Length <= _count)
            Array.Resize(ref _particles, Math.Min(Math.Max(_count * 2, 16), Max));
        var (place, way) = Begin();
        var matrix = Owner.Matrix;
        _particles[_count++] = new()
        {
            Start = Follow ? Vector3.TransformNormal(place, matrix) : Vector3.Transform(place, matrix),
            Speed = Vector3.TransformNormal(way * Pick(StartSpeed), matrix),
            Born = born,
            Life = Pick(Life),
            Size = Pick(StartSize) * Scale,
            Spin = float.DegreesToRadians(Pick(Spin)),
            Angle = Spin == default ? 0 : Maths.Random(0f, MathF.Tau),
        };
    }

    (Vector3 Place, Vector3 Way) Begin()
    {
        float turn = Maths.Random(0f, MathF.Tau);
        var (sine, cosine) = MathF.SinCos(turn);
        switch (Shape)
        {
            case EmitterShape.Disc:
                return (new Vector3(cosine, 0, sine) * (MathF.Sqrt(Maths.Random(0f, 1f)) / 2), new(cosine, 0, sine));
            case EmitterShape.Cone:
                float lean = float.DegreesToRadians(Maths.Random(0f, 25f)), side = MathF.Sin(lean);
                return (default, new(cosine * side, MathF.Cos(lean), sine * side));
            default:
                float height = Maths.Random(-1f, 1f), around = MathF.Sqrt(1 - height * height);
                var way = new Vector3(cosine * around, height, sine * around);
                return (Shape == EmitterShape.Sphere ? way / 2 : default, way);
        }
    }

    static float Pick(Vector2 range) => Maths.Random(range.X, range.Y);

    float Scale => new Vector3(Owner.Matrix.M11, Owner.Matrix.M12, Owner.Matrix.M13).Length();

    // Drawing

    /// <summary>The farthest that a particle can travel.</summary>
    public override Bounds Bounds
    {
        get
        {
            float life = Math.Max(Life.X, Life.Y), size = Math.Max(StartSize.X, StartSize.Y) * Math.Max(SizeEnd, 1);
            float reach = (0.5f + size + Math.Max(StartSpeed.X, StartSpeed.Y) * life + Math.Abs(Gravity) * life * life / 2) * Scale;
            var at = Owner.WorldPosition;
            return new(at - new Vector3(reach), at + new Vector3(reach));
        }
    }

    internal override int PartCount => _count > 0 ? 1 : 0;
    internal override int QueueOf(int part) => Queue;

    internal override void Draw(DrawList into, int part, in Frustum frustum)
    {
        var texture = Atlas?.Texture ?? Texture;
        Vector4 piece = new(0, 0, 1, 1);
        if (Atlas is { Texture: { } sheet } atlas)
        {
            if (atlas.Find(Picture) is not { } picture)
                return;
            var rect = picture.Rect;
            piece = new(rect.X / sheet.Width, 1 - rect.Top / sheet.Height, rect.Right / sheet.Width, 1 - rect.Y / sheet.Height);
        }
        Span<int> textures = [Textures.Of(texture)];
        Span<byte> slots = stackalloc byte[1];
        var corners = into.Quads(_count, Additive ? MaterialKind.Additive : MaterialKind.Plain, test: Queue >= 2000, textures, slots);
        var facing = frustum.Camera.Owner.WorldRotation;
        Vector3 right = Vector3.Transform(Vector3.UnitX, facing), up = Vector3.Transform(Vector3.UnitY, facing);
        var origin = Follow ? Owner.WorldPosition : default;
        var pull = (IsInterface ? -Vector3.UnitY : -Space.Up) * (Gravity * Scale / 2);
        for (int i = 0; i < _count; i++)
        {
            ref readonly var particle = ref _particles[i];
            float age = (float)(Time - particle.Born), part01 = Math.Clamp(age / particle.Life, 0, 1);
            var at = origin + particle.Start + particle.Speed * age + pull * (age * age);
            var (sine, cosine) = MathF.SinCos(particle.Angle + particle.Spin * age);
            float half = particle.Size * float.Lerp(1, SizeEnd, part01) / 2;
            Vector3 x = (right * cosine + up * sine) * half, y = (up * cosine - right * sine) * half;
            uint color = Vertex.Pack(Vector4.Lerp(ColorStart, ColorEnd, part01));
            corners[i * 4] = new(at - x - y, new(piece.X, piece.Y), color, slots[0]);
            corners[i * 4 + 1] = new(at + x - y, new(piece.Z, piece.Y), color, slots[0]);
            corners[i * 4 + 2] = new(at + x + y, new(piece.Z, piece.W), color, slots[0]);
            corners[i * 4 + 3] = new(at - x + y, new(piece.X, piece.W), color, slots[0]);
        }
    }
}
