using System.Numerics;
using System.Runtime.InteropServices;

namespace Engine;

/// <summary>Presses and releases since it was last advanced: one view for frames, one for fixed steps.</summary>
sealed class InputView
{
    readonly bool[] _comingDown = new bool[InputState.Keys + InputState.Buttons],
        _comingUp = new bool[InputState.Keys + InputState.Buttons];
    readonly bool[] _wentDown = new bool[InputState.Keys + InputState.Buttons], _wentUp = new bool[InputState.Keys + InputState.Buttons];
    readonly List<Track> _tracks = [];
    readonly List<Touch> _touches = [];

    struct Track
    {
        public Touch Reported;
        public Vector2 At;
        public bool IsReported, Down, Again, Seen;
    }

    public ReadOnlySpan<Touch> Touches => CollectionsMarshal.AsSpan(_touches);

    public bool WentDown(int place) => _wentDown[place];
    public bool WentUp(int place) => _wentUp[place];

    /// <summary>Adds this frame's events to the pending ones.</summary>
    public void Collect(InputState state)
    {
        for (int i = 0; i < _comingDown.Length; i++)
        {
            _comingDown[i] |= state.WentDown[i];
            _comingUp[i] |= state.WentUp[i];
        }
        foreach (ref var track in CollectionsMarshal.AsSpan(_tracks))
            track.Seen = false;
        int left = InputState.Of(Mouse.Left);
        if (state.Fingers.Count == 0)
            See(0, state.Mouse, state.Held[left], state.WentDown[left]);
        foreach (var (id, at) in state.Fingers)
            See(id, at, down: true, began: false);
        foreach (ref var track in CollectionsMarshal.AsSpan(_tracks))
            track.Down &= track.Seen;
    }

    void See(int id, Vector2 at, bool down, bool began)
    {
        foreach (ref var track in CollectionsMarshal.AsSpan(_tracks))
            if (track.Reported.Id == id)
            {
                track.Again |= track.IsReported && (began || (down && !track.Down));
                (track.At, track.Down, track.Seen) = (at, down, true);
                return;
            }
        if (down || began)
            _tracks.Add(new() { Reported = new(id, default, at, default), At = at, Down = down, Seen = true });
    }

    /// <summary>Makes the pending events the current ones.</summary>
    public void Advance(bool focused)
    {
        _comingDown.CopyTo(_wentDown, 0);
        _comingUp.CopyTo(_wentUp, 0);
        Array.Clear(_comingDown);
        Array.Clear(_comingUp);
        _touches.Clear();
        for (int i = 0; i < _tracks.Count; i++)
        {
            ref var track = ref CollectionsMarshal.AsSpan(_tracks)[i];
            if (track.IsReported && track.Reported.Phase >= TouchPhase.Ended)
            {
                if (!track.Again)
                {
                    _tracks.RemoveAt(i--);
                    continue;
                }
                track.IsReported = track.Again = false;
            }
            track.Reported = track.IsReported
                ? new(track.Reported.Id, Next(track, focused), track.At, track.At - track.Reported.Position)
                : new(track.Reported.Id, TouchPhase.Began, track.At, default);
            track.IsReported = true;
            _touches.Add(track.Reported);
        }
    }

    static TouchPhase Next(in Track track, bool focused)
    {
        if (!track.Down || track.Again)
            return focused ? TouchPhase.Ended : TouchPhase.Cancelled;
        return track.At == track.Reported.Position ? TouchPhase.Still : TouchPhase.Moved;
    }

    public void Clear()
    {
        Array.Clear(_comingDown);
        Array.Clear(_comingUp);
        Array.Clear(_wentDown);
        Array.Clear(_wentUp);
        _tracks.Clear();
        _touches.Clear();
    }
}
