namespace Engine;

/// <summary>Plays a frame animation on its object's sprite.</summary>
public sealed class FramePlayer : Component
{
    string _text = "";
    string[] _frames = [];
    int _shown = -1, _direction = 1;
    double _next;
    bool _playing;

    /// <summary>Names joined by "/". Setting them starts over, an empty text stops.</summary>
    public string Frames
    {
        get => _text;
        set
        {
            _text = value ?? "";
            _frames = _text.Split('/', StringSplitOptions.RemoveEmptyEntries);
            Play();
        }
    }

    /// <summary>Seconds per frame.</summary>
    public float Interval { get; set; } = 0.15f;

    public bool Loop { get; set; } = true;

    /// <summary>Gives the sprite each picture's own size.</summary>
    public bool OwnSize { get; set; }

    /// <summary>Raised after the last frame, unless it loops.</summary>
    public Signal Ended { get; } = new();

    /// <summary>Plays from the first frame.</summary>
    public void Play() => Begin(1);

    /// <summary>Plays backward from the last frame.</summary>
    public void Reverse() => Begin(-1);

    /// <summary>Plays from the current frame; does nothing if it is already playing in that direction.</summary>
    public void Continue(bool forward)
    {
        int direction = forward ? 1 : -1;
        if (!_playing || _direction != direction)
            Begin(direction, _shown);
    }

    /// <summary>Stops on the current frame; the sprite may then be set by hand.</summary>
    public void Stop() => _playing = false;

    void Begin(int direction, int from = -1)
    {
        _direction = direction;
        _playing = _frames.Length > 0;
        _shown = from >= 0 ? from : direction > 0 ? 0 : _frames.Length - 1;
        _next = Clock.Time + Interval;
        if (_playing && Running)
            Show();
    }

    protected override void OnEnabled()
    {
        if (_playing)
            Begin(_direction);
    }

    private protected override void OnMove()
    {
        while (_playing && Clock.Time >= _next)
        {
            _next += Math.Max(Interval, 0.001f);
            int next = _shown + _direction;
            if (next < 0 || next >= _frames.Length)
            {
                if (!Loop)
                {
                    _playing = false;
                    Ended.Raise(Owner);
                    return;
                }
                next = _direction > 0 ? 0 : _frames.Length - 1;
            }
            _shown = next;
            Show();
        }
    }

    void Show()
    {
        if (Owner.Get<Sprite>() is not { } sprite)
            return;
        sprite.Picture = _frames[_shown];
        if (OwnSize)
            sprite.UseOwnSize();
    }
}
