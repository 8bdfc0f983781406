namespace Engine;

/// <summary>Delivers a frame's keys and characters, in order, to the focused text field, except the keys that an
/// input method uses while it composes.</summary>
static class Typing
{
    /// <summary>Keys that should have produced text and did not: an input method has consumed them. Those of the keypad
    /// write nothing while Num Lock is off.</summary>
    static int s_taken;

    public static void Run(InputState state)
    {
        if (TextField.Current is null || state.Typed.Count + state.Text.Count == 0)
            return;
        int written = 0, due = 0;
        foreach (var key in state.Typed)
        {
            if (Writes(key) && !IsCommand(state))
            {
                if (due < state.Text.Count)
                    due += char.IsHighSurrogate(state.Text[due]) ? 2 : 1;
                else if (key is not Key.Space and < Key.Pad0)
                    s_taken++;
                continue;
            }
            if (s_taken > 0)
            {
                s_taken = key switch { Key.Backspace => s_taken - 1, Key.Escape => 0, _ => s_taken };
                continue;
            }
            Write(state, ref written, due);
            TextField.Current?.HandleKey(key, state);
        }
        Write(state, ref written, state.Text.Count);
        if (written > 0)
            s_taken = 0;
    }

    /// <summary>Called when the focus changes.</summary>
    public static void Forget() => s_taken = 0;

    static void Write(InputState state, ref int written, int end)
    {
        if (end > written && TextField.Current is { } field)
            field.Write(string.Create(end - written, (state.Text, written), static (into, from) =>
            {
                for (int i = 0; i < into.Length; i++)
                    into[i] = from.Text[from.written + i];
            }));
        written = end;
    }

    static bool Writes(Key key) => key is >= Key.Space and <= Key.Grave or >= Key.Pad0 and <= Key.PadPlus or Key.PadEqual;

    static bool IsCommand(InputState state)
    {
        foreach (var key in (ReadOnlySpan<Key>)[Key.LeftControl, Key.RightControl, Key.LeftAlt, Key.LeftSuper, Key.RightSuper])
            if (state.WasDown(key))
                return true;
        return false;
    }
}
