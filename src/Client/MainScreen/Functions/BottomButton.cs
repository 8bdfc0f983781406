namespace Willowgate;

/// <summary>The menu button: the menu slides in, and the skill bar makes room.</summary>
public sealed class BottomButton : Component
{
    /// <summary>Units around the menu's buttons.</summary>
    const int Margin = 8;

    [Field] Tween menuTween = null!, groundTween = null!, skillTween = null!;
    [Field] Grid menu = null!;
    [Field] Sprite ground = null!;

    [Own] public bool isShowMenu { get; private set; }

    protected override void OnCreated()
    {
        menuTween.Ended.Add((menu, isOut) => menu.Active = groundTween.Owner.Active = isOut);
        NoticeLanes.IsMenuOpen = false;
        // A function that opens meanwhile can begin another row.
        foreach (var change in FunctionManageItem.Unlocking)
            ListenAlways(change, () => RedrawLate(FitGround));
    }

    public void OpenMenuClick()
    {
        isShowMenu = NoticeLanes.IsMenuOpen = !isShowMenu;
        menuTween.Owner.Active = groundTween.Owner.Active = true;
        FitGround();
        menuTween.Play(isShowMenu);
        groundTween.Play(isShowMenu);
        skillTween.Play(isShowMenu);
    }

    void FitGround()
    {
        int buttons = Enumerable.Range(0, menu.Owner.ChildCount).Count(i => menu.Owner.Child(i).Active),
            rows = (buttons + menu.Limit - 1) / menu.Limit;
        ground.Width = Math.Min(buttons, menu.Limit) * (int)Math.Abs(menu.CellWidth) + Margin;
        ground.Height = rows * (int)Math.Abs(menu.CellHeight) + Margin;
    }

    /// <summary>For buttons of features that are not open yet.</summary>
    public void OtherBtnCallBack() => UIMessageNew.AddString("功能暂未开放,敬请期待...");

    /// <summary>Turns the target the other way than last time.</summary>
    public void ResetTweenRotate(SceneObject target)
    {
        if (target.Get<Tween>() is { Of: TweenOf.Angles } turn)
            turn.Play(Maths.Same(target.Angles, turn.From.AsVector3()));
    }
}
