namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>The bodies and skulls of undead people.</summary>
static class UndeadBodies
{
    static readonly Vector3 s_size = new(.182f, .178f, .178f);

    public static void Skeleton(Figure figure)
    {
        int bone = figure["bone"];
        foreach (string side in (ReadOnlySpan<string>)["L", "R"])
        {
            figure.On("leg" + side).Limb(default, new(0, -.15f, 0), .030f, .026f, bone);
            Joint("shin", .038f).Limb(default, new(0, -.15f, 0), .026f, .022f, bone);
            figure.On("foot" + side).Globe(new(0, -.01f, .03f), new(.038f, .03f, .075f), null, bone, 12);
            Joint("arm", .042f).Limb(default, new(0, -.14f, 0), .028f, .024f, bone);
            Joint("fore", .032f).Limb(default, new(0, -.12f, 0), .024f, .022f, bone);
            figure.On("hand" + side).Ball(new(0, -.015f, 0), .038f, bone, 1, 1, 10);

            MeshBuilder Joint(string joint, float size)
            {
                var mesh = figure.On(joint + side);
                mesh.Ball(default, size, bone, 1, 1, 10);
                return mesh;
            }
        }
        var chest = figure.OnSkirt();
        chest.Turn(new(0, -.19f, 0), new(0, .04f, 0), [0, .19f, .5f, .16f, 1, .12f], figure["main"], .85f, 18, bands: (0, .12f, figure["trim"]));
        chest.Turn(new(0, .02f, 0), new(0, .06f, 0), [0, .12f, .5f, .13f, 1, .115f], figure["leather"], .85f, 16);
        chest = figure.On("chest");
        chest.Limb(new(0, -.06f, -.02f), new(0, .29f, -.01f), .034f, .03f, bone);
        for (int i = 0; i < 4; i++)
            chest.Turn(new(0, .03f + i * .055f, 0), new(0, .062f + i * .055f, 0),
                [0, .09f + i * .018f, .5f, .108f + i * .018f, 1, .09f + i * .018f], bone, .75f, 18);
        Skull(figure);
    }

    /// <summary>A rusty plate on the right shoulder.</summary>
    public static void Plate(Figure figure) =>
        figure.On("chest").Globe(new(-.165f, .25f, 0), new(.09f, .06f, .09f), d => d.Y < -.2f ? .9f : 1, figure["iron"], 16);

    static void Skull(Figure figure)
    {
        var mesh = figure.On("head");
        mesh.Globe(Heads.Middle, s_size, Shape, figure["bone"], 30);
        mesh.Globe(Heads.At(0, -.135f, .065f), new(.092f, .055f, .085f), null, figure["bone.dark"], 16);
        foreach (float way in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Spot(Heads.Middle, s_size, Shape, way * .40f, -.10f, .23f, .25f, figure["socket"], .015f, way * .3f);
            mesh.Spot(Heads.Middle, s_size, null, way * .38f, -.10f, .085f, .095f, figure["ember"], .02f);
            mesh.Spot(Heads.Middle, s_size, null, way * .38f, -.09f, .04f, .05f, figure["spark"], .03f);
        }
        mesh.Spot(Heads.Middle, s_size, Shape, 0, -.40f, .05f, .08f, figure["socket"], .015f);
        for (int i = -2; i <= 2; i++)
            mesh.Board(Heads.At(i * .028f, -.115f, .148f - i * i * .004f), Vector3.UnitX, Vector3.UnitY, .012f, figure["tooth"],
                -.010f, -.014f, .010f, -.014f, .010f, .014f, -.010f, .014f);

        static float Shape(Vector3 d) => 1 - .20f * MathF.Max(0, -d.Y) * (1 - .3f * d.Z);
    }
}
