namespace Willowgate.Gallery;

/// All that can be heard, to be pressed and listened to.
static class SoundScenes
{
    /// What lasts longer is a tune, which goes on until it is switched off.
    const float LongestCue = 5;

    [Scene("cues")]
    static void Cues(SceneObject stage)
    {
        var window = Make.Window(stage, "声音", 1440, 860);
        var cues = window.Add<SoundSource>();
        int column = 0, row = 0, tunes = 0;
        foreach (string file in Files.List(Path.Combine(Files.Content, "sounds")))
        {
            if (Assets.Load<Sound>(Path.GetFileNameWithoutExtension(file)) is not { } sound)
                continue;
            if (sound.Length > LongestCue)
            {
                Tune(window, sound, 230 * tunes++ - 600);
                continue;
            }
            var button = Make.Button(window, "secondary", sound.Name, column * 164 - 574, 290 - row * 80, 156);
            var caption = button.Caption!;
            (caption.Size, caption.Fit, caption.Align, caption.Width, caption.Height) = (20, Fit.Shrink, Align.Centre, 136, 20);
            button.Clicked.Add(() =>
            {
                cues.Sound = sound;
                cues.Play();
            });
            (column, row) = column == 7 ? (0, row + 1) : (column + 1, row);
        }
        Volume(window);
    }

    static void Tune(SceneObject window, Sound sound, float x)
    {
        var source = new SceneObject(sound.Name, window).Add<SoundSource>();
        (source.Sound, source.Loop) = (sound, true);
        Make.Tick(window, sound.Name, x, -340, on: false).Changed.Add((SceneObject _, bool on) =>
        {
            if (on)
                source.Play();
            else
                source.Stop();
        });
    }

    static void Volume(SceneObject window)
    {
        var track = Make.Picture(window, "trough", 480, -340, 300, 28, depth: 2);
        track.Owner.Add<Box>();
        var slider = track.Owner.Add<Slider>();
        slider.Thumb = Make.Picture(track.Owner, "bead", 0, 0, depth: 4);
        slider.Value = Audio.Volume;
        slider.Changed.Add((SceneObject _, float value) => Audio.Volume = value);
    }
}
