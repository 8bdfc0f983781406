namespace Willowgate.ContentBuilder.Art;

/// <summary>One vertex of a triangle. It follows `Joint`, and `Second` by the given weight.</summary>
readonly record struct Vertex(Vector3 Place, Vector3 Normal, int Cell, int Joint, int Second, float Share);

/// <summary>Collects primitive shapes, one after another, into one triangle mesh. Colours are cells of its palette. With a `detail` under 1 the
/// same recipe needs fewer triangles.</summary>
sealed class MeshBuilder(Palette palette, float detail = 1)
{
    public readonly List<Vertex> Vertices = [];
    public readonly Palette Colours = palette;
    public readonly float Detail = detail;

    /// <summary>The crowd level of detail leaves out buttons and the edges of cloth.</summary>
    bool IsLowDetail => Detail < .25f;

    /// <summary>The transform of the next shapes.</summary>
    public Matrix4x4 At = Matrix4x4.Identity;

    /// <summary>The joint that the next shapes follow.</summary>
    public int Joint;

    /// <summary>The weight with which each vertex of the next shapes follows a second joint.</summary>
    public Func<Vector3, (int Joint, float Share)>? Sway;

    public int Triangles => Vertices.Count / 3;

    // Small things are round enough with few sides. Hats and skirts are not, and what they cover would come through.
    int Round(int steps, float radius = 0) => Math.Min(steps, Math.Max(radius > .21f ? 12 : Detail < .4f ? 6 : 8, (int)(steps * Detail)));

    /// <summary>Any surface that is a function of (u, v). `round`: u wraps around. All shapes below are made with it, except boards and boxes. Faces with
    /// a negative colour are left out.</summary>
    public void Grid(int nu, int nv, bool round, Func<float, float, Vector3> place, Func<float, float, int> paint, bool flat = false,
        bool inside = false)
    {
        var places = new Vector3[nu + 1, nv + 1];
        var normals = new Vector3[nu + 1, nv + 1];
        for (int i = 0; i <= nu; i++)
            for (int j = 0; j <= nv; j++)
                places[i, j] = Vector3.Transform(place((float)i / nu, (float)j / nv), At);
        for (int i = 0; i < nu; i++)
            for (int j = 0; j < nv; j++)
            {
                var (a, b, c, d) = (places[i, j], places[i + 1, j], places[i + 1, j + 1], places[i, j + 1]);
                var face = Vector3.Cross(b - a, d - a) + Vector3.Cross(d - c, b - c);
                normals[i, j] += face;
                normals[i + 1, j] += face;
                normals[i, j + 1] += face;
                normals[i + 1, j + 1] += face;
            }
        for (int j = 0; round && j <= nv; j++)
            normals[0, j] = normals[nu, j] = normals[0, j] + normals[nu, j];
        foreach (int j in (int[])[0, nv])
            if ((places[0, j] - places[nu / 2, j]).LengthSquared() < 1e-10f)
                ShareNormal(normals, nu, j);
        for (int i = 0; i < nu; i++)
            for (int j = 0; j < nv; j++)
            {
                int cell = paint((i + .5f) / nu, (j + .5f) / nv);
                if (cell < 0)
                    continue;
                var (a, b, c, d) = ((i, j), (i + 1, j), (i + 1, j + 1), (i, j + 1));
                if (inside)
                    (b, d) = (d, b);
                Triangle(a, b, c);
                Triangle(a, c, d);
                void Triangle((int, int) a, (int, int) b, (int, int) c) =>
                    Add(Place(a), Place(b), Place(c), Normal(a), Normal(b), Normal(c), cell, flat);
            }
        Vector3 Place((int I, int J) at) => places[at.I, at.J];
        Vector3 Normal((int I, int J) at) => inside ? -normals[at.I, at.J] : normals[at.I, at.J];
    }

    // All edges meet in a pole: it has one normal.
    static void ShareNormal(Vector3[,] normals, int nu, int j)
    {
        var sum = Vector3.Zero;
        for (int i = 0; i <= nu; i++)
            sum += normals[i, j];
        for (int i = 0; i <= nu; i++)
            normals[i, j] = sum;
    }

    void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 na, Vector3 nb, Vector3 nc, int cell, bool flat)
    {
        var face = Vector3.Cross(b - a, c - a);
        if (face.LengthSquared() < 1e-16f)
            return;
        face = Vector3.Normalize(face);
        Vertices.Add(Vertex(a, na));
        Vertices.Add(Vertex(b, nb));
        Vertices.Add(Vertex(c, nc));

        Vertex Vertex(Vector3 place, Vector3 normal)
        {
            var (second, share) = Sway?.Invoke(place) ?? (Joint, 0);
            return new(place, flat || normal.LengthSquared() < 1e-16f ? face : Vector3.Normalize(normal), cell, Joint, second, share);
        }
    }

    /// <summary>A surface of revolution: a profile rotated about the line from a to b: t, radius, t, radius ... with t from 0 to 1 along the line. Bands colour
    /// sections of the line: a hem, a belt, a collar. `squash` flattens the depth.</summary>
    public void Turn(Vector3 a, Vector3 b, float[] profile, int cell, float squash = 1, int around = 20, bool flat = false,
        bool soft = true, params (float From, float To, int Cell)[] bands)
    {
        var axis = Vector3.Normalize(b - a);
        var side = Across(axis);
        var deep = Vector3.Cross(axis, side);
        float length = (b - a).Length();
        var rings = Rings(profile, soft && !flat && !IsLowDetail ? Detail < 1 ? 2 : 4 : 1, bands);
        Grid(flat ? around : Round(around, rings.Max(t => Radius(profile, t, false))), rings.Count - 1, true, (u, v) =>
        {
            float t = rings[(int)MathF.Round(v * (rings.Count - 1))], r = Radius(profile, t, soft && !flat), angle = u * MathF.Tau;
            return a + axis * (t * length) + (side * MathF.Cos(angle) + deep * (MathF.Sin(angle) * squash)) * r;
        }, (_, v) =>
        {
            int i = Math.Min((int)(v * (rings.Count - 1)), rings.Count - 2);
            float t = (rings[i] + rings[i + 1]) / 2;
            foreach (var (from, to, band) in bands)
                if (t >= from && t <= to)
                    return band;
            return cell;
        }, flat);
    }

    static readonly Vector3[] s_across = [Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY];

    static Vector3 Across(Vector3 axis) => Across(axis, MathF.Abs(axis.X) > .9f ? Vector3.UnitZ : Vector3.UnitX);

    static Vector3 Across(Vector3 axis, Vector3 side) => Vector3.Normalize(side - axis * Vector3.Dot(side, axis));

    // The heights at which a rotated profile has vertex rings: its own points, steps between them, edges of bands.
    static List<float> Rings(float[] profile, int steps, (float From, float To, int Cell)[] bands)
    {
        var rings = new List<float>();
        for (int i = 0; i + 2 < profile.Length; i += 2)
            for (int k = 0; k < steps; k++)
                rings.Add(profile[i] + (profile[i + 2] - profile[i]) * k / steps);
        rings.Add(profile[^2]);
        foreach (var (from, to, _) in bands)
            foreach (float edge in (float[])[from, to])
                if (edge > profile[0] && edge < profile[^2] && !rings.Exists(ring => MathF.Abs(ring - edge) < 1e-4f))
                    rings.Add(edge);
        rings.Sort();
        return rings;
    }

    // The radius at t: straight between the points of the profile, or a curve through them.
    static float Radius(float[] profile, float t, bool soft)
    {
        int i = 0;
        while (i + 4 < profile.Length && t > profile[i + 2])
            i += 2;
        var (t0, r0, t1, r1) = (profile[i], profile[i + 1], profile[i + 2], profile[i + 3]);
        float span = t1 - t0, x = span > 0 ? Math.Clamp((t - t0) / span, 0, 1) : 0;
        if (!soft)
            return r0 + (r1 - r0) * x;
        float m0 = i < 2 ? (r1 - r0) / span : Slope(i), m1 = i + 4 >= profile.Length ? (r1 - r0) / span : Slope(i + 2);
        float x2 = x * x, x3 = x2 * x;
        return MathF.Max(0, (2 * x3 - 3 * x2 + 1) * r0 + (x3 - 2 * x2 + x) * span * m0 + (3 * x2 - 2 * x3) * r1 + (x3 - x2) * span * m1);

        float Slope(int k) => (profile[k + 3] - profile[k - 1]) / MathF.Max(1e-4f, profile[k + 2] - profile[k - 2]);
    }

    /// <summary>A ball whose radius may change with the direction: heads, hair, helmets, tree tops, stones.</summary>
    public void Globe(Vector3 middle, Vector3 size, Func<Vector3, float>? radius, int cell, int around = 26, bool flat = false,
        Func<Vector3, int>? paint = null)
    {
        if (IsLowDetail && MathF.Max(size.X, size.Y) < .03f)
            return;
        around = Round(around, size.X);
        Grid(around, Math.Max(5, around * 2 / 3), true, (u, v) =>
        {
            var direction = Direction(u, v);
            return middle + direction * (radius?.Invoke(direction) ?? 1) * size;
        }, (u, v) => paint?.Invoke(Direction(u, v)) ?? cell, flat);
    }

    public void Ball(Vector3 middle, float radius, int cell, float high = 1, float deep = 1, int around = 14) =>
        Globe(middle, new Vector3(radius, radius * high, radius * deep), null, cell, around);

    static Vector3 Direction(float u, float v)
    {
        var (sin, cos) = MathF.SinCos(u * MathF.Tau);
        var (up, flat) = MathF.SinCos((v - .5f) * MathF.PI);
        return new(cos * flat, up, -sin * flat);
    }

    /// <summary>A capsule from a to b.</summary>
    public void Limb(Vector3 a, Vector3 b, float r0, float r1, int cell, int around = 12, float squash = 1)
    {
        float length = (b - a).Length(), t0 = r0 / length, t1 = r1 / length;
        Turn(a, b, [-t0, 0, -t0 * .7f, r0 * .71f, 0, r0, 1, r1, 1 + t1 * .7f, r1 * .71f, 1 + t1, 0], cell, squash, around, false, false);
    }

    /// <summary>A tube along several points: tails, strands of hair, branches, ropes.</summary>
    public void Tube(Vector3[] way, Func<float, float> radius, int cell, int around = 10, float squash = 1)
    {
        // The same direction for the whole tube: another one halfway would twist its surface.
        var across = s_across.MinBy(direction => way.Zip(way.Skip(1)).Max(piece =>
            MathF.Max(.9f, MathF.Abs(Vector3.Dot(direction, Vector3.Normalize(piece.Second - piece.First))))));
        Grid(Round(around), way.Length * (Detail < .4f ? 2 : Detail < 1 ? 3 : 4), true, (u, v) =>
        {
            var axis = Vector3.Normalize(Along(way, MathF.Min(1, v + .01f)) - Along(way, MathF.Max(0, v - .01f)));
            var side = Across(axis, across);
            var (sin, cos) = MathF.SinCos(u * MathF.Tau);
            return Along(way, v) + (side * cos + Vector3.Cross(axis, side) * sin * squash) * radius(v);
        }, (_, _) => cell);
    }

    /// <summary>A smooth curve through all points.</summary>
    public static Vector3 Along(Vector3[] way, float t)
    {
        float x = t * (way.Length - 1);
        int i = Math.Min((int)x, way.Length - 2);
        x -= i;
        var (a, b, c, d) = (way[Math.Max(0, i - 1)], way[i], way[i + 1], way[Math.Min(way.Length - 1, i + 2)]);
        return .5f * (2 * b + (c - a) * x + (2 * a - 5 * b + 4 * c - d) * x * x + (3 * b - a - 3 * c + d) * x * x * x);
    }

    /// <summary>A thin cloth with two sides and an edge: cloaks, banners, collars, leaves, wings.</summary>
    public void Cloth(int nu, int nv, Func<float, float, Vector3> place, float thick, Func<float, float, int> paint)
    {
        Grid(nu, nv, false, (u, v) => Off(u, v, 1), paint);
        Grid(nu, nv, false, (u, v) => Off(u, v, -1), paint, inside: true);
        if (IsLowDetail)
            return;
        Grid(nu, 1, false, (u, v) => Off(u, 0, v * 2 - 1), (u, _) => paint(u, 0));
        Grid(nu, 1, false, (u, v) => Off(u, 1, 1 - v * 2), (u, _) => paint(u, 1));
        Grid(nv, 1, false, (u, v) => Off(0, u, 1 - v * 2), (u, _) => paint(0, u));
        Grid(nv, 1, false, (u, v) => Off(1, u, v * 2 - 1), (u, _) => paint(1, u));

        Vector3 Off(float u, float v, float side)
        {
            const float Near = .01f;
            var along = place(MathF.Min(1, u + Near), v) - place(MathF.Max(0, u - Near), v);
            var down = place(u, MathF.Min(1, v + Near)) - place(u, MathF.Max(0, v - Near));
            var normal = Vector3.Cross(along, down);
            return place(u, v) + (normal.LengthSquared() < 1e-14f ? Vector3.UnitZ : Vector3.Normalize(normal)) * thick * side * .5f;
        }
    }

    /// <summary>A flat convex shape cut out of a board: axe heads, signs, feathers. Its points run round it in the plane of right and up.</summary>
    public void Board(Vector3 middle, Vector3 right, Vector3 up, float thick, int cell, params float[] outline)
    {
        int count = outline.Length / 2;
        float area = 0;
        for (int i = 0; i < count; i++)
        {
            int j = (i + 1) % count;
            area += outline[2 * i] * outline[2 * j + 1] - outline[2 * j] * outline[2 * i + 1];
        }
        var points = new Vector3[count];
        var centre = Vector3.Zero;
        for (int i = 0; i < count; i++)
        {
            int k = area > 0 ? i : count - 1 - i;
            points[i] = middle + right * outline[2 * k] + up * outline[2 * k + 1];
            centre += points[i] / count;
        }
        var half = Vector3.Normalize(Vector3.Cross(right, up)) * thick / 2;
        for (int i = 0; i < count; i++)
        {
            var (a, b) = (points[i], points[(i + 1) % count]);
            Flat(centre + half, a + half, b + half);
            Flat(centre - half, b - half, a - half);
            Flat(a - half, b - half, b + half);
            Flat(a - half, b + half, a + half);
        }

        void Flat(Vector3 a, Vector3 b, Vector3 c) =>
            Add(Vector3.Transform(a, At), Vector3.Transform(b, At), Vector3.Transform(c, At), default, default, default, cell, true);
    }

    public void Box(Vector3 middle, Vector3 half, int cell, float yaw = 0, float lean = 0)
    {
        var turn = Matrix4x4.CreateRotationX(lean) * Matrix4x4.CreateRotationY(yaw);
        Board(middle, Vector3.Transform(Vector3.UnitX, turn), Vector3.Transform(Vector3.UnitY, turn), half.Z * 2, cell,
            -half.X, -half.Y, half.X, -half.Y, half.X, half.Y, -half.X, half.Y);
    }

    /// <summary>A spot painted on a globe: eyes, cheeks, brows, mouths. `lift` raises later spots over earlier ones.</summary>
    public void Spot(Vector3 middle, Vector3 size, Func<Vector3, float>? radius, float yaw, float pitch, float wide, float high, int cell,
        float lift = .012f, float turn = 0, float bend = 0)
    {
        var (sin, cos) = MathF.SinCos(turn);
        Grid(Round(18), 2, true, (u, v) =>
        {
            var (up, along) = MathF.SinCos(u * MathF.Tau);
            float x = along * wide * (1 - v), y = up * high * (1 - v);
            float toSide = yaw + x * cos - y * sin, toTop = pitch + x * sin + y * cos + x * x * bend;
            var direction = new Vector3(MathF.Sin(toSide) * MathF.Cos(toTop), MathF.Sin(toTop), MathF.Cos(toSide) * MathF.Cos(toTop));
            return middle + direction * ((radius?.Invoke(direction) ?? 1) + lift) * size;
        }, (_, _) => cell);
    }
}
