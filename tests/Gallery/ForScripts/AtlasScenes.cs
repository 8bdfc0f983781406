using SkiaSharp;

namespace Willowgate.Gallery;

static class AtlasScenes
{
    /// <summary>The lower row's atlas is edited while it is on screen: only its sword becomes a disc.</summary>
    [Scene("atlas-editing")]
    static void Editing(SceneObject stage)
    {
        string[] names = ["sabre", "sword", "gourd"];
        var items = Assets.Load<Atlas>("Items")!;
        var edited = new Atlas { Texture = items.Texture, Scale = items.Scale };
        edited.Pictures.AddRange(names.Select(name => items.Find(name)!));
        edited.Changed();

        var window = Make.Window(stage, "图集", 720, 460);
        foreach (var (atlas, caption, y) in new[] { (items, "before", 40), (edited, "edited", -100) })
        {
            Make.Text(window, caption, -300, y);
            foreach (var (i, name) in names.Index())
            {
                var sprite = Make.Picture(window, "primary", -100 + i * 150, y, 100, 100, depth: 1);
                (sprite.Atlas, sprite.Picture) = (atlas, name);
                sprite.Form = SpriteForm.Simple;
            }
        }
        var disc = Put.Picture(128, 128, canvas =>
        {
            using var paint = new SKPaint { Color = SKColors.SeaGreen, IsAntialias = true };
            canvas.DrawCircle(64, 64, 48, paint);
        });
        Make.Act(window.Below<Sprite>()!, 2, () => AtlasMaker.AddOrUpdate(edited, disc, "sword"));
    }
}
