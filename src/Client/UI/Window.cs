namespace Willowgate;

/// Declares the behaviour of a window class.
[AttributeUsage(AttributeTargets.Class)]
public sealed class WindowAttribute : Attribute
{
    readonly WindowBand? _band;
    readonly bool? _isDialog;

    /// Name of its template, if that is not the class's own.
    public string? Template { get; init; }

    /// Hides the main screen while it is open, and closes the others.
    public bool FullScreen { get; init; }

    public UIAnchorEnum Anchor { get; init; } = UIAnchorEnum.Center;

    /// Offset from the anchor.
    public float X { get; init; }
    public float Y { get; init; }

    /// The draw-order band. A window at a border anchor defaults to the main screen's.
    public WindowBand Band { get => _band ?? (Anchor == UIAnchorEnum.Center ? WindowBand.Window : WindowBand.Hud); init => _band = value; }

    /// Is small and in the middle, so that notices have room around it.
    public bool IsDialog { get => _isDialog ?? Band == WindowBand.Dialog; init => _isDialog = value; }

    /// Has a text along the screen's lower edge, which notices leave free.
    public bool HasFooter { get; init; }

    /// Stays open when all windows close.
    public bool Keep { get; init; }

    /// Plays a scale-up animation when it is reopened by back navigation.
    public bool ScaleBack { get; init; }

    /// Names in `UIEventEnum` of the events to raise when the template has loaded, when it is shown again and when it is hidden.
    public string? Ready { get; init; }
    public string? Shown { get; init; }
    public string? Hidden { get; init; }
}

/// Draw-order bands. The value is the band's lowest order.
public enum WindowBand
{
    Guide = 0, Hud = 100, Backdrop = 200, Window = 1000, Notice = 5000, Banner = 6000, Loading = 7000, Wait = 8000, Dialog = 9000,
    Tips = 9900,
}

/// A window's anchor: the eight points of the screen's border, or its middle.
public enum UIAnchorEnum { BottomRight, Bottom, BottomLeft, Left, TopLeft, Top, TopRight, Right, Center }

[Scripted]
public interface IUIPanel
{
    void Show();
    void Hide();
    UIAnchorEnum SetAnchor();
    SceneObject GetSceneObject();

    /// Whether it takes the whole screen.
    bool IsShield();

    void SetCommand(string Command);
}

/// Kept for callers; windows appear and vanish at once whatever they pass.
public enum PanelShowStyle { Nomal, CenterScaleBigNomal, UpToSlide, DownToSlide, LeftToSlide, RightToSlide }
