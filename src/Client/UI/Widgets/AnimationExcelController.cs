namespace Willowgate;

/// <summary>Plays the frames that a table lists in one string, "a/b/c", on its object's sprite.</summary>
public sealed class AnimationExcelController : Component
{
    public string cur_anim_all = "";
    public float anim_timer_play = 0.15f;

    protected override void OnEnabled() => CurrAtlasInfo();
    protected override void OnDisabled() => Owner.Get<FramePlayer>()?.Stop();

    public void SwitchSprite(string frames)
    {
        cur_anim_all = frames;
        CurrAtlasInfo();
    }

    public void SetPlayerSpeed(float seconds)
    {
        anim_timer_play = seconds;
        Owner.GetOrAdd<FramePlayer>().Interval = seconds;
    }

    /// <summary>An empty string stops the animation on its current frame.</summary>
    public void CurrAtlasInfo()
    {
        var player = Owner.GetOrAdd<FramePlayer>();
        player.Interval = anim_timer_play;
        player.Frames = cur_anim_all;
    }
}
