namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Skull, face and beard.</summary>
static class Heads
{
    public static readonly Vector3 Size = new(.196f, .192f, .186f), Middle = new(0, .175f, .01f);

    /// <summary>A round head with a small chin and full cheeks: its radius for each direction.</summary>
    public static float Skull(Vector3 d)
    {
        float low = MathF.Max(0, -d.Y);
        return 1 - .13f * low * low + .035f * MathF.Exp(-MathF.Pow((d.Y + .3f) * 3, 2)) * MathF.Abs(d.X);
    }

    /// <summary>A point measured from the middle of the head.</summary>
    public static Vector3 At(float x, float y, float z) => Middle + new Vector3(x, y, z);

    public static void Face(Figure figure)
    {
        int skin = figure["skin"], line = figure["line"];
        var mesh = figure.On("head");
        mesh.Limb(new(0, -.05f, .005f), new(0, .04f, .01f), .066f, .066f, skin);
        mesh.Globe(Middle, Size, Skull, skin, 34);
        foreach (float way in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Globe(At(way * .19f, -.02f, 0), new(.028f, .042f, .03f), null, skin, 10);
            Spot(.41f, -.10f, .155f, .225f, figure["eye"], .012f);
            Spot(.395f, -.115f, .130f, .205f, line, .020f);
            Spot(.395f, -.175f, .096f, .125f, figure["iris"], .028f);
            Spot(.395f, -.13f, .060f, .095f, figure["pupil"], .036f);
            mesh.Spot(Middle, Size, Skull, way * .395f - .050f, -.02f, .048f, .062f, figure["glint"], .046f);
            Spot(.42f, .100f, .170f, .034f, line, .032f, -.10f);
            if (figure.Stature.Lashes)
            {
                Spot(.585f, .085f, .060f, .024f, line, .034f, .55f);
                Spot(.42f, .270f, .105f, .019f, figure["brow"], .014f, -.10f);
            }
            else
                Spot(.42f, .255f, .130f, .030f, figure["brow"], .014f, .02f);
            Spot(.70f, -.37f, .135f, .08f, figure["blush"], .010f);

            void Spot(float yaw, float pitch, float wide, float high, int cell, float lift, float turn = 0) =>
                mesh.Spot(Middle, Size, Skull, way * yaw, pitch, wide, high, cell, lift, way * turn);
        }
        mesh.Spot(Middle, Size, Skull, 0, -.48f, figure.Stature.Lashes ? .105f : .125f, .028f, figure["lip"], .012f, 0, 4.5f);
    }

    public static void Beard(Figure figure)
    {
        var mesh = figure.On("head");
        mesh.Globe(At(0, -.145f, .10f), new(.095f, .10f, .07f), d => 1 + .1f * d.Y, figure["hair"], 18);
        foreach (float way in (ReadOnlySpan<float>)[-1, 1])
            mesh.Limb(At(way * .01f, -.075f, .185f), At(way * .085f, -.095f, .155f), .018f, .010f, figure["hair"], 8);
    }

    /// <summary>A long, thin one for the old.</summary>
    public static void LongBeard(Figure figure)
    {
        Beard(figure);
        figure.On("head").Tube([At(0, -.17f, .125f), At(0, -.28f, .15f), At(0, -.39f, .155f)], v => .075f * (1 - v * v) + .008f, figure["hair"], 12, .6f);
    }
}
