namespace Willowgate;

/// The one dialog for questions and failures. Open it, then set its content with `SetHint`; each button closes it by its action.
[Window(Band = WindowBand.Dialog)]
public sealed class UICommonHint : UIPanelBase<UIPanelControl, UIDataInfoBase>
{
    public const string Name = nameof(UICommonHint);

    int _tipsSeconds, _rightSeconds;

    public void SetHint(HintType type, string text, string centerLabel, Action? center) =>
        SetHint(type, text, centerLabel, center, false, "", null);

    public void SetHint(HintType type, string text, string centerLabel, Action? center, bool state, string toggleLabel, Action<bool>? toggle) =>
        SetHint(type, "", null, centerLabel, center, "", null, state, toggleLabel, toggle, text);

    public void SetHint(HintType type, string text, string leftLabel, Action? left, string rightLabel, Action? right) =>
        SetHint(type, text, leftLabel, left, rightLabel, right, false, "", null);

    public void SetHint(HintType type, string text, string leftLabel, Action? left, string rightLabel, Action? right,
        bool state, string toggleLabel, Action<bool>? toggle) =>
        SetHint(type, leftLabel, left, "", null, rightLabel, right, state, toggleLabel, toggle, text);

    public void SetHint(HintType type, string text, string leftLabel, Action? left, string centerLabel, Action? center, string rightLabel, Action? right) =>
        SetHint(type, leftLabel, left, centerLabel, center, rightLabel, right, false, "", null, text);

    /// Leaves colours and icon as they were.
    public void SetHint(HintType type, string leftLabel, Action? left, string centerLabel, Action? center, string rightLabel, Action? right,
        bool state, string toggleLabel, Action<bool>? toggle, string text)
    {
        var before = Hint.Current;
        new Hint(type, text, new(leftLabel, left, before.Left.Colour), new(centerLabel, center, before.Center.Colour),
            new(rightLabel, right, before.Right.Colour))
        {
            Toggle = (state, toggleLabel, toggle),
            Icon = before.Icon,
        }.Show();
    }

    public void SetHint(HintType type, string text, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right, UICommonHintSprite rightSpriteName) =>
        SetHint(type, text, leftLabel, left, leftSpriteName, centerLabel, center, centerSpriteName, rightLabel, right, rightSpriteName, "", "");

    public void SetHint(HintType type, string text, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right, UICommonHintSprite rightSpriteName,
        bool state, string toggleLabel, Action<bool>? toggle) =>
        SetHint(type, leftLabel, left, leftSpriteName, centerLabel, center, centerSpriteName, rightLabel, right,
            rightSpriteName, state, toggleLabel, toggle, text, "", "");

    public void SetHint(HintType type, string text, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right, UICommonHintSprite rightSpriteName,
        string buffIcon, string buffInfo) =>
        SetHint(type, leftLabel, left, leftSpriteName, centerLabel, center, centerSpriteName, rightLabel, right,
            rightSpriteName, false, "", null, text, buffIcon, buffInfo);

    /// The full form; the other overloads call it.
    public void SetHint(HintType type, string leftLabel, Action? left, UICommonHintSprite leftSpriteName,
        string centerLabel, Action? center, UICommonHintSprite centerSpriteName, string rightLabel, Action? right, UICommonHintSprite rightSpriteName,
        bool state, string toggleLabel, Action<bool>? toggle, string text, string buffIcon, string buffInfo) =>
        new Hint(type, text, new(leftLabel, left, leftSpriteName), new(centerLabel, center, centerSpriteName), new(rightLabel, right, rightSpriteName))
        {
            Toggle = (state, toggleLabel, toggle),
            Icon = (buffIcon, buffInfo),
        }.Show();

    internal CommonHint? Content => m_meshController?.Owner.Below<CommonHint>();

    /// Seconds on the line below the text; 0 stops the countdown.
    public void SetTimeCountDown(int time)
    {
        _tipsSeconds = time;
        Content?.SetTimeCountDown(time);
    }

    /// Seconds beside the right button; 0 stops the countdown.
    public void SetRightlabTimeCountDown(int time)
    {
        _rightSeconds = time;
        Content?.SetRightLabCD(time);
    }

    /// Applies the content that was set before the template loaded.
    public override void MeshSetOver()
    {
        base.MeshSetOver();
        SetTimeCountDown(_tipsSeconds);
        SetRightlabTimeCountDown(_rightSeconds);
    }

    public override void Show()
    {
        base.Show();
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Zhaoji, false);
    }

    public override void Hide()
    {
        base.Hide();
        SetTimeCountDown(0);
        SetRightlabTimeCountDown(0);
    }
}
