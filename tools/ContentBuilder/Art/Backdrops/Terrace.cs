/*
 * Builds the login picture's foreground as a small 3D scene and lays it over what the canvas
 * already holds. Paint puts props and figures into the rasterizer, then paints the floor, their
 * shadows and finally the rendered scene. On the way it records where the lamps and the staff's
 * tip appear, for the caller to place glows there, so Lamps and Staff are of use only after Paint.
 * An object is meant for one Paint, as a second one would add the lamps again.
 */
using SkiaSharp;
using Willowgate.ContentBuilder.Art.Figures;
using Willowgate.ContentBuilder.Art.Props;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art.Backdrops;

/// <summary>The login picture's foreground: a terrace with one figure of each career.</summary>
sealed class Terrace(PropLibrary props, string people, Colours colours)
{
    const int Width = 1920, Height = 1080, Pitch = 13;
    /// <summary>
    /// The picture shows 3.75 units of height, which makes 288 pixels for a unit.
    /// </summary>
    const float Scale = Height / 3.75f;

    static readonly Vector3 s_middle = new(1.25f, 1.28f, 0);

    readonly Rasterizer _rasterizer = new(Width, Height, Scale, s_middle, Pitch)
    {
        Light = new(Vector3.Normalize(new(-.30f, .33f, .90f)), new(.93f, .92f, 1.03f), new(.54f, .52f, .78f), new(1.9f, 1.15f, .55f)),
    };

    /// <summary>The pixels of the two lamps.</summary>
    public readonly List<Vector2> Lamps = [];

    /// <summary>The pixel of the light on the mage's staff.</summary>
    public Vector2 Staff { get; private set; }

    // The far left corner of the floor.
    Vector2 Far => _rasterizer.Place(new(-5, 0, -1.3f));

    public void Paint(SKCanvas c)
    {
        PlaceProp("rail", 1, -1.2f);
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-2.08f, -.75f), (1.62f, -.80f)])
        {
            PlaceProp("lamp_post", x, z, size: 1.25f);
            // The light's offset belongs to a post enlarged by 1.25: in the prop's own measure it
            // is .3 to the side and about 1.14 up. A change of size has to change both numbers.
            Lamps.Add(_rasterizer.Place(new(x + .375f, 1.42f, z)));
        }
        PlaceProp("peach_bush", -1.85f, .75f, size: 1.1f);
        PlaceProp("jars", 1.85f, .15f, yaw: 20);
        PlacePerson("warrior_man_1", Grip.Blade, "sabre", "idle", .1f, .12f, .62f, 4, 1.18f);
        PlacePerson("taoist_man_1", Grip.Whisk, "whisk", "idle", .3f, 1.16f, .05f, -20, 1.12f);
        Staff = PlacePerson("mage_woman_1", Grip.Pole, "staff", "cast1", .9f, -.92f, .15f, 22, 1.12f);

        Floor(c);
        // The shadows come from what has been put into the rasterizer, so everything must stand in
        // place by now.
        using var shadows = _rasterizer.Shadows(new(.30f, -.52f, -.80f));
        // SrcIn keeps the shadow's coverage but replaces its colour with this violet grey at 85%;
        // Multiply then darkens the slabs without hiding them.
        using var tint = SKColorFilter.CreateBlendMode(new SKColor(128, 133, 173, 217), SKBlendMode.SrcIn);
        using var soft = SKImageFilter.CreateBlur(3, 3);
        using var paint = new SKPaint { ColorFilter = tint, ImageFilter = soft, BlendMode = SKBlendMode.Multiply };
        // Shadows are clipped to the floor.
        c.Within(new(0, Far.Y, Width, Height), 0, () => c.DrawBitmap(shadows, 0, 0, SKSamplingOptions.Default, paint));
        using var front = _rasterizer.Draw();
        c.DrawBitmap(front, 0, 0, SKSamplingOptions.Default);
    }

    void PlaceProp(string name, float x, float z, float yaw = 0, float size = 1) =>
        _rasterizer.Put(props.Shape(name, 0), Matrix4x4.CreateScale(size) * At(x, z, yaw));

    /// <summary>Returns the pixel of the weapon's tip.</summary>
    Vector2 PlacePerson(string name, Grip grip, string holds, string clip, float t, float x, float z, float yaw, float size)
    {
        var figure = People.Make(new(Path.Combine(people, name + ".txt")), colours, 1);
        // The weapon has to join the figure before its mesh is put into the scene.
        Weapons.Shape(holds)(figure.On("weapon"));
        var pose = new Pose(figure.Skeleton);
        // A clip name the grip does not have makes First throw.
        PersonClips.For(grip).First(other => other.Name == clip).Shape(pose, t);
        var at = Matrix4x4.CreateScale(size) * At(x, z, yaw);
        _rasterizer.Put(figure.Mesh, at, pose.Skin());
        // The origin of the bone `tip` goes through the posed bone and then through the figure's
        // place in the scene. Matrices apply from left to right here.
        return _rasterizer.Place(Vector3.Transform(Vector3.Zero, pose.Worlds()[figure.Skeleton["tip"]] * at));
    }

    static Matrix4x4 At(float x, float z, float yaw) => Matrix4x4.CreateRotationY(yaw * MathF.PI / 180) * Matrix4x4.CreateTranslation(x, 0, z);

    // Staggered slabs, seen from so low that they are narrow bands.
    void Floor(SKCanvas c)
    {
        float flat = MathF.Sin(Pitch * MathF.PI / 180);
        var random = new Random(3);
        c.Save();
        c.Translate(Far.X, Far.Y);
        // 2048 drawing units stand for 12 scene units across and 1024 for 6 in depth, where the
        // low camera leaves only sin 13°, about .22. A slab of 178 by 120 thus becomes roughly 300
        // by 46 pixels.
        c.Scale(Scale * 12 / 2048, Scale * flat * 6 / 1024);
        c.DrawRect(0, 0, 2400, 1500, Fill(0x83797c));
        for (int row = 0; row < 11; row++)
            for (int column = -1; column < 12; column++)
            {
                var slab = SKRect.Create(column * 186 + row % 2 * 93 + 4, row * 128 + 4, 178, 120);
                uint colour = Tint.Mix(0xbbb1b5, random.Next(3) == 0 ? 0xa2a2beu : 0xc9bdbeu, random.NextSingle());
                c.Round(slab, 8, Fill(Tint.Mix(colour, 0x544a4a, .4f)));
                // The shorter, lighter slab leaves 7 units of the dark one visible as its front
                // edge.
                slab.Bottom -= 7;
                c.Round(slab, 8, Fill(colour));
                c.Round(new(slab.Left + 6, slab.Top + 5, slab.Right - 6, slab.Top + 22), 6, Fill(0xedebff, .14f));
            }
        c.Restore();
    }
}
