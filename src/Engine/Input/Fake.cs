using System.Numerics;

namespace Engine;

/// <summary>Simulated input, for tests and scripts; it takes effect in the next frame. Also works in a real window.</summary>
public static partial class Fake
{
    static readonly HashSet<int> s_held = [], s_down = [], s_up = [];
    static readonly List<char> s_text = [];
    static readonly List<(int Id, Vector2 At)> s_fingers = [];
    static Vector2? s_mouse;
    static Vector2 s_real;
    static float s_wheel;

    /// <summary>Puts the left mouse button down at that point.</summary>
    public static void Press(Vector2 point)
    {
        Move(point);
        Down(InputState.Of(Mouse.Left));
    }

    public static void Move(Vector2 point) => s_mouse = point;
    public static void Release() => Up(InputState.Of(Mouse.Left));
    public static void Wheel(float notches) => s_wheel += notches;

    /// <summary>Begins or moves a touch; null ends it.</summary>
    public static void Finger(int id, Vector2? at)
    {
        s_fingers.RemoveAll(finger => finger.Id == id);
        if (at is { } point)
            s_fingers.Add((id, point));
    }

    /// <summary>Presses and releases a key.</summary>
    public static void Key(Key key)
    {
        Hold(key, true);
        Hold(key, false);
    }

    /// <summary>Holds a key down, or releases it.</summary>
    public static void Hold(Key key, bool down)
    {
        if (down)
            Down((int)key);
        else
            Up((int)key);
    }

    public static void Type(string text) => s_text.AddRange(text);

    static void Down(int place)
    {
        if (s_held.Add(place))
            s_down.Add(place);
    }

    static void Up(int place)
    {
        if (s_held.Remove(place))
            s_up.Add(place);
    }

    internal static void Apply(InputState state)
    {
        // Moving the real mouse ends the simulated position.
        if (state.Mouse != s_real && s_held.Count == 0)
            s_mouse = null;
        s_real = state.Mouse;
        if (s_mouse is { } point)
            (state.Mouse, state.Focused) = (point, true);
        state.Wheel += s_wheel;
        s_wheel = 0;
        foreach (int place in s_held)
            state.Held[place] = true;
        foreach (int place in s_down)
        {
            state.WentDown[place] = true;
            if (place < InputState.Keys)
                state.Typed.Add((Key)place);
        }
        foreach (int place in s_up)
            state.WentUp[place] = true;
        state.Text.AddRange(s_text);
        state.Fingers.AddRange(s_fingers);
        s_down.Clear();
        s_up.Clear();
        s_text.Clear();
    }

    internal static void Clear()
    {
        s_held.Clear();
        s_down.Clear();
        s_up.Clear();
        s_text.Clear();
        s_fingers.Clear();
        s_mouse = null;
        s_wheel = 0;
    }
}
