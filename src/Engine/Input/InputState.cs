using System.Numerics;

namespace Engine;

/// The state of keyboard, mouse and touch at the start of a frame.
sealed class InputState
{
    public const int Keys = 512, Buttons = 3;

    /// Down now; and whether it went down or up since the last frame, also both.
    public readonly bool[] Held = new bool[Keys + Buttons], WentDown = new bool[Keys + Buttons], WentUp = new bool[Keys + Buttons];

    /// Text committed by the system's input method.
    public readonly List<char> Text = [];

    /// Keys that repeat while they are held, for text fields: each press and each repetition.
    public readonly List<Key> Typed = [];

    /// Pixels from the lower left corner.
    public Vector2 Mouse;

    /// Notches; up is positive.
    public float Wheel;

    /// Active touches: their ids and positions.
    public readonly List<(int Id, Vector2 At)> Fingers = [];

    public bool Focused = true;

    /// A mouse button's index in the three lists.
    public static int Of(Mouse button) => Keys + (int)button;

    /// Whether a key was down at any moment since the last frame: a slow frame may hold a whole "Ctrl+V".
    public bool WasDown(Key key) => Held[(int)key] || WentDown[(int)key] || WentUp[(int)key];

    public bool IsUsed => Fingers.Count > 0 || Text.Count > 0 || Wheel != 0 || Held.Contains(true) || WentDown.Contains(true);

    /// Clears everything but the mouse position and the focus.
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
