namespace Willowgate;

/// <summary>Plays frames once, forward to open something and backward to close it. The last one of the list is never shown.</summary>
public sealed class UISpriteAnimator : Component
{
    public Sprite? m_sprite;
    public List<string> m_group = [];

    /// <summary>Seconds per frame.</summary>
    public float m_time = 0.1f;

    protected override void OnDisabled() => m_sprite.Live()?.Owner.Get<FramePlayer>()?.Stop();

    public void PlayMenu() => Player?.Play();
    public void ReverseMenu() => Player?.Reverse();

    /// <summary>Without `restart` it continues from the current frame.</summary>
    public void Play(bool restart) => PlayTowards(forward: true, restart);

    /// <summary>Without `restart` it continues from the current frame.</summary>
    public void Reverse(bool restart) => PlayTowards(forward: false, restart);

    void PlayTowards(bool forward, bool restart)
    {
        if (!restart)
            Player?.Continue(forward);
        else if (forward)
            PlayMenu();
        else
            ReverseMenu();
    }

    FramePlayer? Player
    {
        get
        {
            if (m_sprite is not { } sprite || m_group.Count <= 2)
                return null;
            var player = sprite.Owner.GetOrAdd<FramePlayer>();
            string frames = string.Join('/', m_group.SkipLast(1));
            (player.Loop, player.Interval) = (false, m_time);
            if (player.Frames != frames)
                player.Frames = frames;
            return player;
        }
    }
}

/// <summary>Plays all pictures of the sprite's atlas whose names share the current one's prefix, up to the first "_".</summary>
public sealed class AnimationController : Component
{
    public float anim_timer_play = 0.2f;

    protected override void OnEnabled() => CurrAtlasInfo();
    protected override void OnDisabled() => Owner.Get<FramePlayer>()?.Stop();

    protected override void OnFrame()
    {
        if (Viviri.DebugMode && Input.WentDown(Key.Z))
            SwitchSprite();
    }

    /// <summary>Switches to the test frames.</summary>
    public void SwitchSprite()
    {
        Owner.Get<Sprite>()?.Picture = "hjxl_icon1";
        CurrAtlasInfo();
    }

    /// <summary>Rebuilds the frame list.</summary>
    public void CurrAtlasInfo()
    {
        if (Owner.Get<Sprite>() is not { Atlas: { } atlas } sprite)
            return;
        string family = FamilyOf(sprite.Picture);
        var player = Owner.GetOrAdd<FramePlayer>();
        player.Interval = anim_timer_play;
        player.Frames = string.Join('/', atlas.Pictures.Select(static picture => picture.Name).Where(name => FamilyOf(name) == family));
    }

    static string FamilyOf(string picture) => picture.Split('_')[0];
}
