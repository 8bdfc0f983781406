namespace Willowgate;

/// <summary>The random offset of a shaking camera.</summary>
struct CameraShake(int ms, int percent)
{
    const float IntervalSeconds = 0.03f, Amplitude = 0.02f;

    readonly double _end = Clock.Time + ms / 1000.0;
    double _next = Clock.Time + IntervalSeconds;
    Vector3 _offset;

    public Vector3 Offset()
    {
        if (Clock.Time >= _end)
            return default;
        if (Clock.Time >= _next)
        {
            _next += IntervalSeconds;
            _offset =
                new Vector3(Maths.Random(0f, Amplitude), Maths.Random(0f, Amplitude), Maths.Random(0f, Amplitude)) * (percent * 0.01f);
        }
        return _offset;
    }
}
