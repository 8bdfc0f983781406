namespace Willowgate;

/// <summary>Turns the arrow, slower and slower, until it stands on a slot. It moves in steps of 1/60 s, whatever the frame rate.</summary>
public sealed class LotteryWheel : Component
{
    public const int Slots = 10;

    const float StepSeconds = 1 / 60f, LeastSeconds = 3, Tolerance = 2;

    /// <summary>Degrees a step.</summary>
    const float MaxSpeed = 8, MinSpeed = 1, SpeedLoss = 0.02f;

    [Field] SceneObject arrow = null!;

    Action? _stopped;
    float _targetAngle, _speed, _time, _unspent;

    [Own] public bool isRotate => _stopped is not null;

    /// <summary>Counter-clockwise from the top, below 360. The slots are numbered clockwise.</summary>
    [Own] public float Angle { get; private set; }

    /// <summary>A slot below 0 stops the arrow at the top.</summary>
    public void Spin(int slot, Action stopped) =>
        (_targetAngle, _speed, _time, _unspent, _stopped) = (slot < 1 ? 0 : 360 - 360f / Slots * slot, MaxSpeed, 0, 0, stopped);

    protected override void OnDisabled()
    {
        _stopped = null;
        Turn(0);
    }

    protected override void OnFrame()
    {
        if (!isRotate)
            return;
        for (_unspent += Clock.Delta; _unspent >= StepSeconds && _stopped is { } stopped; _unspent -= StepSeconds)
        {
            _speed = Math.Max(_speed - SpeedLoss, MinSpeed);
            _time += StepSeconds;
            Turn((Angle - _speed + 360) % 360);
            if (_time < LeastSeconds || Angle < _targetAngle || Angle > _targetAngle + Tolerance)
                continue;
            Turn(_targetAngle);
            _stopped = null;
            stopped();
        }
    }

    void Turn(float angle) => arrow.Angles = new(0, 0, Angle = angle);
}
