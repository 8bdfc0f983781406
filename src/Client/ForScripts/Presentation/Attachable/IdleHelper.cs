namespace Willowgate;

/// <summary>Plays a pose animation now and then, and returns to the idle state.</summary>
public sealed class IdleHelper : Component
{
    const float CheckSeconds = 100 / 60f;

    string _idle = "", _pose = "";
    float _leastSeconds, _mostSeconds;
    double _nextPoseAt;
    DelayedCall? _checks;

    public static void SetPose(SceneObject go, float intervalMin, float intervalMax, string idle, string pose) =>
        go.GetOrAdd<IdleHelper>().SetPose(intervalMin, intervalMax, idle, pose);

    public void SetPose(float intervalMin, float intervalMax, string idle, string pose)
    {
        (_leastSeconds, _mostSeconds) = (intervalMin, intervalMax);
        (_idle, _pose) = (idle, pose);
        _checks ??= Every(CheckSeconds, CheckSeconds, Check);
        Reset();
    }

    public void Reset() => _nextPoseAt = Clock.Time + Maths.Random(_leastSeconds, _mostSeconds);

    void Check()
    {
        if (Clock.Time < _nextPoseAt || !Owner.ActiveInScene)
            return;
        Reset();
        AnimatorHelper.Play(Owner, _pose, ended: () => AnimatorHelper.Play(Owner, _idle));
    }
}
