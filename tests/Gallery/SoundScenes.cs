using Willowgate.PracticeServer;

namespace Willowgate.Gallery;

/// <summary>All sounds, each with a button to play it.</summary>
static class SoundScenes
{
    /// <summary>A longer sound is music, which plays until it is switched off.</summary>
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
                Tune(window, sound, 170 * tunes++ - 620);
                continue;
            }
            var button = Make.Button(window, "secondary", sound.Name, column * 164 - 574, 290 - row * 80, 156);
            var caption = button.Caption!;
            caption.Size = 20;
            caption.Fit = Fit.Shrink;
            caption.Align = Align.Centre;
            caption.Width = 136;
            caption.Height = 20;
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

    static void Volume(SceneObject window) => Slider(window, 460, -340, Audio.Volume, static value => Audio.Volume = value);

    static void Slider(SceneObject window, float x, float y, float at, Action<float> changed)
    {
        var track = Make.Picture(window, "trough", x, y, 300, 28, depth: 2);
        track.Owner.Add<Box>();
        var slider = track.Owner.Add<Slider>();
        slider.Thumb = Make.Picture(track.Owner, "bead", 0, 0, depth: 4);
        slider.Value = at;
        slider.Changed.Add((SceneObject _, float value) => changed(value));
    }

    /// <summary>As the game plays them: each sound comes from a server when it is first played. With the server stopped only the cached ones play,
    /// including those of earlier runs.</summary>
    [Scene("sounds")]
    static void Sounds(SceneObject stage)
    {
        var window = Make.Window(stage, "音乐与音效", 1100, 640);
        window.Add<SoundServer>();
        Row(150, "音乐", ["login", "town", "field"], static name => AudioPlayHelper.PlayMusic(name));
        Row(50, "音效", ["coins", "level_up", "thunder"], static name => AudioPlayHelper.PlaySFX(name));
        Row(-50, "单次音效", ["teleport", "reward", "rattle"], static name => AudioPlayHelper.PlaySFXOnce(name, -1));
        Switch(-140, "播放音乐", AudioPlayHelper.SetIsPlayMusic, AudioPlayHelper.SetMusicVol);
        Switch(-210, "播放音效", AudioPlayHelper.SetIsPlaySFX, AudioPlayHelper.SetSFXVol);

        void Row(float y, string caption, string[] names, Action<string> play)
        {
            Make.Text(window, caption, -470, y, 28);
            for (int i = 0; i < names.Length; i++)
            {
                string name = names[i];
                Make.Button(window, "secondary", name, i * 230 - 200, y, 210).Clicked.Add(() => play(name));
            }
        }

        void Switch(float y, string caption, Action<bool> set, Action<float> volume)
        {
            Make.Tick(window, caption, -450, y, on: true).Changed.Add((SceneObject _, bool on) => set(on));
            Slider(window, -60, y, 1, volume);
        }
    }

    /// <summary>The file server of the scene, and a switch for it.</summary>
    sealed class SoundServer : Component
    {
        Server? _server;

        protected override void OnCreated()
        {
            Make.Tick(Owner, "文件服务器", 250, -140, on: true).Changed.Add((SceneObject _, bool on) => Switch(on));
            Switch(true);
            ResourcePathHelper.Read(fetchesAll: true);
        }

        protected override void OnDestroyed()
        {
            Switch(false);
            (Define.AssetBundleUrl, Define.VersionFileUrl) = ("", "");
            ResourcePathHelper.Read();
        }

        void Switch(bool on)
        {
            _server?.Dispose();
            _server = on ? Server.Start(new() { Features = [new FilesFeature()] }) : null;
            if (_server is null)
                return;
            Define.AssetBundleUrl = Define.VersionFileUrl = _server.Address + "/AssetBundle/";
            _ = HotPatchManager.instance.ReadVersion();
        }
    }
}
