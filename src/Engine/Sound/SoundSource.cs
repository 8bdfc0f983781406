using System.Numerics;

namespace Engine;

/// <summary>Plays a sound at its object.</summary>
public sealed class SoundSource : Component
{
    int _voice;
    bool _held;
    (float Volume, float Pitch) _applied;

    public Sound? Sound { get; set; }
    public float Volume { get; set; } = 1;

    /// <summary>2 = an octave higher and twice as fast.</summary>
    public float Pitch { get; set; } = 1;

    public bool Mute { get; set; }
    public bool Loop { get; set; }

    /// <summary>Attenuated by distance: full volume up to `MinDistance`, silent beyond `MaxDistance`.</summary>
    public bool Positional { get; set; }
    public float MinDistance { get; set; } = 1;
    public float MaxDistance { get; set; } = 50;

    public bool Playing => _voice != 0 && !_held && Platform.Sound.Playing(_voice);

    /// <summary>From the beginning, or from where it was paused.</summary>
    public void Play()
    {
        if (_held)
        {
            _held = false;
            Platform.Sound.Hold(_voice, false);
            return;
        }
        Stop();
        if (Sound is not { Ready: true } || !Enabled || !Owner.ActiveInScene || !Audio.Admit(this))
            return;
        _applied = Wanted;
        _voice = Platform.Sound.Start(Sound, _applied.Volume, _applied.Pitch, Loop);
    }

    public void Pause()
    {
        if (!Playing)
            return;
        _held = true;
        Platform.Sound.Hold(_voice, true);
    }

    public void Stop()
    {
        if (_voice == 0)
            return;
        Platform.Sound.Stop(_voice);
        Audio.Leave(this);
        (_voice, _held) = (0, false);
    }

    protected override void OnDisabled() => Stop();

    /// <summary>Once a frame while it plays: applies changed settings.</summary>
    internal void Follow()
    {
        if (!Platform.Sound.Playing(_voice))
        {
            Stop();
            return;
        }
        var wanted = Wanted;
        if (wanted != _applied)
            Platform.Sound.Change(_voice, wanted.Volume, wanted.Pitch);
        _applied = wanted;
    }

    (float Volume, float Pitch) Wanted => (Mute ? 0 : Math.Clamp(Volume * Audio.Volume * DistanceGain, 0, 1), Math.Max(Pitch, 0.01f));

    float DistanceGain
    {
        get
        {
            if (!Positional || (Audio.Listener.Live() ?? Camera.Main?.Owner) is not { } ear)
                return 1;
            float distance = Vector3.Distance(ear.WorldPosition, Owner.WorldPosition);
            return 1 - Math.Clamp((distance - MinDistance) / Math.Max(MaxDistance - MinDistance, 0.001f), 0, 1);
        }
    }
}
