namespace Engine;

/// Shows one picture after the other on the sprite of its object.
public sealed class FramePlayer : Component
{
    /// Names joined by "/". Setting them starts over, an empty text stops.
    public string Frames { get; set; } = "";

    /// Seconds a picture.
    public float Interval { get; set; } = 0.15f;

    public bool Loop { get; set; } = true;

    /// Gives the sprite each picture's own size.
    public bool OwnSize { get; set; }

    public Signal Ended { get; } = new();

    public void Play() { }
    public void Reverse() { }
    public void Stop() { }
}
