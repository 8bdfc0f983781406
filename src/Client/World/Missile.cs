namespace Willowgate;

/// What a cast has sent out. It follows whom it is meant for and strikes when it arrives; without a target it goes straight on.
public sealed class Missile : Component
{
    /// World units a second, for skills that do not say.
    const float UsualSpeed = 8;

    CharacterBase? _target;
    Vector3 _way;
    float _speed;
    Action? _strikes;

    /// Whoever leaves the world on its way is not struck any more.
    public void Follow(CharacterBase target, float speed, Action strikes)
    {
        (_target, _speed, _strikes) = (target, speed > 0 ? speed : UsualSpeed, strikes);
        Owner.LookAt(Goal(target));
    }

    public void Go(Vector3 way, float speed) => (_way, _speed) = (way, speed);

    static Vector3 Goal(CharacterBase target) => (target.MeshController.Live()?.m_hitBone ?? target.Owner).WorldPosition;

    protected override void OnFrame()
    {
        if (_target is null)
        {
            Owner.WorldPosition += _way * (_speed * Clock.Delta);
            return;
        }
        if (!_target.IsAlive)
        {
            Owner.Destroy();
            return;
        }
        var goal = Goal(_target);
        var place = Maths.Towards(Owner.WorldPosition, goal, _speed * Clock.Delta);
        if (place != goal)
            Owner.LookAt(goal);
        Owner.WorldPosition = place;
        if (place != goal)
            return;
        _strikes?.Invoke();
        Owner.Destroy();
    }
}
