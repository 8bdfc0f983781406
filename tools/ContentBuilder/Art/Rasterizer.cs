using SkiaSharp;

namespace Willowgate.ContentBuilder.Art;

/// <summary>The light of a picture. The sun's direction is as seen: right, up, toward the viewer.</summary>
sealed record Light(Vector3 Sun, Vector3 Colour, Vector3 Shade, Vector3 Rim)
{
    public static readonly Light Day = new(Vector3.Normalize(new(-.48f, .40f, .78f)), Vector3.One, new(.66f, .57f, .74f), new(1, .92f, .72f));
}

/// <summary>Draws meshes on the CPU, as the game draws figures: a ramp of three steps, a rim of light, an ink outline. Seen without perspective; `scale` is
/// pixels for one scene unit, `middle` the point in the picture's middle.</summary>
sealed class Rasterizer(int wide, int high, float scale, Vector3 middle, float pitch, float yaw = 0)
{
    // The supersampling factor.
    const int Over = 3;
    const int Band = 32;

    public Light Light = Light.Day;
    public float Outline = .011f;

    readonly List<Face> _faces = [];

    // All triangles, seen or not: light falls on either side.
    readonly List<Face> _casting = [];
    readonly Matrix4x4 _view = Matrix4x4.CreateTranslation(-middle) * Matrix4x4.CreateRotationY(-yaw * MathF.PI / 180)
        * Matrix4x4.CreateRotationX(pitch * MathF.PI / 180);

    /// <summary>A triangle in view space: x and y in supersampled pixels, z toward the viewer; view-space normals; heights above the ground.</summary>
    readonly record struct Face(Vector3 A, Vector3 B, Vector3 C, Vector3 NormalA, Vector3 NormalB, Vector3 NormalC, Vector3 Heights,
        Vector3 Colour, Surface Surface, bool Ink);

    /// <summary>Where a point of the scene lies in the picture.</summary>
    public Vector2 Place(Vector3 point)
    {
        var seen = Vector3.Transform(point, _view) * scale;
        return new(wide / 2f + seen.X, high / 2f - seen.Y);
    }

    /// <summary>Adds a mesh; `joints` are its skinning matrices.</summary>
    public void Put(MeshBuilder mesh, Matrix4x4 at, Matrix4x4[]? joints = null)
    {
        var softened = Art.Outline.AveragedNormals(mesh.Vertices);
        var worlds = new Matrix4x4[joints?.Length ?? 1];
        for (int i = 0; i < worlds.Length; i++)
            worlds[i] = joints is null ? at : joints[i] * at;
        float size = Vector3.TransformNormal(Vector3.UnitY, at).Length();
        Span<Vector3> places = stackalloc Vector3[3], normals = stackalloc Vector3[3], grown = stackalloc Vector3[3];
        for (int i = 0; i < mesh.Vertices.Count; i += 3)
        {
            int cell = mesh.Vertices[i].Cell;
            var surface = mesh.Colours.Surface(cell);
            float grow = (surface is Surface.Glow or Surface.Mark ? -.004f : Outline) * size;
            var heights = Vector3.Zero;
            for (int k = 0; k < 3; k++)
            {
                var vertex = mesh.Vertices[i + k];
                var place = Posed(vertex, vertex.Place, worlds, 1);
                heights[k] = place.Y;
                places[k] = Seen(place);
                normals[k] = Vector3.Normalize(Vector3.TransformNormal(Posed(vertex, vertex.Normal, worlds, 0), _view));
                grown[k] = Seen(place + Vector3.Normalize(Posed(vertex, softened[i + k], worlds, 0)) * grow);
            }
            _casting.Add(new(places[0], places[1], places[2], default, default, default, heights, default, surface, false));
            uint colour = mesh.Colours.Colour(cell);
            var rgb = new Vector3((colour >> 16) & 255, (colour >> 8) & 255, colour & 255) / 255;
            if (Turn(places[0], places[1], places[2]) > 0)
                _faces.Add(new(places[0], places[1], places[2], normals[0], normals[1], normals[2], heights, rgb, surface, false));
            if (Turn(grown[0], grown[1], grown[2]) < 0)
                _faces.Add(new(grown[0], grown[2], grown[1], default, default, default, default,
                    rgb * new Vector3(.27f, .20f, .26f) * (Vector3.One + Light.Colour) / 2, surface, true));
        }
    }

    static Vector3 Posed(Vertex vertex, Vector3 v, Matrix4x4[] worlds, float point)
    {
        if (worlds.Length == 1)
            return Moved(worlds[0]);
        var placed = Moved(worlds[vertex.Joint]);
        return vertex.Share == 0 ? placed : Vector3.Lerp(placed, Moved(worlds[vertex.Second]), vertex.Share);

        Vector3 Moved(in Matrix4x4 m) => point > 0 ? Vector3.Transform(v, m) : Vector3.TransformNormal(v, m);
    }

    Vector3 Seen(Vector3 place)
    {
        var seen = Vector3.Transform(place, _view) * scale * Over;
        return new(wide * Over / 2f + seen.X, high * Over / 2f - seen.Y, seen.Z);
    }

    // Twice the area; above 0 when the corners run counter-clockwise for the viewer.
    static float Turn(Vector3 a, Vector3 b, Vector3 c) => (c.X - a.X) * (b.Y - a.Y) - (b.X - a.X) * (c.Y - a.Y);

    /// <summary>The picture, with a transparent background.</summary>
    public SKBitmap Draw()
    {
        var picture = new SKBitmap(wide, high, SKColorType.Rgba8888, SKAlphaType.Premul);
        Bands(_faces, (top, rows, faces) => DrawBand(picture, top, rows, faces));
        return picture;
    }

    /// <summary>The shadows that all meshes cast on the ground when light falls in this direction: black, transparent elsewhere.</summary>
    public SKBitmap Shadows(Vector3 fall)
    {
        var picture = new SKBitmap(wide, high, SKColorType.Rgba8888, SKAlphaType.Premul);
        var drop = Vector3.TransformNormal(fall / -fall.Y, _view) * scale * Over;
        var flat = _casting.ConvertAll(face =>
            face with { A = Fallen(face.A, face.Heights.X), B = Fallen(face.B, face.Heights.Y), C = Fallen(face.C, face.Heights.Z) });
        Bands(flat, (top, rows, faces) => CoverBand(picture, top, rows, faces));
        return picture;

        Vector3 Fallen(Vector3 seen, float height) => seen + new Vector3(drop.X, -drop.Y, 0) * MathF.Max(0, height);
    }

    // Bands of rows are drawn in parallel; within one the faces keep their order, so a picture comes out the same each time.
    void Bands(List<Face> faces, Action<int, int, List<Face>> draw)
    {
        var bands = new List<Face>[(high + Band - 1) / Band];
        for (int i = 0; i < bands.Length; i++)
            bands[i] = [];
        foreach (var face in faces)
        {
            float top = MathF.Min(face.A.Y, MathF.Min(face.B.Y, face.C.Y)), foot = MathF.Max(face.A.Y, MathF.Max(face.B.Y, face.C.Y));
            int first = Math.Max(0, (int)(top / Over / Band)), last = Math.Min(bands.Length - 1, (int)(foot / Over / Band));
            for (int i = first; foot >= 0 && i <= last; i++)
                bands[i].Add(face);
        }
        Parallel.For(0, bands.Length, i => draw(i * Band, Math.Min(Band, high - i * Band), bands[i]));
    }

    void DrawBand(SKBitmap picture, int top, int rows, List<Face> faces)
    {
        var owners = Cover(faces, top * Over, rows * Over, true);
        var colours = new Vector4[owners.Length];
        int width = wide * Over;
        for (int i = 0; i < owners.Length; i++)
            if (owners[i] > 0)
                colours[i] = new(Shown(faces[owners[i] - 1], new(i % width + .5f, top * Over + i / width + .5f, 0)), 1);
        Shrink(picture, top, rows, colours);
    }

    void CoverBand(SKBitmap picture, int top, int rows, List<Face> faces) =>
        Shrink(picture, top, rows, Array.ConvertAll(Cover(faces, top * Over, rows * Over, false), owner => owner > 0 ? Vector4.UnitW : default));

    // For each supersampled pixel the number of the face that covers it, from 1; with depth the nearest one, else any.
    int[] Cover(List<Face> faces, int top, int rows, bool nearest)
    {
        int width = wide * Over;
        var owners = new int[width * rows];
        var depths = new float[nearest ? owners.Length : 0];
        Array.Fill(depths, float.MinValue);
        for (int id = 1; id <= faces.Count; id++)
        {
            var (a, b, c) = (faces[id - 1].A, faces[id - 1].B, faces[id - 1].C);
            float area = Turn(a, b, c);
            if (area == 0)
                continue;
            int left = Math.Max(0, (int)MathF.Min(a.X, MathF.Min(b.X, c.X))), right = Math.Min(width - 1, (int)MathF.Max(a.X, MathF.Max(b.X, c.X)));
            int first = Math.Max(top, (int)MathF.Min(a.Y, MathF.Min(b.Y, c.Y)));
            int last = Math.Min(top + rows - 1, (int)MathF.Max(a.Y, MathF.Max(b.Y, c.Y)));
            float stepA = (c.Y - b.Y) / area, stepB = (a.Y - c.Y) / area;
            for (int y = first; y <= last; y++)
            {
                var start = new Vector3(left + .5f, y + .5f, 0);
                float shareA = Turn(start, b, c) / area, shareB = Turn(a, start, c) / area;
                for (int at = (y - top) * width + left, end = at + right - left; at <= end; at++, shareA += stepA, shareB += stepB)
                {
                    float shareC = 1 - shareA - shareB;
                    if (shareA < 0 || shareB < 0 || shareC < 0)
                        continue;
                    if (nearest)
                    {
                        float depth = a.Z * shareA + b.Z * shareB + c.Z * shareC;
                        if (depth <= depths[at])
                            continue;
                        depths[at] = depth;
                    }
                    owners[at] = id;
                }
            }
        }
        return owners;
    }

    Vector3 Shown(in Face face, Vector3 at)
    {
        if (face.Ink || face.Surface == Surface.Glow)
            return face.Colour;
        float area = Turn(face.A, face.B, face.C), a = Turn(at, face.B, face.C) / area, b = Turn(face.A, at, face.C) / area, c = 1 - a - b;
        return Lit(face, face.NormalA * a + face.NormalB * b + face.NormalC * c, Vector3.Dot(face.Heights, new(a, b, c)));
    }

    Vector3 Lit(in Face face, Vector3 normal, float height)
    {
        var colour = face.Colour;
        normal = Vector3.Normalize(normal);
        float k = Vector3.Dot(normal, Light.Sun) * .5f + .5f;
        var shade = face.Surface == Surface.Skin ? new Vector3(.86f, .68f, .70f) : Light.Shade;
        var lit = Vector3.Lerp(colour * shade, colour, Step(.46f, .50f, k));
        lit = Vector3.Lerp(lit, Vector3.Min(colour * 1.10f + new Vector3(.045f, .035f, 0), Vector3.One), Step(.80f, .84f, k));
        if (face.Surface == Surface.Metal)
        {
            float glint = Vector3.Dot(normal, Vector3.Normalize(Light.Sun + Vector3.UnitZ));
            lit = Vector3.Lerp(lit, new(1, .99f, .94f), Step(.93f, .95f, glint) * .85f);
            lit *= 1 - .22f * Step(.62f, .66f, k) * (1 - Step(.70f, .74f, k));
        }
        if (face.Surface != Surface.Mark)
            lit += Light.Rim * (.30f * Step(.58f, .68f, 1 - MathF.Max(normal.Z, 0)) * Step(.40f, .75f, k));
        return lit * (.86f + .14f * Step(0, .45f, height)) * Light.Colour;
    }

    static float Step(float from, float to, float x)
    {
        x = Math.Clamp((x - from) / (to - from), 0, 1);
        return x * x * (3 - 2 * x);
    }

    void Shrink(SKBitmap picture, int top, int rows, Vector4[] fine)
    {
        var pixels = picture.GetPixelSpan();
        for (int y = 0; y < rows; y++)
            for (int x = 0; x < wide; x++)
            {
                var sum = Vector4.Zero;
                for (int i = 0; i < Over * Over; i++)
                    sum += Vector4.Clamp(fine[(y * Over + i / Over) * wide * Over + x * Over + i % Over], Vector4.Zero, Vector4.One);
                sum *= 255f / (Over * Over);
                int at = ((top + y) * wide + x) * 4;
                for (int i = 0; i < 4; i++)
                    pixels[at + i] = (byte)MathF.Round(sum[i]);
            }
    }
}
