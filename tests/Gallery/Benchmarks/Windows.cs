namespace Willowgate.Gallery.Benchmarks;

static class Windows
{
    [Window(Template = "UIRuleObjTips", FullScreen = true)] sealed class First : UIPanelBase<RulePage, UIDataInfoBase>;
    [Window(Template = "UIRuleObjTips", FullScreen = true)] sealed class Second : UIPanelBase<RulePage, UIDataInfoBase>;

    [Window(Template = "UIMessage", Band = WindowBand.Hud, Keep = true)]
    sealed class UIMain : UIPanelBase<UIPanelControl, UIDataInfoBase>
    {
        public int Calls;

        protected override void OnEnabled() => Calls++;
        protected override void OnDisabled() => Calls++;
    }

    static readonly string[] s_tips = [.. Enumerable.Range(0, 10).Select(i => $"第 {i} 条")];

    [Benchmark("windows")]
    static void Measure(Bench bench)
    {
        var pictures = WindowPictures.Keep();
        App.RunUntil(() => pictures.IsCompleted, 200);
        var ui = UIManager.instance;
        var main = ui.OpenUI<UIMain>();
        App.Step();

        double first = Bench.Once(Open<First>);
        bench.Limit("a first opening once the game runs", Bench.Once(Open<UICommonHint>), 80);
        ui.CloseUI<UICommonHint>();
        int objects = Bench.CountSceneObjects();
        ui.CloseUI<First>();
        double again = Bench.Time(50, () =>
        {
            Open<First>();
            ui.CloseUI<First>();
        });
        Bench.Tell("a window's first opening", first, "ms");
        bench.Count("opened again, and closed", again, first / 10, "ms");
        Open<First>();
        bench.Count("objects made by opening it again", Bench.CountSceneObjects() - objects, 0);

        ui.OpenUI<Second>();
        Open<First>();
        main.Calls = 0;
        Open<Second>();
        Open<First>();
        bench.Count("callbacks of the main screen between two full windows", main.Calls, 0);

        ui.CloseAllUI();
        ui.OpenUI<UIMessageNew>();
        App.Step();
        for (int i = 0; i < 5; i++)
            Tips();
        bench.Count("bytes for ten tips a second", Bench.Allocated(Tips), 0);
    }

    static void Open<T>() where T : UnitBase, IUIPanel, new()
    {
        UIManager.instance.OpenUI<T>();
        App.Step();
    }

    /// <summary>Ten within a second, and the time until they have gone.</summary>
    static void Tips()
    {
        for (int frame = 0; frame < 180; frame++)
        {
            if (frame % 6 == 0 && frame < 60)
                UIMessageNew.AddString(s_tips[frame / 6]);
            App.Step();
        }
    }
}
