namespace Willowgate;

/// <summary>Covers the screen while the login waits for a reply.</summary>
static class WaitOverlay
{
    static int s_holds;

    /// <summary>Where the player was typing.</summary>
    static TextField? s_field;

    /// <summary>The login flow is still waiting, so other code must not close the overlay.</summary>
    public static bool IsHeld => s_holds > 0;

    public static void Hold()
    {
        s_holds++;
        // Enter would send once more what lies behind it. In the world the letters would then be keys of skills.
        if (!GameStateMachine.instance.In(GameStateEnum.Game_Play) && TextField.Current is { } field)
        {
            s_field = field;
            field.Focused = false;
        }
        Open();
    }

    public static void Release()
    {
        s_holds = Math.Max(s_holds - 1, 0);
        if (IsHeld)
            return;
        Close();
        s_field.Live()?.Focused = true;
        s_field = null;
    }

    /// <summary>An open overlay is left alone, so that its time-out keeps running.</summary>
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
