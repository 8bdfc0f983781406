/*
 * Shows what the interface's drawing must get right: forms of sprites, fills, flips and colours,
 * tiling, clipping, and which panel covers which. Each scene builds its window with Make and sets
 * out cases whose right look can be judged by eye. Row spaces the cases of a line and hands each
 * position and index to a callback; Item and Hole make the pieces that Make does not offer. Cases
 * are chosen by index, so a changed count also changes which variants appear.
 */
namespace Willowgate.Gallery;

/// <summary>Sprites, panels, and draw order.</summary>
static class PictureScenes
{
    [Scene("sprites")]
    static void Sprites(SceneObject stage)
    {
        var window = Make.Window(stage, "图片", 1440, 860);
        Row(window, 0, "sliced", 7, (x, y, i) => Make.Picture(window, "primary", x, y, 60 + i * 18, 72, depth: 1));
        Row(window, 1, "filled", 7, (x, y, i) =>
        {
            // The first five show each starting side at 0.6. The last two are for the clock, set
            // below, at 0.15 and 0.75.
            var sprite = Item(window, "sword", x, y);
            (sprite.FillFrom, sprite.Fill) = ((FillFrom)(i % 5), i < 5 ? 0.6f : 0.15f + (i - 5) * 0.6f);
            if (i >= 5)
                sprite.FillFrom = FillFrom.Clock;
        });
        Row(window, 2, "flipped, turned", 7, (x, y, i) =>
        {
            var sprite = Item(window, "sabre", x, y);
            // Indexes 0 to 3 take the four flips. Those above have theirs reset: 4 is turned by 45
            // degrees in the plane, 5 shrunk to 0.7, and 6 turned by 60 about the upright axis.
            sprite.Flip = (Flip)Math.Min(i, 3);
            if (i > 3)
                (sprite.Flip, sprite.Owner.Angles, sprite.Owner.Scale) = (Flip.None, new(0, i == 6 ? 60 : 0, i == 4 ? 45 : 0), new(i == 5 ? 0.7f : 1));
        });
        Row(window, 3, "coloured, grey", 7, (x, y, i) =>
        {
            var sprite = Item(window, "gourd", x, y);
            // From 1 to 4 green falls and blue rises: 1 gives (1, 0.8, 0.55) and 4 gives (1, 0.2,
            // 1). Index 5 is see-through, and the black of 6 asks for the grey look.
            sprite.Color = i switch { 0 => Vector4.One, 6 => new(0, 0, 0, 1), 5 => new(1, 1, 1, 0.4f), _ => new(1, 1 - i * 0.2f, 0.4f + i * 0.15f, 1) };
        });
        Row(window, 4, "bars", 4, (x, y, i) =>
        {
            Make.Picture(window, "trough", x + 60, y, 190, 28, depth: 1);
            var fill = Make.Picture(window, i % 2 == 0 ? "fill.health" : "fill.mana", x + 60, y, 180, 20, depth: 2);
            // The four bars are filled to 0.1, 0.4, 0.7 and 1.
            fill.Fill = 0.1f + i * 0.3f;
        });
    }

    static void Row(SceneObject window, int row, string caption, int count, Action<float, float, int> show)
    {
        float y = 255 - row * 132;
        Make.Text(window, caption, -640, y, 20, color: Make.Soft);
        // Seven items stand 162 apart and end at x = 582; up to four stand 240 apart, which leaves
        // room for the wide bars.
        for (int i = 0; i < count; i++)
            show(-390 + i * (count > 4 ? 162 : 240), y, i);
    }

    /// <summary>
    /// Make.Picture takes only the common atlas, so pictures of items are built here, all at 100 by
    /// 100.
    /// </summary>
    static Sprite Item(SceneObject parent, string name, float x, float y)
    {
        var sprite = Make.At(parent, name, x, y).Add<Sprite>();
        sprite.Atlas = Assets.Load<Atlas>("Items");
        sprite.Picture = name;
        sprite.Width = 100;
        sprite.Height = 100;
        sprite.Depth = 1;
        return sprite;
    }

    [Scene("tiles and textures")]
    static void Tiles(SceneObject stage)
    {
        var window = Make.Window(stage, "拼图", 1040, 720);
        var tiled = Make.Picture(window, "star", -242, 60, 432, 324, depth: 1);
        // Picture has made it sliced because a size was given, so the form must be set afterwards.
        tiled.Form = SpriteForm.Tiled;
        // One picture in sixteen parts must look like one.
        var texture = new Texture(256, 256);
        byte[] pixels = new byte[256 * 256 * 4];
        for (int i = 0; i < 256 * 256; i++)
        {
            // Red grows with the column from 60 to 187, and green falls with the row from 200 to
            // 73. A part in the wrong place would break the smooth change.
            pixels[i * 4] = (byte)(60 + i % 256 / 2);
            pixels[i * 4 + 1] = (byte)(200 - i / 512);
            pixels[i * 4 + 2] = 133;
            pixels[i * 4 + 3] = 255;
        }
        texture.SetPixels(pixels);
        for (int i = 0; i < 16; i++)
        {
            // The step equals the size of a part, 81, so neighbours touch without gap or overlap.
            var part = Make.At(window, "part", 120 + i % 4 * 81, -62 + i / 4 * 81).Add<Image>();
            part.Texture = texture;
            // The row is a whole number before it is divided by 4f: part 6 is column 2 of row 1
            // and starts at (0.5, 0.25).
            part.Part = new(i % 4 / 4f, i / 4 / 4f, 0.25f, 0.25f);
            part.Width = 81;
            part.Height = 81;
            part.Depth = 1;
        }
        // A glint runs around the frame of a high-quality item.
        for (int i = 0; i < 8; i++)
        {
            Make.Picture(window, "quality" + (1 + i / 4), i * 112 - 392, -210, depth: 1);
            var glint = Make.At(window, "glint", i * 112 - 392, -210).Add<Sprite>();
            glint.Atlas = Assets.Load<Atlas>("Frames");
            glint.Width = 100;
            glint.Height = 100;
            glint.Depth = 2;
            glint.Owner.Add<FramePlayer>().Interval = 0.05f + i * 0.02f;
            // Eight frame names joined by a slash, from kuang_green_01 to kuang_green_08; the last
            // four items take blue.
            glint.Owner.Get<FramePlayer>()!.Frames = string.Join('/', Enumerable.Range(1, 8).Select(frame => $"kuang_{(i < 4 ? "green" : "blue")}_{frame:00}"));
        }
    }

    [Scene("clipping")]
    static void Clipping(SceneObject stage)
    {
        var window = Make.Window(stage, "裁剪", 1040, 720);
        Make.Picture(window, "well", 0, 0, 944, 520, depth: 1);
        var outer = Hole(window, "outer", 0, 0, 920, 496);
        // The lines start at -500, beyond the hole's left edge at -460. The first and last, at 250
        // and -245, lie on its upper and lower edges at 248 and -248, so letters are cut there
        // too.
        for (int i = 0; i < 10; i++)
            Make.Text(outer, "柳絮池塘淡淡风，梨花院落溶溶月。Half a letter is cut, never a whole line.", -500 + i * 24, 250 - i * 55, 25);
        Make.Picture(outer, "tip", 260, -80, 480, 300, depth: 9);
        // The inner hole is smaller than the tip behind it and has the same centre, so the tip
        // shows as a rim.
        var inner = Hole(outer, "inner", 260, -80, 440, 260);
        for (int i = 0; i < 20; i++)
            Make.Picture(inner, "quality" + i % 6, i % 5 * 112 - 196, 120 - i / 5 * 112, depth: 1);
        // Not clipped by the panels around it.
        var free = Make.At(inner, "free", 80, -206);
        // Its button reaches from -322 to -250 in the window, wholly below the outer hole's edge
        // at -248. It is seen only if neither hole clips it.
        free.Add<Panel>().Depth = 9;
        free.Add<PanelGroup>().Order = 1;
        Make.Button(free, "warm", "不受裁剪", 0, 0);
    }

    /// <summary>
    /// Cuts what hangs below it to a rectangle around its own centre.
    /// </summary>
    static SceneObject Hole(SceneObject parent, string name, float x, float y, float width, float height)
    {
        var hole = Make.At(parent, name, x, y);
        var panel = hole.Add<Panel>();
        (panel.Depth, panel.Clip, panel.ClipRect) = (1, Clip.Cut, new(0, 0, width, height));
        return hole;
    }

    [Scene("window order")]
    static void Order(SceneObject stage)
    {
        string[] titles = ["第二", "第三", "第一"];
        // The orders differ from the order of building, so the windows overlap rightly only if
        // Order decides.
        int[] orders = [2, 3, 1];
        SceneObject? lifted = null;
        for (int i = 0; i < 3; i++)
        {
            var window = Make.Window(stage, titles[i], 640, 480);
            window.Position = new(i * 230 - 230, i * -90 + 90, 0);
            window.Add<PanelGroup>().Order = orders[i];
            var list = Make.At(window, "list", 0, 20);
            // Depth 5 in the window of order 1 must still lie below depth 0 in the window of order
            // 2: depths count only within a group.
            list.Add<Panel>().Depth = 5;
            Make.Picture(list, "well", 0, 0, 500, 200);
            Make.Text(list, $"Order {orders[i]}, its own panels 0 and 5", -220, 0);
            var button = Make.Button(window, "primary", "确定", 150, -150);
            if (i == 0)
                lifted = button.Owner;
        }
        // A guide darkens everything but one control.
        var guide = Make.At(stage, "guide", 0, 0);
        guide.Layer = 11;
        guide.Add<Panel>().Depth = 1;
        var shade = Make.Picture(guide, "white", 0, 0);
        shade.Color = new(0, 0, 0, 0.5f);
        // Otherwise the black colour would ask for grey and not for darkness.
        shade.BlackIsGrey = false;
        shade.Form = SpriteForm.Sliced;
        // With all four margins at 0 the shade fills the screen, whatever size its picture has.
        shade.StretchTo = Ui.Screen;
        shade.Left = 0;
        shade.Right = 0;
        shade.Top = 0;
        shade.Bottom = 0;
        lifted!.Add<Panel>().Depth = 2;
        // On the guide's layer, with depth 2 against the guide's 1, the button is drawn above the
        // shade while the rest of its window stays dark.
        lifted.SetLayer(11);
    }
}
