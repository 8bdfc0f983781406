namespace Willowgate;

/// <summary>A window slides in from an edge of the screen, or out to it, or grows and shrinks in its place.</summary>
public sealed partial class UIManager
{
    const float SlideSeconds = 0.5f, SlideWidth = 1920, SlideHeight = 1080;

    public void ShowLeftRigthToSlide(IUIPanel _sender, SceneObject _senderObj, bool IsRight, bool isopen) =>
        Slide(_sender, _senderObj, new(IsRight ? SlideWidth : -SlideWidth, 0, 0), isopen);

    public void ShowTopDownToSlide(IUIPanel _sender, SceneObject _senderObj, bool IsTop, bool isopen) =>
        Slide(_sender, _senderObj, new(0, IsTop ? SlideHeight : -SlideHeight, 0), isopen);

    public void ShowCenterScaleBigNomal(IUIPanel _sender, SceneObject _senderObj, bool isopen)
    {
        _senderObj.Active = true;
        if (isopen)
            _sender.Show();
        else
            _sender.Hide();
        Grow(_senderObj, isopen).Ended.Add(() =>
        {
            if (!isopen)
            {
                (_senderObj.Active, _senderObj.Scale) = (false, Vector3.One);
                BringBack(_sender);
            }
            UpdateCover();
        });
    }

    void Slide(IUIPanel panel, SceneObject moved, Vector3 outside, bool isOpening)
    {
        moved.Active = true;
        if (isOpening)
            moved.Position = outside;
        var tween = Tween.Begin(moved, TweenOf.Position, isOpening ? Vector3.Zero : outside, SlideSeconds);
        tween.Ease = Ease.InOut;
        tween.Ended.Clear();
        tween.Ended.Add(() =>
        {
            if (isOpening)
                panel.Show();
            else
            {
                moved.Active = false;
                moved.Position = Vector3.Zero;
                panel.Hide();
                BringBack(panel);
            }
            UpdateCover();
        });
    }
}
