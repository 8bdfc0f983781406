using SkiaSharp;

namespace Willowgate.Gallery;

/// <summary>Helpers that place objects in world scenes. Positions are map cells.</summary>
static class Put
{
    public static Vector3 Cell(float x, float z) => new(x * 0.48f, 0, z * 0.56f);

    /// <summary>A person, beast or mount that stands on a cell and looks down the screen at yaw 0.</summary>
    public static SceneObject Figure(SceneObject stage, string name, float x, float z, float yaw = 0, string animator = "",
        string state = "", MaterialKind kind = MaterialKind.Lit)
    {
        var figure = new SceneObject(name, stage) { Position = Cell(x, z), Angles = new(180, 180 + yaw, 0), Scale = new(0.44f) };
        figure.Add<Skeleton>().Model = Assets.Load<Model>(name);
        Dress(new SceneObject("body", figure), name, kind).CastShadow = true;
        if (animator.Length > 0)
        {
            var moves = figure.Add<Animator>();
            moves.File = Assets.Load<AnimatorFile>(animator);
            if (state.Length > 0)
                moves.Play(state);
        }
        return figure;
    }

    /// <summary>Attaches a model to a joint: a weapon in the hand, wings on the back.</summary>
    public static void Hang(SceneObject figure, string joint, string name)
    {
        var thing = new SceneObject(joint, figure);
        thing.Add<FollowJoint>().Joint = joint;
        Dress(thing, name, MaterialKind.Lit).CastShadow = true;
    }

    static MeshRenderer Dress(SceneObject at, string name, MaterialKind kind)
    {
        var mesh = at.Add<MeshRenderer>();
        mesh.Mesh = Assets.Load<Mesh>(name);
        mesh.Shared = [new(kind) { Texture = Assets.Load<Texture>("palettes/" + name) }];
        return mesh;
    }

    /// <summary>A panel over a cell that faces the camera; its units are about those of the interface.</summary>
    public static SceneObject Sign(SceneObject stage, float x, float z, float height)
    {
        var sign = new SceneObject("sign", stage) { Position = Space.Raise(Cell(x, z), height), Scale = new(7.5f / 1080) };
        sign.Add<Panel>();
        sign.Add<FaceCamera>();
        return sign;
    }

    /// <summary>A line of text over the head of the figure on a cell.</summary>
    public static Label Name(SceneObject stage, string text, float x, float z)
    {
        var label = Make.Text(Sign(stage, x, z, 1.5f), text, 0, 0, 20, Pivot.Centre, Make.Cream);
        (label.Outline, label.Align) = (Maths.Color("#2B2233"), Align.Centre);
        return label;
    }

    /// <summary>A picture that lies on the ground; its upper edge points up the screen.</summary>
    public static MeshRenderer Mark(SceneObject stage, Texture? picture, float x, float z, float width, float depth)
    {
        var holder = new SceneObject("ground", stage) { Position = Cell(x, z), Angles = new(90, 0, 0) };
        var mark = new SceneObject("mark", holder) { Angles = new(0, 180, 180), Scale = new(width, depth, 1) }.Add<MeshRenderer>();
        mark.Mesh = Mesh.Quad;
        mark.Shared = [new(MaterialKind.Plain) { Texture = picture, Queue = 1500 }];
        return mark;
    }

    public static Texture Picture(int width, int height, Action<SKCanvas> draw)
    {
        using var surface = SKSurface.Create(new SKImageInfo(width, height));
        draw(surface.Canvas);
        using var png = surface.Snapshot().Encode();
        return Texture.FromBytes(png.ToArray())!;
    }
}
