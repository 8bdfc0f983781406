namespace Willowgate;

/// <summary>Declares the behaviour of a window class.</summary>
[AttributeUsage(AttributeTargets.Class)]
public sealed class WindowAttribute : Attribute
{
    readonly WindowBand? _band;
    readonly bool? _isDialog;

    /// <summary>Name of its template, if that is not the class's own.</summary>
    public string? Template { get; init; }

    /// <summary>Hides the main screen while it is open, and closes the others.</summary>
    public bool FullScreen { get; init; }

    public UIAnchorEnum Anchor { get; init; } = UIAnchorEnum.Center;

    /// <summary>The horizontal offset from the anchor.</summary>
    public float X { get; init; }

    /// <summary>The vertical offset from the anchor.</summary>
    public float Y { get; init; }

    /// <summary>The draw-order band. A window at a border anchor defaults to the main screen's.</summary>
    public WindowBand Band { get => _band ?? (Anchor == UIAnchorEnum.Center ? WindowBand.Window : WindowBand.Hud); init => _band = value; }

    /// <summary>Is small and in the middle, so that notices have room around it.</summary>
    public bool IsDialog { get => _isDialog ?? Band == WindowBand.Dialog; init => _isDialog = value; }

    /// <summary>Has a text along the screen's lower edge, which notices leave free.</summary>
    public bool HasFooter { get; init; }

    /// <summary>Stays open when all windows close.</summary>
    public bool Keep { get; init; }

    /// <summary>Plays a scale-up animation when it is reopened by back navigation.</summary>
    public bool ScaleBack { get; init; }

    /// <summary>The name in `UIEventEnum` of the event to raise when the template has loaded.</summary>
    public string? Ready { get; init; }

    /// <summary>The name in `UIEventEnum` of the event to raise when it is shown again.</summary>
    public string? Shown { get; init; }

    /// <summary>The name in `UIEventEnum` of the event to raise when it is hidden.</summary>
    public string? Hidden { get; init; }
}

/// <summary>Draw-order bands. The value is the band's lowest order.</summary>
public enum WindowBand
{
    Guide = 0, Hud = 100, Backdrop = 200, Window = 1000, Notice = 5000, Banner = 6000, Loading = 7000, Wait = 8000, Dialog = 9000,
    Tips = 9900,
}

/// <summary>A window's anchor: the eight points of the screen's border, or its middle.</summary>
public enum UIAnchorEnum { BottomRight, Bottom, BottomLeft, Left, TopLeft, Top, TopRight, Right, Center }

[Scripted]
public interface IUIPanel
{
    void Show();
    void Hide();
    UIAnchorEnum SetAnchor();
    SceneObject GetSceneObject();

    /// <summary>Whether it takes the whole screen.</summary>
    bool IsShield();

    void SetCommand(string Command);
}

/// <summary>Kept for callers; windows appear and vanish at once whatever they pass.</summary>
public enum PanelShowStyle { Nomal, CenterScaleBigNomal, UpToSlide, DownToSlide, LeftToSlide, RightToSlide }
