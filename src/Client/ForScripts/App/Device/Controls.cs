namespace Willowgate;

/// <summary>The base of the three adapters that turn input into callbacks, once a fixed step.</summary>
public abstract class Control : Component;

public delegate void KeyFun();

public sealed class KeyboardControl : Control
{
    sealed class KeyData
    {
        public bool m_isPressing;
        public KeyFun? m_press, m_realease;
    }

    readonly Dictionary<Key, KeyData> m_allKeyData = [];

    /// <summary>`press` runs at every step while the key is held. A key that is held stays held when its callbacks are replaced.</summary>
    public void AddKeyboardEventListen(Key key, KeyFun? press, KeyFun? release)
    {
        if (!m_allKeyData.TryGetValue(key, out var data))
            m_allKeyData[key] = data = new();
        (data.m_press, data.m_realease) = (press, release);
    }

    protected override void OnStep()
    {
        // A callback may register another key.
        foreach (var (key, data) in m_allKeyData.ToArray())
        {
            bool wasHeld = data.m_isPressing;
            data.m_isPressing = Input.Held(key);
            (data.m_isPressing ? data.m_press : wasHeld ? data.m_realease : null)?.Invoke();
        }
    }
}

/// <summary>Reports the first touch.</summary>
public sealed class TapControl : Control
{
    [Own] public Action<Vector3>? m_tapDown, m_tapDrag, m_tapUp;

    protected override void OnStep()
    {
        if (Input.TouchCount == 0)
            return;
        var touch = Input.Touch(0);
        var callback = touch.Phase switch
        {
            TouchPhase.Began => m_tapDown,
            TouchPhase.Moved => m_tapDrag,
            TouchPhase.Still => null,
            _ => m_tapUp,
        };
        callback?.Invoke(new(touch.Position, 0));
    }
}

/// <summary>Reports the left button. The step of the press reports a drag too.</summary>
public sealed class MouseControl : Control
{
    [Own] public Action<Vector3>? m_mouseLeftDown, m_mouseLeftDrag, m_mouseLeftUp;

    bool m_leftMouseButtonDown;

    protected override void OnStep()
    {
        var point = new Vector3(Input.Pointer, 0);
        if (Input.WentDown(Mouse.Left))
        {
            m_leftMouseButtonDown = true;
            m_mouseLeftDown?.Invoke(point);
        }
        if (!m_leftMouseButtonDown)
            return;
        m_leftMouseButtonDown = !Input.WentUp(Mouse.Left);
        (m_leftMouseButtonDown ? m_mouseLeftDrag : m_mouseLeftUp)?.Invoke(point);
    }
}

public static class ClipboardManager
{
    public static void CopyToClipboard(string text) => Device.Clipboard = text;
}
