/*
 * Lays out three windows of widgets: buttons, toggles with sliders, and text fields. The methods
 * share no state; each builds its window on the stage it is given and sets the widgets directly to
 * the state to be shown. Only the text field scene also acts on a widget, with a faked pointer.
 * Positions are worked out from loop indices, and y falls from one row to the next.
 */
namespace Willowgate.Gallery;

/// <summary>Every widget that is interactive, in every state.</summary>
static class WidgetScenes
{
    [Scene("buttons")]
    static void Buttons(SceneObject stage)
    {
        var window = Make.Window(stage, "按钮", 1040, 720);
        string[] states = ["at rest", "hovered", "pressed", "disabled"];
        // The centres are -338, -113, 112 and 337, nearly even about the middle; the buttons below
        // use the same formula and so stand under their captions.
        for (int column = 0; column < 4; column++)
            Make.Text(window, states[column], column * 225 - 338, 220, pivot: Pivot.Centre, color: Make.Soft);
        string[] pictures = ["primary", "secondary", "warm"], captions = ["确定", "取消", "登录"];
        for (int row = 0; row < 3; row++)
            for (int column = 0; column < 4; column++)
            {
                var button = Make.Button(window, pictures[row], captions[row], column * 225 - 338, 150 - row * 90);
                // The first three columns are cast to ButtonState, so the captions must keep the
                // order of that enum. Disabled is not reached by the cast but through Usable.
                if (column == 3)
                    button.Usable = false;
                else
                    button.Show((ButtonState)column, atOnce: true);
            }
        for (int i = 0; i < 4; i++)
        {
            // Without a disabled style, an unusable button turns grey.
            var slot = Make.Picture(window, "quality" + (i + 1), i * 120 - 180, -170, depth: 2);
            var star = Make.Picture(slot.Owner, "star", 0, 0, 60, 60, depth: 3);
            star.Form = SpriteForm.Simple;
            var button = slot.Owner.Add<Button>();
            (button.Target, button.PressScale) = (slot, 0.9f);
            button.Usable = i != 2;
            // Slot 1 is forced to look pressed; the others show the state they already have, which
            // for slot 2 is the one left by Usable = false.
            button.Show(i == 1 ? ButtonState.Pressed : button.State);
        }
    }

    [Scene("toggles and sliders")]
    static void Toggles(SceneObject stage)
    {
        var window = Make.Window(stage, "设置", 1040, 720);
        Make.Tick(window, "Music", -420, 190, true);
        Make.Tick(window, "Sounds of others", -420, 130, false);
        for (int i = 0; i < 3; i++)
        {
            var tab = Make.Picture(window, "tab", 19 + i * 166, 190, 158, 64, depth: 2);
            var chosen = Make.Picture(tab.Owner, "tab.on", 0, 0, 158, 64, depth: 3);
            Make.Text(tab.Owner, ((string[])["画面", "声音", "战斗"])[i], 0, 0, 25, Pivot.Centre, i == 1 ? Maths.Color("#5A2F24") : Make.Cream);
            tab.Owner.Add<Box>();
            // The three tabs share group 1 and only the middle one starts with its value on, which
            // is also the one with the darker text.
            var toggle = tab.Owner.Add<Toggle>();
            (toggle.Mark, toggle.Group, toggle.Value) = (chosen, 1, i == 1);
        }
        // Each row's caption and value come from the same index: i = 3 reads 75 % and sets 3 / 4f
        // = 0.75. The float divisor matters, as 3 / 4 in integers would be 0.
        for (int i = 0; i < 5; i++)
        {
            Make.Text(window, $"{i * 25} %", -440, 50 - i * 62);
            var track = Make.Picture(window, "trough", -150, 50 - i * 62, 400, 28, depth: 2);
            var fill = Make.Picture(track.Owner, i % 2 == 0 ? "fill.mana" : "fill.exp", 0, 0, 390, 18, depth: 3);
            var knob = Make.Picture(track.Owner, "bead", 0, 0, 48, 48, depth: 4);
            knob.Form = SpriteForm.Simple;
            track.Owner.Add<Box>();
            var slider = track.Owner.Add<Slider>();
            (slider.Bar, slider.Thumb, slider.Value) = (fill, knob, i / 4f);
        }
        string[] bars = ["fill.health", "fill.mana", "fill.exp", "fill.friend", "fill.ghost"];
        // These bars only display a value, so they get no thumb and no Box, unlike the sliders to
        // their left. The values are matched to the pictures by index: a sixth picture needs a
        // sixth value, or the lookup runs past the end.
        for (int i = 0; i < bars.Length; i++)
        {
            var trough = Make.Picture(window, "trough", 280, 50 - i * 62, 300, 28, depth: 2);
            var slider = trough.Owner.Add<Slider>();
            slider.Bar = Make.Picture(trough.Owner, bars[i], 0, 0, 292, 18, depth: 3);
            (slider.ReadOnly, slider.Value) = (true, ((float[])[1, 0.7f, 0.4f, 0.12f, 0.05f])[i]);
        }
    }

    [Scene("text fields", Seconds = 0.5f)]
    static void Fields(SceneObject stage)
    {
        var window = Make.Window(stage, "输入", 1040, 720);
        Make.Field(window, "", -230, 200);
        Make.Field(window, "你好，世界", 230, 200);
        Make.Field(window, "secret", -230, 110).Masked = true;
        Make.Field(window, "A line that is longer than its field shows the part with the caret", 230, 110);
        var lines = Make.Picture(window, "paper", 0, -110, 840, 220, depth: 2);
        lines.Owner.Add<Box>();
        // The label hangs from its top left corner. On paper of 840 by 220, a start at -400, 90
        // and a size of 800 by 180 leave a margin of 20 on all four sides.
        var label = Make.Text(lines.Owner, "", -400, 90, pivot: Pivot.TopLeft);
        label.Fit = Fit.Cut;
        label.Width = 800;
        label.Height = 180;
        label.Spacing = 10;
        var field = lines.Owner.Add<TextField>();
        (field.Label, field.Lines) = (label, 5);
        field.Value = "Several lines:\n床前明月光，疑是地上霜。\n举头望明月，低头思故乡。";
        // From the first character of the poem down to the end of the second line.
        Make.Act(field, 5,
            () => Fake.Press(Ui.ToScreen(label.Owner.ToWorld(new(2, -40, 0)))),
            () => Fake.Move(Ui.ToScreen(label.Owner.ToWorld(new(135, -75, 0)))),
            Fake.Release);
    }
}
