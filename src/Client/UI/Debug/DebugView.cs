namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Opens the debug message window.</summary>
    public static readonly UIEvent OPEN_DEBUG = new(32002);
}

/// <summary>Opens the debug overlay: by a marker file, or by six quick clicks in the upper left corner. It exists only
/// outside the run mode "Release".</summary>
public sealed class DebugView : MonoSingleInstanceDontDestroy<DebugView>
{
    const float CornerShare = 0.1f, ClickSeconds = 0.2f;
    const int QuickClicks = 5;

    double _lastClickAt = double.NegativeInfinity;
    int _quickClicks;

    public static void RestartLua()
    {
        LuaComponent.instance.Restart();
        Log.Info("------------------------------销毁lua------------------------------");
    }

    /// <summary>Called once the run mode is known.</summary>
    internal static void Begin()
    {
        if (Define.ModeType != "Release")
            _ = instance;
    }

    protected override void OnStart()
    {
        ListenAlways(UIEventEnum.OPEN_DEBUG, () => UIManager.instance.OpenUI<DebugWindows>());
        string folder = Path.Combine(Files.Data, "OpenDebug");
        Log.Info($"********************地址: {folder}");
        Directory.CreateDirectory(folder);
        if (File.Exists(Path.Combine(folder, "Debug.txt")))
            UIManager.instance.OpenUI<UIDebugView>();
    }

    protected override void OnFrame()
    {
        if (!Input.WentDown(Mouse.Left))
            return;
        bool isInCorner = Input.Pointer.X <= Screen.Width * CornerShare && Input.Pointer.Y >= Screen.Height * (1 - CornerShare);
        _quickClicks = isInCorner && Clock.Real - _lastClickAt <= ClickSeconds ? _quickClicks + 1 : 0;
        _lastClickAt = Clock.Real;
        if (_quickClicks < QuickClicks)
            return;
        _quickClicks = 0;
        UIManager.instance.OpenUI<UIDebugView>();
    }
}

[Window(Band = WindowBand.Banner, Keep = true)]
public sealed class UIDebugView : UIPanelBase<DebugOverlay, UIDataInfoBase>;

/// <summary>The overlay's rows are redrawn each frame, so that a script's panel can add its own with `Button` and `Label`.</summary>
public sealed class DebugOverlay : UIPanelControl
{
    const float SpeedStep = 0.1f;

    [Field] Label heading = null!;
    [Field] DebugRow row = null!;

    Action<DebugOverlay>? _scriptPanel;
    int _rows;
    bool _hasScriptFile;

    static string ScriptFile => Path.Combine(Files.Data, "__debug__.lua");

    public override void Show() => heading.Text = $"调试面板 版本[0.7.0.{AppInfo.ResourceVersion}]";

    /// <summary>True once after each click.</summary>
    public bool Button(string text) => Rows.Take(row, _rows++).Show(text, isButton: true);

    public void Label(string text) => Rows.Take(row, _rows++).Show(text, isButton: false);

    protected override void OnStart() => Every(0, 1, () => _hasScriptFile = Owner.ActiveInScene && File.Exists(ScriptFile), real: true);

    protected override void OnFrame()
    {
        _rows = 0;
        if (Button("日志"))
            UIEventManager.instance.OnEvent(UIEventEnum.OPEN_DEBUG);
        if (Button("GM"))
            UIManager.instance.OpenUI<UIGMPanel>();
        if (Button("测试重启"))
            UIEventManager.instance.OnEvent(UIEventEnum.ResartApp);
        if (_hasScriptFile && Button("加载Lua调试面板"))
            LoadScriptPanel();
        DrawScriptPanel();
        if (Button("加速游戏"))
            Clock.Scale += SpeedStep;
        if (Button("减速游戏"))
            Clock.Scale -= SpeedStep;
        Label($"当前游戏速度：{Clock.Scale:0.##}");
        if (Button("重置游戏速度"))
            Clock.Scale = 1;
        Rows.HideFrom(row, _rows);
    }

    /// <summary>A panel that fails is dropped: it would fail in every frame.</summary>
    void DrawScriptPanel()
    {
        try
        {
            _scriptPanel?.Invoke(this);
        }
        catch (ScriptException e)
        {
            _scriptPanel = null;
            Log.Error($"Scripts: {e.Message}");
        }
    }

    void LoadScriptPanel()
    {
        if (Files.Read(ScriptFile) is not { } bytes)
            return;
        var globals = LuaComponent.instance.NewTable();
        LuaComponent.instance.DoString(System.Text.Encoding.UTF8.GetString(bytes), globals);
        _scriptPanel = globals.Get<Action<DebugOverlay>>("__debugView__");
    }
}

public sealed class DebugRow : Component
{
    [Field] Label caption = null!;

    bool _wasClicked;
    Vector4? _buttonTextColour;

    /// <summary>Returns whether it was clicked since it was last shown.</summary>
    public bool Show(string text, bool isButton)
    {
        caption.Text = text;
        _buttonTextColour ??= caption.Color;
        caption.Color = isButton ? _buttonTextColour.Value : Vector4.One;
        Owner.Get<Sprite>()!.Enabled = isButton;
        Owner.Get<Box>()!.Enabled = isButton;
        bool wasClicked = _wasClicked;
        _wasClicked = false;
        return wasClicked;
    }

    void OnClick() => _wasClicked = true;
}
