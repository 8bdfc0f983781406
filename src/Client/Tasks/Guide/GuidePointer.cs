namespace Willowgate;

/// <summary>The frame, finger, arrow and hint at the guide's control. They follow it, and the hint stays on the screen.</summary>
public sealed class GuidePointer : Component
{
    const int SquareFrame = 1, RoundFrame = 2;
    const float DragSeconds = 2.5f, ReferenceAspect = 16f / 9;

    /// <summary>Room around the control, between the parts, and around the hint's text.</summary>
    public int gap, hintPadding;

    /// <summary>So far the hand reaches to the right of its finger's tip.</summary>
    public int handReach;

    [Field] Sprite SquareBox = null!;
    [Field] Sprite RoundBox = null!;
    [Field] SceneObject Finger = null!;
    [Field] Sprite ArrowsBox = null!;
    [Field] Sprite mLabelSprite = null!;
    [Field] Label DescLabel = null!;

    GuideDef? _shown;

    /// <summary>A position that was laid out for 16:9, on this screen.</summary>
    public static Vector3 ChangePos(Vector3 position)
    {
        float factor = (float)Screen.Width / Screen.Height / ReferenceAspect;
        return new(position.X * factor, position.Y, position.Z * factor);
    }

    /// <summary>With `destination`, the finger moves there from the control again and again.</summary>
    public void Show(GuideDef step, SceneObject control, SceneObject? destination)
    {
        if (step != _shown)
            SetStep(step);
        Owner.Active = true;
        var area = Ui.Bounds(control, Owner);
        int width = step.m_boxSizeWidth > 0 ? step.m_boxSizeWidth : (int)area.Width + gap;
        int height = step.m_boxSizeHight > 0 ? step.m_boxSizeHight : (int)area.Height + gap;
        var centre = new Vector3(area.Centre, 0);
        var frame = step.m_boxType == RoundFrame ? RoundBox : SquareBox;
        (frame.Width, frame.Height) = (width, height);
        frame.Owner.Position = centre;

        var tip = centre + new Vector3(step.m_offsetX, step.m_offsetY, 0);
        Finger.Position = destination is null ? tip
            : Vector3.Lerp(tip, new(Ui.Bounds(destination, Owner).Centre, 0), (float)(Clock.Time % DragSeconds) / DragSeconds);
        // Beside the edge of the screen it comes from the left.
        bool isCut = Finger.Position.X + handReach > Corner.X;
        Finger.Angles = new(0, isCut ? 180 : 0, 0);
        PlaceHint(centre, width);
    }

    /// <summary>The upper right one of the screen.</summary>
    Vector3 Corner => Owner.ToLocal(Ui.ToWorld(new(Screen.Width, Screen.Height)));

    void SetStep(GuideDef step)
    {
        _shown = step;
        SquareBox.Owner.Active = step.m_boxType == SquareFrame;
        RoundBox.Owner.Active = step.m_boxType == RoundFrame;
        ArrowsBox.Owner.Active = mLabelSprite.Owner.Active = step.m_desc != 0;
        DescLabel.Text = step.m_desc == 0 ? "" : Helpers.Language(step.m_desc).Replace("/n", "\n");
        mLabelSprite.Width = DescLabel.Width + 2 * hintPadding;
        mLabelSprite.Height = DescLabel.Height + 2 * hintPadding;
    }

    /// <summary>Left of the frame if there is room, else right of it.</summary>
    void PlaceHint(Vector3 centre, int frameWidth)
    {
        var corner = Corner;
        float toArrow = frameWidth / 2f + gap + ArrowsBox.Width / 2f;
        float toHint = toArrow + ArrowsBox.Width / 2f + gap / 2f + mLabelSprite.Width / 2f;
        int side = centre.X - toHint - mLabelSprite.Width / 2f >= -corner.X ? -1 : 1;
        float highest = corner.Y - mLabelSprite.Height / 2f - gap;
        ArrowsBox.Owner.Position = centre with { X = centre.X + side * toArrow };
        ArrowsBox.Owner.Angles = new(0, side < 0 ? 0 : 180, 0);
        mLabelSprite.Owner.Position = new(centre.X + side * toHint, Math.Clamp(centre.Y, -highest, highest), 0);
    }
}
