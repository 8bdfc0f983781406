namespace Willowgate;

/// The menu button: the menu slides in, and the skill bar makes room.
public sealed class BottomButton : Component
{
    [Field] Tween menuTween = null!, skillTween = null!;

    [Own] public bool isShowMenu { get; private set; }

    protected override void OnCreated() => menuTween.Ended.Add((menu, isOut) => menu.Active = isOut);

    public void OpenMenuClick()
    {
        isShowMenu = !isShowMenu;
        menuTween.Owner.Active = true;
        menuTween.Play(isShowMenu);
        skillTween.Play(isShowMenu);
    }

    /// For buttons of features that are not open yet.
    public void OtherBtnCallBack() => UIMessageNew.AddString("功能暂未开放,敬请期待...");

    /// Turns the target the other way than last time.
    public void ResetTweenRotate(SceneObject target)
    {
        if (target.Get<Tween>() is { Of: TweenOf.Angles } turn)
            turn.Play(Maths.Same(target.Angles, turn.From.AsVector3()));
    }
}
