namespace Willowgate.Gallery.Art;

/// Every sound with its name. They play one after the other; a click plays one again.
static class CueScenes
{
    [Scene("cues", Seconds = 1)]
    static void Cues(SceneObject stage)
    {
        var source = stage.Add<SoundSource>();
        var buttons = new List<(Button Button, Sound Sound)>();
        foreach (string file in Files.List(Path.Combine(Files.Content, "sounds")))
        {
            string name = Path.GetFileNameWithoutExtension(file);
            if (Assets.Load<Sound>(name) is not { } sound)
                continue;
            int at = buttons.Count;
            var button = Make.Button(stage, "secondary", $"{name}  {sound.Length:0.00}", at % 5 * 370 - 740, 470 - at / 5 * 84, 350);
            button.Clicked.Add(() => Play(source, sound));
            buttons.Add((button, sound));
        }
        source.Run(InTurn(source, buttons));
    }

    static System.Collections.IEnumerator InTurn(SoundSource source, List<(Button Button, Sound Sound)> buttons)
    {
        foreach (var (button, sound) in buttons)
            if (sound.Length < 1)
            {
                Play(source, sound);
                button.Show(ButtonState.Pressed);
                yield return Wait.Seconds(sound.Length + .3f);
                button.Show(ButtonState.Normal);
            }
    }

    static void Play(SoundSource source, Sound sound)
    {
        source.Stop();
        source.Sound = sound;
        source.Play();
    }
}
