namespace Willowgate;

/// Covers the screen while the login waits for somebody.
static class WaitOverlay
{
    static int s_holds;

    /// Somebody on the road still waits: nobody else may take the cover away.
    public static bool IsHeld => s_holds > 0;

    public static void Hold()
    {
        s_holds++;
        Open();
    }

    public static void Release()
    {
        s_holds = Math.Max(s_holds - 1, 0);
        if (!IsHeld)
            Close();
    }

    /// One that is there goes on: its time counts from when it began.
    public static void Open()
    {
        if (UIManager.instance.GetUI<UIHoldOn>() is not { Owner.Active: true })
            UIManager.instance.OpenUI<UIHoldOn>();
    }

    public static void Close()
    {
        if (UIManager.instance.GetUI<UIHoldOn>() is { Owner.Active: true })
            UIManager.instance.CloseUI<UIHoldOn>();
    }

    public static void Reset() => s_holds = 0;
}
