namespace Engine.Tests.Drawing;

/// <summary>Without a graphics card, each figure of a crowd is a picture that is kept until the figure changes.</summary>
public sealed class FigureSpriteTests : Headless
{
    const int Side = 128;

    static readonly KeptMesh s_mesh = new([Corner(0, 0), Corner(1, 0), Corner(0, 1)], new Surface[3], [0, 1, 2, 2, 1, 0]);
    static readonly KeptPalette s_palette = new([0xFF3060C0], 1, 1);

    readonly FigurePainter _painter = new();
    readonly SceneObject _figure = new("figure") { Position = new(2, 2, 0) };
    readonly SceneObject _part;
    Vector4 _colour = Vector4.One;

    public FigureSpriteTests() => _part = new("weapon", _figure) { Position = new(1, 0, 0) };

    static Vertex Corner(float x, float y) => new(new(x, y, 0), default, uint.MaxValue);

    /// <summary>16 pixels for a unit.</summary>
    uint[] Paint(FigurePainter painter)
    {
        painter.Begin(new()
        {
            View = Matrix4x4.Identity,
            Projection = Matrix4x4.CreateTranslation(-4, -4, 5) * Matrix4x4.CreateScale(1 / 4f, 1 / 4f, 1 / 10f),
            Light = new() { Colour = Vector4.One, Ambient = Vector4.One },
        }, Side, Side);
        var call = new DrawCall { Count = 6, Matrix = _part.Matrix, Color = _colour, Tiling = new(1, 1, 0, 0) };
        painter.AddToSprite(new() { Kind = MeshPassKind.Ink, Call = call, Mesh = s_mesh, Palette = s_palette }, _figure);
        painter.Start();
        painter.Finish();
        return [.. painter.Figures.Colours];
    }

    /// <summary>What a part does by itself counts too, when the body that has joints is out of view.</summary>
    [Theory]
    [InlineData("the figure moves")]
    [InlineData("it turns")]
    [InlineData("it grows taller")]
    [InlineData("it is tinted")]
    [InlineData("its weapon moves")]
    public void A_figure_that_changes_is_painted_anew(string change)
    {
        uint[] before = Paint(_painter);
        switch (change)
        {
            case "the figure moves":
                _figure.Position += new Vector3(1, 0, 0);
                break;
            case "it turns":
                _figure.Angles = new(0, 0, 30);
                break;
            case "it grows taller":
                _figure.Scale = new(1, 2, 1);
                break;
            case "it is tinted":
                _colour = new(1, 0, 0, 1);
                break;
            default:
                _part.Position = new(1, 1, 0);
                break;
        }
        uint[] after = Paint(_painter);
        Assert.NotEqual(before, after);
        Assert.Equal(Paint(new()), after);
    }
}
