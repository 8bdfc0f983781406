namespace Willowgate;

/// Sounds by their rows in the table of music, or by name. What has no row is silent.
public static class AudioPlayHelper
{
    static AudioManager Manager => AudioManager.instance;

    /// Music that already plays goes on, unless it is to begin anew.
    public static void PlayAudio(int id, bool restart)
    {
        if (restart && NameOf(id) == Manager.MusicName)
            Manager.StopMusic();
        PlayMusic(id);
    }

    public static void PlayMusic(int id)
    {
        if (NameOf(id) is { Length: > 0 } name)
            Manager.PlayMusic(name);
    }

    public static void PlayMusic(string name) => Manager.PlayMusic(name);

    public static void PlaySFX(int id)
    {
        if (NameOf(id) is { Length: > 0 } name)
            Manager.PlaySFX(name);
    }

    public static void PlaySFX(string name, float volume = -1) => Manager.PlaySFX(name, volume);
    public static void PlaySFXOnce(string name, float volume) => Manager.PlaySFXOnce(name, volume);

    public static void StopMusic(string name)
    {
        if (name == Manager.MusicName)
            Manager.StopMusic();
    }

    public static void ClearMusic() => Manager.StopMusic();
    public static void ClearSfx() => Manager.ClearSFX();

    public static void Clear()
    {
        ClearMusic();
        ClearSfx();
    }

    public static void SetMusicVol(float volume) => Manager.SetMusicVolume(volume);
    public static void SetSFXVol(float volume) => Manager.SetSFXVolume(volume);
    public static void SetIsPlayMusic(bool on) => Manager.SetIsPlayerMusic(on);
    public static void SetIsPlaySFX(bool on) => Manager.HasEffects = on;

    static string? NameOf(int id) => MusicDefManager.GetDataByID(id)?.m_name;
}
