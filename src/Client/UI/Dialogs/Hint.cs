namespace Willowgate;

/// <summary>Parts and behaviour of the dialog.</summary>
[Flags]
public enum HintType
{
    TouchExit = 1, Exit = 2, Center = 4, Both = 8, Remember = 16, Text = 32, Resurgence = 64, Three = 128, CustomColor = 256,
    ShowIcon = 512, RestartApp = 1024,
}

/// <summary>Colours of buttons, as the dialog's template lists their pictures.</summary>
public enum UICommonHintSprite { ReviveRed, ReviveGreen, Color_Green, Color_Yellow, Danger }

public readonly record struct HintButton(string Label, Action? Action, UICommonHintSprite Colour = UICommonHintSprite.ReviveRed);

/// <summary>The dialog's text and buttons. There is only one, so a new question replaces the previous one.</summary>
sealed record Hint(HintType Type, string Text, HintButton Left, HintButton Center, HintButton Right)
{
    public static Hint Current { get; private set; } = new(HintType.Exit, "", default, default, default);

    /// <summary>The check box and its change handler.</summary>
    public (bool On, string Label, Action<bool>? Changed) Toggle { get; init; } = (false, "", null);

    /// <summary>Something else than the player's own press has led to it.</summary>
    public bool ComesByItself { get; init; }

    /// <summary>The icon beside the text, and the tooltip shown while it is pressed.</summary>
    public (string Picture, string Info) Icon { get; init; } = ("", "");

    /// <summary>When the countdown below the text ends, by `Clock.Time`. Without one the time is past, or infinite.</summary>
    public double TipsEnd { get; set; }

    /// <summary>When the countdown beside the right button ends, by `Clock.Time`. Without one the time is past.</summary>
    public double RightEnd { get; set; }

    public int TipsLeft => SecondsTo(TipsEnd);
    public int RightLeft => SecondsTo(RightEnd);

    public bool Has(HintType part) => (Type & part) != 0;

    /// <summary>Shows it now, or as soon as the dialog's template is loaded.</summary>
    public void Show()
    {
        Current = this;
        UIEventManager.instance.OnEvent(UIEventEnum.HintChanged);
    }

    /// <summary>A rounding error above a whole second must not count as one more.</summary>
    static int SecondsTo(double end) => double.IsPositiveInfinity(end) ? 0 : (int)Math.Ceiling(Math.Max(end - Clock.Time, 0) - 1e-6);
}
