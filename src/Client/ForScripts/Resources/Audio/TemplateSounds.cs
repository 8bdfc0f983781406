namespace Willowgate;

/// <summary>Starts a music track when its object appears.</summary>
[Scripted]
public sealed class AudioMusicPlayer : Component
{
    public int m_index;

    protected override void OnStart()
    {
        if (m_index != 0)
            AudioPlayHelper.PlayMusic(m_index);
    }
}

/// <summary>Plays a sound once, or every `m_loopTime` while its object exists. Times are in milliseconds.</summary>
[Scripted]
public sealed class SceneObjectSFXPlayer : Component
{
    const int SoonestStart = 100;

    public string m_audioName = "";
    public int m_startTime, m_loopTime;

    protected override void OnStart()
    {
        float start = (m_startTime == 0 ? SoonestStart : m_startTime) / 1000f;
        if (m_loopTime > 0)
            Every(start, m_loopTime / 1000f, Play);
        else
            After(start, Play);
    }

    void Play()
    {
        if (m_audioName.Length > 0)
            AudioPlayHelper.PlaySFX(m_audioName);
    }
}

/// <summary>Plays a sound once at its object's position, ignoring the player's sound settings.</summary>
public sealed class Tool_Sound : Component
{
    /// <summary>Seconds.</summary>
    public float delay;
    public Sound? sound;

    protected override void OnStart() => After(Math.Max(delay, 0), () =>
    {
        if (sound is not null)
            Audio.PlayAt(sound, Owner.WorldPosition);
    });
}
