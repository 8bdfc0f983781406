using System.Numerics;

namespace Engine;

/// <summary>Keyboard, mouse and touch. Positions are pixels from the lower left corner. In a fixed step presses and releases cover the time
/// since the last step, elsewhere since the last frame.</summary>
public static class Input
{
    static readonly InputView s_frame = new(), s_step = new();
    static InputView s_view = s_frame;

    internal static InputState State { get; } = new();

    /// <summary>A text field has the focus: it consumes the keys, which are reported as up.</summary>
    internal static bool Typing { get; set; }

    public static int TouchCount => s_view.Touches.Length;

    /// <summary>Stays for one frame after its end. Without fingers the left mouse button is touch 0.</summary>
    public static Touch Touch(int index) => s_view.Touches[index];

    /// <summary>The touches are fingers on the screen, not the mouse.</summary>
    public static bool HasFingers => State.Fingers.Count > 0;

    /// <summary>Where the mouse or the first finger is.</summary>
    public static Vector2 Pointer => State.Fingers.Count > 0 ? State.Fingers[0].At : State.Mouse;

    /// <summary>When a key, a button, the wheel or a finger was used last, in game time.</summary>
    public static double UsedAt { get; private set; } = double.NegativeInfinity;

    /// <summary>Notches that the mouse wheel was turned in this frame, up is positive.</summary>
    public static float Wheel => State.Wheel;

    public static bool Held(Key key) => !Typing && State.Held[(int)key];
    public static bool WentDown(Key key) => !Typing && s_view.WentDown((int)key);
    public static bool WentUp(Key key) => !Typing && s_view.WentUp((int)key);

    public static bool Held(Mouse button) => State.Held[InputState.Of(button)];
    public static bool WentDown(Mouse button) => s_view.WentDown(InputState.Of(button));
    public static bool WentUp(Mouse button) => s_view.WentUp(InputState.Of(button));

    /// <summary>Called at the start of each frame.</summary>
    internal static void Read()
    {
        bool focused = State.Focused;
        Platform.Window.Poll(State);
        Fake.Apply(State);
        if (State.IsUsed)
            UsedAt = Clock.Time;
        s_frame.Collect(State);
        s_frame.Advance(State.Focused);
        s_step.Collect(State);
        if (focused != State.Focused)
            Lifecycle.Broadcast(Callback.Focus, State.Focused);
    }

    internal static void EnterStep()
    {
        s_step.Advance(State.Focused);
        s_view = s_step;
    }

    internal static void LeaveStep() => s_view = s_frame;

    internal static void Clear()
    {
        State.Begin();
        State.Mouse = default;
        State.Focused = true;
        Typing = false;
        UsedAt = double.NegativeInfinity;
        s_frame.Clear();
        s_step.Clear();
        s_view = s_frame;
        Fake.Clear();
    }
}
