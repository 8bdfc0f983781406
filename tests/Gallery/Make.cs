/*
 * Builds the widgets that interface scenes share, from a bare positioned object up to windows,
 * buttons and fields. Objects come from At; Picture and Text add one component to them, and the
 * larger builders combine those two. Positions are relative to the parent, so a caption hung below
 * its picture moves with it. Most builders return the component they made, for the caller to
 * change further. Act stands apart: it plays timed steps on a component.
 */
using System.Collections;

namespace Willowgate.Gallery;

/// <summary>Helpers that build the widgets of interface scenes.</summary>
static class Make
{
    public static readonly Vector4 Ink = Maths.Color("#46302F"), Soft = Maths.Color("#8D6F5A"), Cream = Maths.Color("#FFF5DE");

    public static Atlas? Common => Assets.Load<Atlas>("Common");

    public static SceneObject At(SceneObject parent, string name, float x, float y) => new(name, parent) { Position = new(x, y, 0) };

    /// <summary>A picture of the common atlas at its own size, or stretched to the one given.</summary>
    public static Sprite Picture(SceneObject parent, string picture, float x, float y, int width = 0, int height = 0, int depth = 0)
    {
        var sprite = At(parent, picture, x, y).Add<Sprite>();
        (sprite.Atlas, sprite.Picture, sprite.Depth) = (Common, picture, depth);
        // This needs the atlas and picture set above. A given size then replaces the picture's
        // own.
        sprite.UseOwnSize();
        // The width alone decides: a height without a width is ignored, and a width without a
        // height gives height 0.
        if (width > 0)
            (sprite.Width, sprite.Height, sprite.Form) = (width, height, SpriteForm.Sliced);
        return sprite;
    }

    public static Label Text(SceneObject parent, string text, float x, float y, int size = 22, Pivot pivot = Pivot.Left, Vector4? color = null, int depth = 5)
    {
        var label = At(parent, "label", x, y).Add<Label>();
        label.Text = text;
        label.Size = size;
        label.Pivot = pivot;
        // A default argument must be a constant, which Ink is not, so null stands for it.
        label.Color = color ?? Ink;
        label.Depth = depth;
        return label;
    }

    /// <summary>A window's frame with its title.</summary>
    public static SceneObject Window(SceneObject parent, string title, int width, int height)
    {
        var window = At(parent, "window", 0, -10);
        window.Add<Panel>();
        Picture(window, "frame", 0, 0, width, height);
        // Half the height is the frame's upper edge: for 860 the title's picture is centred at
        // 418, and its text at 422.
        Picture(window, "title", 0, height / 2 - 12, 420, 92, depth: 1);
        var label = Text(window, title, 0, height / 2 - 8, 38, Pivot.Centre, depth: 2);
        (label.Face, label.Gradient, label.Color) = (Face.Title, true, Vector4.One);
        (label.TopColor, label.BottomColor) = (Maths.Color("#FFF0C4"), Maths.Color("#FFCF6A"));
        label.Outline = Maths.Color("#4C1C20");
        return window;
    }

    public static Button Button(SceneObject parent, string picture, string caption, float x, float y, int width = 190)
    {
        // The object takes the picture's name, so a path to this button ends in "primary" or
        // "warm", not in its caption.
        var face = Picture(parent, picture, x, y, width, 72, depth: 2);
        var label = Text(face.Owner, caption, 0, 3, 25, Pivot.Centre, picture == "secondary" ? Maths.Color("#6A3F24") : Cream);
        if (picture != "secondary")
            label.Outline = Maths.Color(picture == "warm" ? "#A5521C" : "#1D6457");
        face.Owner.Add<Box>();
        var button = face.Owner.Add<Button>();
        button.Target = face;
        button.Normal = picture;
        // The atlas is expected to hold the pressed picture under the same name: "primary" goes
        // with "primary.pressed".
        button.Pressed = picture + ".pressed";
        button.Disabled = "disabled";
        button.Caption = label;
        (button.HoveredColor, button.NormalColor, button.PressDrop) = (new(1.08f, 1.08f, 1.08f, 1), Vector4.One, 3);
        return button;
    }

    public static Toggle Tick(SceneObject parent, string caption, float x, float y, bool on)
    {
        var box = Picture(parent, "box", x, y, depth: 2);
        var tick = Picture(box.Owner, "tick", 4, 4, depth: 3);
        Text(box.Owner, caption, 34, 0);
        box.Owner.Add<Box>();
        var toggle = box.Owner.Add<Toggle>();
        (toggle.Mark, toggle.Value) = (tick, on);
        return toggle;
    }

    public static TextField Field(SceneObject parent, string value, float x, float y, int width = 380)
    {
        var back = Picture(parent, "field", x, y, width, 68, depth: 2);
        back.Owner.Add<Box>();
        // The text keeps 20 from both edges: for a width of 380 it starts at -170 and is 340 wide,
        // so it ends at 170.
        var label = Text(back.Owner, "", -width / 2 + 20, 0);
        (label.Fit, label.Width, label.Height) = (Fit.Cut, width - 40, 22);
        var field = back.Owner.Add<TextField>();
        (field.Label, field.Hint, field.Value) = (label, "write here", value);
        return field;
    }

    /// <summary>Simulates a user: runs the steps in order, that many frames apart.</summary>
    public static void Act(Component on, int frames, params Action[] steps)
    {
        // Act returns at once, and the steps come later as a coroutine of the component.
        on.Run(Play());

        IEnumerator Play()
        {
            foreach (var step in steps)
            {
                // The wait precedes the step, so the first is delayed too: with 10 frames, three
                // steps follow 10, 20 and 30 frames after the start.
                yield return Wait.Frames(frames);
                step();
            }
        }
    }
}
