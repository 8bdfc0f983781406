using System.Numerics;
using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using Raylib_cs;

namespace Engine;

/// <summary>The real operating system window.</summary>
sealed unsafe class RaylibWindow : IWindow
{
    const double PollIntervalSeconds = 0.002, AwakeIntervalSeconds = 30;
    const int MostPollsForSize = 100;

    static ReadOnlySpan<byte> WindowError => "GLFW: Error"u8;

    static readonly Key[] s_keys = [.. Enum.GetValues<Key>().Where(key => key != Key.None)];

    /// <summary>Keys, text and wheel collected since the last frame.</summary>
    readonly InputState _pending = new();
    readonly bool[] _buttonsHeld = new bool[InputState.Buttons];
    readonly bool _hasMouseEvents;
    int _width, _height;
    double _keptAwakeAt;

    /// <summary>The size is in units of the system: on a screen with a scale of 200 % the window has twice
    /// as many pixels, unless `isExact`.</summary>
    public RaylibWindow(string title, int width, int height, bool isExact)
    {
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow | ConfigFlags.AlwaysRunWindow);
        // Without a window or its OpenGL the library warns, goes on, and crashes.
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetTraceLogCallback(&OnWarning);
        Raylib.InitWindow(width, height, title);
        Raylib.SetTraceLogCallback(null);
        Raylib.SetTraceLogLevel(TraceLogLevel.Error);
        if (!Raylib.IsWindowReady())
            End();
        if (!isExact)
            FitToScreen();
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(640, 360);
        (_width, _height) = (width, height);
        _hasMouseEvents = WindowEvents.Hook((nint)Raylib.GetWindowHandle());
    }

    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static void OnWarning(int level, sbyte* text, sbyte* arguments)
    {
        // Later errors, such as of a strange game controller, are harmless.
        if (!Raylib.IsWindowReady() && new ReadOnlySpan<byte>(text, WindowError.Length).SequenceEqual(WindowError))
            End();
    }

    static void End()
    {
        Log.Error("No window could be opened: the system has no screen, or its graphics do not know OpenGL 3.3.");
        Environment.Exit(1);
    }

    static void FitToScreen()
    {
        // The rest is for the window's title and the system's bars.
        const float MostOfScreen = 0.85f;
        int monitor = Raylib.GetCurrentMonitor(), width = Raylib.GetScreenWidth(), height = Raylib.GetScreenHeight();
        var screen = new Vector2(Raylib.GetMonitorWidth(monitor), Raylib.GetMonitorHeight(monitor));
        float scale = MathF.Min(Raylib.GetWindowScaleDPI().X, MathF.Min(screen.X / width, screen.Y / height) * MostOfScreen);
        if (scale <= 1)
            return;
        var size = new Vector2(width, height) * scale;
        var corner = Raylib.GetMonitorPosition(monitor) + (screen - size) / 2;
        Raylib.SetWindowSize((int)size.X, (int)size.Y);
        Raylib.SetWindowPosition((int)corner.X, (int)corner.Y);
    }

    // On Windows a minimised window has no size; the last one holds meanwhile.
    public int Width => Raylib.GetRenderWidth() is > 0 and var width ? _width = width : _width;
    public int Height => Raylib.GetRenderHeight() is > 0 and var height ? _height = height : _height;

    public bool IsMinimised => Raylib.IsWindowMinimized();

    public string Clipboard
    {
        get => Raylib.GetClipboardText_() ?? "";
        set => Raylib.SetClipboardText(value);
    }

    public bool FullScreen
    {
        get => Raylib.IsWindowState(ConfigFlags.BorderlessWindowMode);
        set
        {
            if (value == FullScreen)
                return;
            var before = (Width, Height);
            Raylib.ToggleBorderlessWindowed();
            // The new size comes as an event a little later. A frame of the old size would flash in a corner.
            for (int i = 0; i < MostPollsForSize && before == (Width, Height); i++)
                Wait(PollIntervalSeconds);
        }
    }

    /// <summary>The user has closed the window. Raylib reports that only until the next poll.</summary>
    public bool Closing { get; private set; }

    public void Poll(InputState into)
    {
        WindowEvents.UseInputMethod(TextField.Current is not null);
        KeepScreenAwake();
        CollectEvents();
        into.Begin();
        foreach (var key in s_keys)
            into.Held[(int)key] = Raylib.IsKeyDown((KeyboardKey)key);
        _pending.WentDown.CopyTo(into.WentDown, 0);
        _pending.WentUp.CopyTo(into.WentUp, 0);
        into.Text.AddRange(_pending.Text);
        into.Typed.AddRange(_pending.Typed);
        into.Wheel = _pending.Wheel;
        into.Focused = Raylib.IsWindowFocused();
        var mouse = ReadButtons(into) ?? Raylib.GetMousePosition();
        into.Mouse = new Vector2(mouse.X, Raylib.GetScreenHeight() - mouse.Y) * ((float)Height / Math.Max(Raylib.GetScreenHeight(), 1));
        _pending.Begin();
    }

    /// <summary>Whoever lets the hero fight by himself touches neither mouse nor keyboard.</summary>
    void KeepScreenAwake()
    {
        if (Raylib.GetTime() - _keptAwakeAt < AwakeIntervalSeconds || IsMinimised)
            return;
        _keptAwakeAt = Raylib.GetTime();
        WindowEvents.KeepScreenAwake();
    }

    /// <summary>A frame takes one press and its release at most, so that quick clicks are not
    /// merged. Returns where they happened.</summary>
    Vector2? ReadButtons(InputState into)
    {
        Vector2? at = null;
        while (WindowEvents.Buttons.TryPeek(out var next) && (at is null || !next.IsDown && next.At == at))
        {
            WindowEvents.Buttons.TryDequeue(out _);
            _buttonsHeld[(int)next.Button] = next.IsDown;
            (next.IsDown ? into.WentDown : into.WentUp)[InputState.Of(next.Button)] = true;
            at = next.At;
        }
        for (int i = 0; i < InputState.Buttons; i++)
        {
            // The release may never come to a window that has lost the focus.
            _buttonsHeld[i] &= into.Focused || Raylib.IsMouseButtonDown((MouseButton)i);
            into.Held[InputState.Keys + i] = _buttonsHeld[i];
        }
        return at;
    }

    void CollectEvents()
    {
        Raylib.PollInputEvents();
        Closing |= Raylib.WindowShouldClose();
        while (Raylib.GetKeyPressed() is var pressed and > 0)
        {
            _pending.Typed.Add((Key)pressed);
            if (pressed >= InputState.Keys)
                continue;
            _pending.WentDown[pressed] = true;
            _pending.WentUp[pressed] |= !Raylib.IsKeyDown((KeyboardKey)pressed);
        }
        foreach (var key in s_keys)
        {
            _pending.WentUp[(int)key] |= Raylib.IsKeyReleased((KeyboardKey)key);
            if (Raylib.IsKeyPressedRepeat((KeyboardKey)key))
                _pending.Typed.Add(key);
        }
        for (int i = 0; i < InputState.Buttons && !_hasMouseEvents; i++)
        {
            if (Raylib.IsMouseButtonPressed((MouseButton)i) || Raylib.IsMouseButtonReleased((MouseButton)i))
                WindowEvents.Buttons.Enqueue(new((Mouse)i, Raylib.IsMouseButtonDown((MouseButton)i), Raylib.GetMousePosition()));
        }
        while (WindowEvents.Letters.TryDequeue(out char written))
            _pending.Text.Add(written);
        while (Raylib.GetCharPressed() is var letter and > 0 && !WindowEvents.HasLetters)
        {
            if (letter >= 0x10000)
                _pending.Text.Add((char)(0xD7C0 + (letter >> 10)));
            _pending.Text.Add(letter >= 0x10000 ? (char)(0xDC00 | letter & 0x3FF) : (char)letter);
        }
        _pending.Wheel += Raylib.GetMouseWheelMove();
    }

    public void SetIcon(byte[] png)
    {
        var image = Raylib.LoadImageFromMemory(".png", png);
        Raylib.ImageFormat(ref image, PixelFormat.UncompressedR8G8B8A8);
        Raylib.SetWindowIcon(image);
        Raylib.UnloadImage(image);
    }

    public void Show() => Raylib.SwapScreenBuffer();

    public void Wait(double seconds)
    {
        double end = Raylib.GetTime() + seconds;
        while (end - Raylib.GetTime() is var left and > 0)
        {
            Thread.Sleep(TimeSpan.FromSeconds(Math.Min(left, PollIntervalSeconds)));
            CollectEvents();
        }
    }

    public void Close() => Raylib.CloseWindow();
}
