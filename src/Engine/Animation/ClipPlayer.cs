using System.Numerics;

namespace Engine;

/// <summary>Plays a clip file on the objects below its own: cutscenes, cloaks, button animations.</summary>
public sealed class ClipPlayer : Component
{
    ClipFile? _file;
    SceneObject?[] _targets = [];
    bool _playing;

    public ClipFile? File
    {
        get => _file;
        set
        {
            _file = value;
            _targets = [];
        }
    }

    public bool Loop { get; set; }

    /// <summary>Seconds from the beginning; may be set.</summary>
    [Own] public float Time { get; set; }

    /// <summary>Raised after the last key, unless the clip loops.</summary>
    public Signal Ended { get; } = new();

    /// <summary>From the beginning.</summary>
    public void Play()
    {
        Time = 0;
        _playing = true;
        Show();
    }

    public void Pause() => _playing = false;
    public void Resume() => _playing = true;

    /// <summary>Stops and shows the first frame.</summary>
    public void Stop()
    {
        _playing = false;
        Time = 0;
        Show();
    }

    private protected override void OnMove()
    {
        if (!_playing || _file is not { } file)
            return;
        Time += Clock.Delta;
        bool ends = Time >= file.Length;
        if (ends)
            Time = Loop ? Time % Math.Max(file.Length, 0.001f) : file.Length;
        Show();
        if (!ends || Loop)
            return;
        _playing = false;
        Ended.Raise(Owner);
    }

    void Show()
    {
        if (_file is not { } file)
            return;
        if (_targets.Length != file.Tracks.Length)
            _targets = Array.ConvertAll(file.Tracks, track => track.Path.Length == 0 ? Owner : Owner.Child(track.Path));
        for (int i = 0; i < _targets.Length; i++)
            if (_targets[i].Live() is { } target)
                Apply(target, file.Tracks[i].Of, file.Tracks[i].At(Time));
    }

    static void Apply(SceneObject target, TrackOf of, Vector3 value)
    {
        switch (of)
        {
            case TrackOf.Position: target.Position = value; break;
            case TrackOf.Angles: target.Angles = value; break;
            case TrackOf.Scale: target.Scale = value; break;
            case TrackOf.Active: target.Active = value.X >= 1; break;
            case TrackOf.Alpha when target.Get<Widget>() is { } widget: widget.Alpha = value.X; break;
            case TrackOf.Alpha when target.Get<MeshRenderer>() is { } mesh:
                foreach (var material in mesh.Own)
                    material.Alpha = value.X;
                break;
        }
    }
}
