using System.Collections.Concurrent;
using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>A press or release, at pixels from the window's upper left corner.</summary>
readonly record struct MouseEvent(Mouse Button, bool IsDown, Vector2 At);

/// <summary>Mouse buttons and, on Windows, letters, in the order of the system's events, which are passed on unchanged. Raylib keeps only a
/// button's latest state, which loses a click that begins and ends between two polls (a touchpad's tap), and 16 letters a frame, where an
/// input method commits a whole sentence at once. It does not export its callbacks.</summary>
static unsafe class WindowEvents
{
    const int XButtonPress = 4, XButtonRelease = 5;

    static delegate* unmanaged<nint, nint, byte*, int> s_nextXHandler;

    static nint s_window, s_xDisplay;
    static bool? s_usesInputMethod;

    public static ConcurrentQueue<MouseEvent> Buttons { get; } = new();

    /// <summary>UTF-16 units without control characters.</summary>
    public static ConcurrentQueue<char> Letters { get; } = new();

    /// <summary>The letters come from here, no longer from the library.</summary>
    public static bool HasLetters => s_window != 0;

    /// <summary>False where the system's events are unavailable; the window then fills the queue by polling.</summary>
    public static bool Hook(nint window)
    {
        if (!OperatingSystem.IsWindows())
            return OperatingSystem.IsLinux() && HookX11();
        s_usesInputMethod = null;
        s_window = SetWindowSubclass(window, &OnWindowsMessage, 1, 0) != 0 ? window : 0;
        return s_window != 0;
    }

    /// <summary>Only for text: otherwise a Chinese input method takes the letters that press skills,
    /// and opens its box over the game.</summary>
    public static void UseInputMethod(bool on)
    {
        const uint UsualContext = 0x10;
        if (s_window == 0 || s_usesInputMethod == on)
            return;
        s_usesInputMethod = on;
        ImmAssociateContextEx(s_window, 0, on ? UsualContext : 0);
    }

    /// <summary>Begins the time anew after which the system darkens or locks an idle screen.</summary>
    public static void KeepScreenAwake()
    {
        const uint SystemAndDisplay = 3;
        if (s_window != 0)
            SetThreadExecutionState(SystemAndDisplay);
        else if (s_xDisplay != 0)
            XResetScreenSaver(s_xDisplay);
    }

    static bool HookX11()
    {
        if (!NativeLibrary.TryLoad("libGL.so.1", out nint gl)
            || !NativeLibrary.TryGetExport(gl, "glXGetCurrentDisplay", out nint getDisplay))
            return false;
        nint display = ((delegate* unmanaged<nint>)getDisplay)();
        if (display == 0)
            return false;
        s_nextXHandler = XESetWireToEvent(display, XButtonPress, &OnXEvent);
        XESetWireToEvent(display, XButtonRelease, &OnXEvent);
        s_xDisplay = display;
        return true;
    }

    /// <summary>An event of the X protocol: its type at byte 0, the button at 1, the position in the window at 24 and 26.</summary>
    [UnmanagedCallersOnly]
    static int OnXEvent(nint display, nint converted, byte* wire)
    {
        if (wire[1] switch { 1 => Mouse.Left, 2 => Mouse.Middle, 3 => Mouse.Right, _ => (Mouse?)null } is { } button)
            Buttons.Enqueue(new(button, (wire[0] & 0x7F) == XButtonPress, new(*(short*)(wire + 24), *(short*)(wire + 26))));
        return s_nextXHandler(display, converted, wire);
    }

    /// <summary>From WM_LBUTTONDOWN on, each button has three messages: down, up, double click.</summary>
    [UnmanagedCallersOnly]
    static nint OnWindowsMessage(nint window, uint message, nuint keys, nint place, nuint id, nuint data)
    {
        const uint Letter = 0x102, First = 0x201;
        if (message == Letter && !char.IsControl((char)keys))
            Letters.Enqueue((char)keys);
        else if (message - First is var index and < 3 * InputState.Buttons)
            Buttons.Enqueue(new((Mouse)(index / 3), index % 3 != 1, new((short)place, (short)(place >> 16))));
        return DefSubclassProc(window, message, keys, place);
    }

    [DllImport("libX11.so.6")]
    static extern delegate* unmanaged<nint, nint, byte*, int> XESetWireToEvent(nint display, int type,
        delegate* unmanaged<nint, nint, byte*, int> handler);

    [DllImport("libX11.so.6")]
    static extern int XResetScreenSaver(nint display);

    [DllImport("kernel32.dll")]
    static extern uint SetThreadExecutionState(uint flags);

    // By number: version 5.82 of the library, which a program without a manifest gets, exports these two without names.
    [DllImport("comctl32.dll", EntryPoint = "#410")]
    static extern int SetWindowSubclass(nint window, delegate* unmanaged<nint, uint, nuint, nint, nuint, nuint, nint> handler, nuint id,
        nuint data);

    [DllImport("imm32.dll")]
    static extern int ImmAssociateContextEx(nint window, nint context, uint flags);

    [DllImport("comctl32.dll", EntryPoint = "#413")]
    static extern nint DefSubclassProc(nint window, uint message, nuint keys, nint place);
}
