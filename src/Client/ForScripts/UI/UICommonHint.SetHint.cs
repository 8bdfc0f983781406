namespace Willowgate;

/// <summary>The forms in which scripts describe a question, after opening the dialog.</summary>
public sealed partial class UICommonHint
{
    public void SetHint(HintType type, string text, string centerLabel, Action? center) =>
        SetHint(type, text, centerLabel, center, false, "", null);

    public void SetHint(HintType type, string text, string centerLabel, Action? center, bool state, string toggleLabel,
        Action<bool>? toggle) =>
        SetHint(type, "", null, centerLabel, center, "", null, state, toggleLabel, toggle, text);

    public void SetHint(HintType type, string text, string leftLabel, Action? left, string rightLabel, Action? right) =>
        SetHint(type, text, leftLabel, left, rightLabel, right, false, "", null);

    public void SetHint(HintType type, string text, string leftLabel, Action? left, string rightLabel, Action? right,
        bool state, string toggleLabel, Action<bool>? toggle) =>
        SetHint(type, leftLabel, left, "", null, rightLabel, right, state, toggleLabel, toggle, text);

    public void SetHint(HintType type, string text, string leftLabel, Action? left, string centerLabel, Action? center, string rightLabel,
        Action? right) =>
        SetHint(type, leftLabel, left, centerLabel, center, rightLabel, right, false, "", null, text);

    /// <summary>Leaves colours and icon as they were.</summary>
    public void SetHint(HintType type, string leftLabel, Action? left, string centerLabel, Action? center, string rightLabel, Action? right,
        bool state, string toggleLabel, Action<bool>? toggle, string text)
    {
        var before = Hint.Current;
        new Hint(type, text, new(leftLabel, left, before.Left.Colour), new(centerLabel, center, before.Center.Colour),
            new(rightLabel, right, before.Right.Colour))
        {
            Toggle = (state, toggleLabel, toggle),
            Icon = before.Icon,
            TipsEnd = before.TipsEnd,
            RightEnd = before.RightEnd,
        }.Show();
    }

    public void SetHint(HintType type, string text, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right,
        UICommonHintSprite rightSpriteName) =>
        SetHint(type, text, leftLabel, left, leftSpriteName, centerLabel, center, centerSpriteName, rightLabel, right, rightSpriteName, "",
            "");

    public void SetHint(HintType type, string text, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right,
        UICommonHintSprite rightSpriteName,
        bool state, string toggleLabel, Action<bool>? toggle) =>
        SetHint(type, leftLabel, left, leftSpriteName, centerLabel, center, centerSpriteName, rightLabel, right,
            rightSpriteName, state, toggleLabel, toggle, text, "", "");

    public void SetHint(HintType type, string text, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right,
        UICommonHintSprite rightSpriteName,
        string buffIcon, string buffInfo) =>
        SetHint(type, leftLabel, left, leftSpriteName, centerLabel, center, centerSpriteName, rightLabel, right,
            rightSpriteName, false, "", null, text, buffIcon, buffInfo);

    /// <summary>The full form; the other overloads with colours call it.</summary>
    public void SetHint(HintType type, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right,
        UICommonHintSprite rightSpriteName,
        bool state, string toggleLabel, Action<bool>? toggle, string text, string buffIcon, string buffInfo) =>
        new Hint(type, text, new(leftLabel, left, leftSpriteName), new(centerLabel, center, centerSpriteName),
            new(rightLabel, right, rightSpriteName))
        {
            Toggle = (state, toggleLabel, toggle),
            Icon = (buffIcon, buffInfo),
            TipsEnd = Hint.Current.TipsEnd,
            RightEnd = Hint.Current.RightEnd,
        }.Show();

    /// <summary>Seconds on the line below the text, which also brings the cross; 0 stops the
    /// countdown. The next question has none.</summary>
    public void SetTimeCountDown(int time) => Hint.Current.TipsEnd = Clock.Time + time;

    /// <summary>Seconds beside the right button; 0 stops the countdown.</summary>
    public void SetRightlabTimeCountDown(int time) => Hint.Current.RightEnd = Clock.Time + time;
}

public sealed partial class CommonHint
{
    public void SetTimeCountDown(int time) => _hint.TipsEnd = Clock.Time + time;
    public void SetRightLabCD(int time) => _hint.RightEnd = Clock.Time + time;
}
