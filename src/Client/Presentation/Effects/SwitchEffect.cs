namespace Willowgate;

/// <summary>Shows green and red poison in turn, across all such effects.</summary>
public sealed class SwitchEffect : Component
{
    static bool s_isRedNext;

    [Field] SceneObject lv_du = null!;
    [Field] SceneObject red_du = null!;

    public void SwitchEffectStar()
    {
        (lv_du.Active, red_du.Active) = (!s_isRedNext, s_isRedNext);
        s_isRedNext = !s_isRedNext;
    }
}
