namespace Willowgate;

/// Hangs the skill bar and the buffs at their screen anchors.
static class CombatHud
{
    static readonly (string Template, UIAnchorEnum At)[] s_widgets = [("SkillBar", UIAnchorEnum.BottomRight), ("Buffs", UIAnchorEnum.TopLeft)];

    public static void Register()
    {
        SceneHelper.At(Stage.Over, static () => Show(true));
        WorldReset.Register(ResetStep.Hero, static () => Show(false));
    }

    static void Show(bool on)
    {
        foreach (var (template, at) in s_widgets)
        {
            if (UIRootInstrance.instance[at] is not { } anchor)
                continue;
            var shown = anchor.Child(template + "(Clone)");
            if (!on)
                shown?.DestroyNow();
            else if (shown is null)
                Assets.Load<Template>("Hud/" + template)?.Clone(anchor);
        }
    }
}
