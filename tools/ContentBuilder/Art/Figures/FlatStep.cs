using System.Text;
using SkiaSharp;

namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Draws the bare bodies as flat figures: some frames of each clip, seen from five sides. The game mirrors the other three.</summary>
static class FlatStep
{
    /// <summary>Pixels for one scene unit and across a picture, in whose middle the feet stand; degrees from which the camera looks down.</summary>
    const int Pixels = 128, Across = 400, Pitch = 35;

    /// <summary>From behind, over the side that looks to the right of the screen, to the front.</summary>
    const int Sides = 5;

    static readonly string[] s_people = ["plain_man", "plain_woman"];

    /// <summary>The number of frames for each clip. Flat figures do not ride.</summary>
    static readonly Dictionary<string, int> s_moments = new()
    {
        ["idle"] = 2, ["walk"] = 8, ["run"] = 8, ["fight"] = 2, ["cast1"] = 4, ["cast2"] = 4, ["cast3"] = 4, ["cast4"] = 4, ["hit"] = 1, ["death"] = 4,
        ["grow"] = 2, ["wave"] = 3, ["bow"] = 3, ["dance"] = 5, ["reach"] = 1, ["hug"] = 1, ["lift"] = 1, ["kiss"] = 1,
    };

    public static int Run(Build build)
    {
        string art = Path.Combine(build.Source, "art"), tokensFile = Path.Combine(art, "tokens.txt"), list = Path.Combine(art, "figures", "colours.txt");
        foreach (string name in s_people)
        {
            var recipe = new Recipe(Path.Combine(art, "figures", "people", name + ".txt"));
            build.Once($"art/flat/{name}", [tokensFile, list, .. recipe.Files], () =>
                Make(build, recipe, new(list, Tokens.Read(tokensFile))), "Art", "Art/Figures");
        }
        return 0;
    }

    static void Make(Build build, Recipe recipe, Colours colours)
    {
        var mesh = People.Make(recipe, colours, FigureStep.Small).Mesh;
        // One unit of the atlas is one of a model file.
        var sheet = new Sheet("flat_" + recipe.Name, Pixels / ModelFile.Size);
        foreach (var clip in PersonClips.For(Grip.Empty))
            for (int moment = 0, count = s_moments.GetValueOrDefault(clip.Name); moment < count; moment++)
            {
                var pose = new Pose(Skeleton.Person);
                clip.Shape(pose, TimeOf(clip, moment, count));
                for (int side = 0; side < Sides; side++)
                    Paint(sheet, $"{clip.Name}:{moment}:{side}", mesh, pose, side);
            }
        Atlas.Write(build, sheet);
        build.Write($"templates/flat/{sheet.Name}.xml", Encoding.UTF8.GetBytes($"""
            <template>
             <include of="Shared/Flat" name="{sheet.Name}">
              <object name="body"> <FlatBody atlas="{sheet.Name}"/> </object>
             </include>
            </template>

            """));
    }

    // The death clip ends on its last pose.
    static float TimeOf(Clip clip, int moment, int count) => (moment + (clip.Name == "death" ? 1 : .5f)) / count;

    static void Paint(Sheet sheet, string name, MeshBuilder mesh, Pose pose, int side)
    {
        var rasterizer = new Rasterizer(Across, Across, Pixels, default, Pitch, side * 45 - 180);
        rasterizer.Put(mesh, Matrix4x4.Identity, pose.Skin());
        using var drawn = rasterizer.Draw();
        using var picture = SKImage.FromBitmap(drawn);
        float units = Across / sheet.Scale;
        sheet.Paint(name, units, units, (canvas, box) => canvas.DrawImage(picture, box, SKSamplingOptions.Default));
    }
}
