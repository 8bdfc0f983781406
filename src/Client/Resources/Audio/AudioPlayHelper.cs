namespace Willowgate;

/// <summary>Plays sounds by their row in the music table, or by name. An unknown row plays nothing.</summary>
[Scripted]
public static class AudioPlayHelper
{
    /// <summary>Rows of blows, beasts and steps. The others have notes in the music's key, so their pitch must stay.</summary>
    const int FirstNoise = 2001, LastNoise = 2999;

    const float PitchSpread = 0.05f;

    static AudioManager Manager => AudioManager.instance;

    /// <summary>A track that is playing is never restarted, whatever `restart` says.</summary>
    public static void PlayAudio(int id, bool restart) => PlayMusic(id);

    public static void PlayMusic(int id)
    {
        if (NameOf(id) is { Length: > 0 } name)
            Manager.PlayMusic(name);
    }

    public static void PlayMusic(string name) => Manager.PlayMusic(name);

    public static void PlaySFX(int id)
    {
        if (id > 0 && NameOf(id) is { Length: > 0 } name)
            Manager.PlaySFX(name);
    }

    /// <summary>A unit's sound, heard from that distance. No two blows, steps or cries are quite alike.</summary>
    public static void PlayUnitSFX(int id, float distance = 0)
    {
        if (id > 0 && NameOf(id) is { Length: > 0 } name)
            Manager.PlaySFXFrom(distance, name,
                id is >= FirstNoise and <= LastNoise ? 1 + PitchSpread * (2 * Random.Shared.NextSingle() - 1) : 1);
    }

    public static void PlaySFX(string name, float volume = -1) => Manager.PlaySFX(name, null, volume);
    public static void PlaySFXOnce(string name, float volume) => Manager.PlaySFXOnce(name, null, volume);

    public static void StopMusic(string name) => Manager.StopMusic(name);
    public static void StopMusic(int id) => Manager.StopMusic(NameOf(id) ?? "");

    public static void ClearMusic() => Manager.ClearMusic();
    public static void ClearSfx() => Manager.ClearSFX();
    public static void Clear() => Manager.Clear();

    public static void SetMusicVol(float volume) => Manager.SetMusicVolume(volume);
    public static void SetSFXVol(float volume) => Manager.SetSFXVolume(volume);
    public static void SetIsPlayMusic(bool on) => Manager.SetIsPlayerMusic(on);
    public static void SetIsPlaySFX(bool on) => Manager.HasEffects = on;

    static string? NameOf(int id) => MusicDefManager.GetDataByID(id)?.m_name;
}
