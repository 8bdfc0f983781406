namespace Willowgate.Gallery;

/// <summary>The splash screen, quality frames, and scripts.</summary>
static class StartScenes
{
    [Scene("splash-0")]
    static void Splash0(SceneObject stage) => Splash(stage, 0, "初始化模块");

    [Scene("splash-60")]
    static void Splash60(SceneObject stage) => Splash(stage, 0.6f, "检查网络状态");

    [Scene("splash-100")]
    static void Splash100(SceneObject stage) => Splash(stage, 1, "数据初始化完成");

    static void Splash(SceneObject stage, float progress, string caption) =>
        Assets.Load<Template>("UI/UISplash")!.Clone(stage).Get<UISplash>()!.SetPre(progress, caption);

    [Scene("hot update", Seconds = 0.3f)]
    static void Updating(SceneObject stage)
    {
        var window = UIManager.instance.OpenUI<UIHotFix>();
        window.After(0.1f, () =>
        {
            var page = window.MeshController!;
            page.m_slider.Value = 0.4f;
            page.m_SliderTopTex.Text = "资源加载进度...";
            page.m_Tex.Text = "4.80M/12.00M，速度:2048.00kb/s";
            page.m_curDownLab.Text = "ref_items,1536.00kb";
        });
    }

    /// <summary>The frames of qualities 0 to 8.</summary>
    [Scene("quality frames")]
    static void QualityFrames(SceneObject stage)
    {
        var window = Make.Window(stage, "品质", 1300, 360);
        for (int quality = 0; quality <= 8; quality++)
        {
            float x = (quality - 4) * 136;
            var icon = Make.At(window, "icon", x, 20).Add<Sprite>();
            icon.Atlas = Assets.Load<Atlas>("Items");
            icon.Picture = "sword.3";
            icon.Width = 84;
            icon.Height = 84;
            icon.Depth = 10;
            var frame = Make.At(window, "frame", x, 20).Add<Sprite>();
            (frame.Atlas, frame.Width, frame.Height) = (Assets.Load<Atlas>("Frames"), 104, 104);
            Helpers.GetQualityIconName(quality, frame, 10, 1.5f);
            Make.Text(window, $"{quality}", x, -80, 30, Pivot.Centre);
        }
    }

    /// <summary>A press on the button runs the script's function.</summary>
    [Scene("script window")]
    static void ScriptWindow(SceneObject stage)
    {
        LuaComponent.instance.Restart();
        LuaComponent.instance.DoFile("Notice");
        var window = Assets.Load<Template>("Gallery/Notice")!.Clone(stage);
        Make.Act(window.Get<LuaForm>()!, 12, () => window.Child("yes")!.Get<Button>()!.Clicked.Raise(window));
    }

    /// <summary>The line comes from a method of the game; a script may patch it.</summary>
    [Scene("patched")]
    static void Patched(SceneObject stage)
    {
        Define.ModeType = "Debug";
        LuaComponent.instance.Restart();
        var window = Make.Window(stage, "补丁", 760, 420);
        var line = Make.Text(window, "", 0, 50, 40, Pivot.Centre);
        void Run(string script)
        {
            LuaComponent.instance.DoString(script);
            line.Text = Helpers.GetLevel(12);
        }
        void Set() => Run("""patch.set("Helpers", "GetLevel", function(level) return "补丁：第" .. level .. "级" end)""");
        void Clear() => Run("""patch.clear("Helpers", "GetLevel")""");
        Make.Button(window, "warm", "打补丁", -130, -90).Clicked.Add(Set);
        Make.Button(window, "secondary", "撤销", 130, -90).Clicked.Add(Clear);
        Set();
    }
}
