/*
 * Puts 3D figures among the widgets of a window, to show how they sort and clip. One stands
 * between a picture and a panel that lies over it, the other in a panel that cuts it off. Both
 * come from `Figure`, which adapts `Put.Figure` to interface units.
 */
namespace Willowgate.Gallery;

/// <summary>Figures among widgets.</summary>
static class PortraitScenes
{
    [Scene("figure in a window")]
    static void Portrait(SceneObject stage)
    {
        var window = Make.Window(stage, "人物", 1040, 720);
        Make.Picture(window, "well", -200, -20, 520, 500, depth: 1);
        var warrior = Figure(window, "people/warrior_woman_1", -200, -230, 150, 160);
        Put.Hang(warrior, "weapon", "weapons/broadsword");
        Put.Hang(warrior, "back", "wings/phoenix");
        warrior.Get<Animator>()!.Play("uiidle");

        // A panel of its own lies above the figure.
        var above = Make.At(window, "above", -200, -226);
        above.Add<Panel>().Depth = 1;
        Make.Picture(above, "hud", 0, 0, 300, 56);
        Make.Text(above, "Lv. 60  红拂", 0, 0, 24, Pivot.Centre, Make.Cream);

        // Clipped like the widgets of its panel.
        Make.Picture(window, "well", 250, -20, 300, 500, depth: 1);
        var view = Make.At(window, "view", 250, -20);
        // The clip is 24 units smaller than the picture behind it in both directions.
        var panel = view.Add<Panel>();
        (panel.Depth, panel.Clip, panel.ClipRect) = (2, Clip.Cut, new(0, 0, 276, 476));
        Figure(view, "people/mage_man_1", 60, -420, 260, 200);
    }

    /// <summary>
    /// `Put.Figure` places by map cells and tilts for the world camera, so position, angles and
    /// scale are all replaced here.
    /// </summary>
    static SceneObject Figure(SceneObject parent, string name, float x, float y, float size, float yaw)
    {
        var figure = Put.Figure(parent, name, 0, 0, animator: "people/blade");
        (figure.Position, figure.Angles, figure.Scale) = (new(x, y, -300), new(0, yaw, 0), new(size));
        return figure;
    }
}
