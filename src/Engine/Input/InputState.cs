using System.Numerics;

namespace Engine;

/// <summary>The state of keyboard, mouse and touch at the start of a frame.</summary>
sealed class InputState
{
    public const int Keys = 512, Buttons = 3;

    /// <summary>Down now; and whether it went down or up since the last frame, also both.</summary>
    public readonly bool[] Held = new bool[Keys + Buttons], WentDown = new bool[Keys + Buttons], WentUp = new bool[Keys + Buttons];

    /// <summary>Text committed by the system's input method.</summary>
    public readonly List<char> Text = [];

    /// <summary>Keys that repeat while they are held, for text fields: each press and each repetition.</summary>
    public readonly List<Key> Typed = [];

    /// <summary>Pixels from the lower left corner.</summary>
    public Vector2 Mouse;

    /// <summary>Notches; up is positive.</summary>
    public float Wheel;

    /// <summary>Active touches: their ids and positions.</summary>
    public readonly List<(int Id, Vector2 At)> Fingers = [];

    public bool Focused = true;

    /// <summary>A mouse button's index in the three lists.</summary>
    public static int Of(Mouse button) => Keys + (int)button;

    /// <summary>Whether a key was down at any moment since the last frame: a slow frame may hold a whole "Ctrl+V".</summary>
    public bool WasDown(Key key) => Held[(int)key] || WentDown[(int)key] || WentUp[(int)key];

    public bool IsUsed => Fingers.Count > 0 || Text.Count > 0 || Wheel != 0 || Held.Contains(true) || WentDown.Contains(true);

    /// <summary>Clears everything but the mouse position and the focus.</summary>
    public void Begin()
    {
        Array.Clear(Held);
        Array.Clear(WentDown);
        Array.Clear(WentUp);
        Text.Clear();
        Typed.Clear();
        Fingers.Clear();
        Wheel = default;
    }
}
