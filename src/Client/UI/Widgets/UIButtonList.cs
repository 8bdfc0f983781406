namespace Willowgate;

/// <summary>The action menu for a clicked name or member: up to ten buttons in a column. Open it, attach it to the clicked object, position
/// it, then set its actions. A click or a turn of the wheel outside closes it.</summary>
[Window]
public sealed class UIButtonList : UIPanelBase<UIButtonListControl, UIDataInfoBase>
{
    (string[]? Names, Action[]? Actions) _offer;

    /// <summary>Asked each frame: it closes as soon as this no longer holds.</summary>
    [Own] public Func<bool>? StaysWhile { get; set; }

    public void SetButtons(string[]? names, Action[]? callbacks)
    {
        _offer = (names, callbacks);
        MeshController?.SetButtons(names, callbacks);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        SetButtons(_offer.Names, _offer.Actions);
    }

    public void SetPos(float x, float y, float z) => Owner.Position = new(x, y, z);

    /// <summary>Also detaches it from the clicked object.</summary>
    public override void Hide()
    {
        UIRootInstrance.instance.JoinPanel(Owner, UIAnchorEnum.Center);
        StaysWhile = null;
        base.Hide();
    }

    protected override void OnFrame()
    {
        if (StaysWhile?.Invoke() == false)
            UIManager.instance.CloseUI<UIButtonList>();
    }
}

public sealed class UIButtonListControl : UIPanelControl
{
    /// <summary>The distance of two entries in units.</summary>
    public const int Pitch = 52;

    const int MaxButtons = 10, Rim = 20;

    public Sprite m_backGround = null!;
    public Button m_button = null!;
    public Box m_collider = null!;

    long _filledIn;

    public void SetButtons(string[]? names, Action[]? callbacks)
    {
        _filledIn = Clock.Frame;
        Owner.Active = names is not null && callbacks is not null;
        if (names is null || callbacks is null)
            return;
        int count = Math.Min(Math.Min(names.Length, callbacks.Length), MaxButtons);
        for (int i = 0; i < count; i++)
        {
            var button = Rows.Take(m_button, i);
            button.Owner.Position = m_button.Owner.Position - new Vector3(0, Pitch * i, 0);
            button.Caption!.Text = names[i];
            var action = callbacks[i];
            button.Clicked.Set(() =>
            {
                action();
                UIManager.instance.CloseUI<UIButtonList>();
            });
        }
        Rows.HideFrom(m_button, count);
        m_backGround.Height = count * Pitch + Rim;
    }

    protected override void OnFrame()
    {
        // A press in the frame in which it was filled is that of the short tap that has opened it.
        bool isPressed = Input.WentDown(Mouse.Left) && Clock.Frame != _filledIn;
        if ((isPressed || Input.Wheel != 0) && !m_collider.Contains(Input.Pointer))
            UIManager.instance.CloseUI<UIButtonList>();
    }
}
