namespace Willowgate;

/// <summary>Plays several tweens as one.</summary>
public sealed class UITweenControl : Component
{
    public List<Tween> m_list = [];

    public void Play() => PlayForward();
    public void PlayForward() => Go(true);
    public void PlayReverse() => Go(false);

    void Go(bool forward)
    {
        foreach (var tween in m_list)
            tween.Play(forward);
    }
}
