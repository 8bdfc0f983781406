namespace Willowgate;

/// <summary>Loads a clip for the player that requested it, unless that player was destroyed meanwhile.</summary>
public sealed class SoundClipCreater
{
    readonly MusicUnitBase _player;
    readonly Action<bool>? _done;

    /// <summary>For an unknown name `done` is called at once.</summary>
    public SoundClipCreater(string name, MusicUnitBase player, Action<bool>? done)
    {
        (_player, _done) = (player, done);
        if (ResourcePathHelper.GetPath(name) is { } file && ResourceSystem.CreateResource<Sound>(file.Path, Take, Take) is not null)
            return;
        Log.Info($"没有配置该音频文件path == null: {name}");
        done?.Invoke(false);
    }

    void Take(ResourceCreater loaded)
    {
        if (!_player.IsAlive)
            return;
        var clip = loaded.GetObject<Sound>();
        if (clip is not null)
            _player.SetClip(clip);
        else
            Log.Error($"error , LoadError resourece name = {loaded.Path}");
        _done?.Invoke(clip is not null);
    }
}
