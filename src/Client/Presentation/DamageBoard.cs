using System.Globalization;

namespace Willowgate;

/// <summary>Damage statistics over the training dummy; hidden a few seconds after the last hit.</summary>
public sealed class DamageBoard : Component
{
    const float IdleSeconds = 5;

    [Field] Label allDamages = null!;
    [Field] Label averageDamages = null!;
    [Field] Label attTimes = null!;

    long _sum;
    int _hits, _seconds;
    double _next, _last;

    internal void Add(int damage)
    {
        bool isFirst = !Owner.Active;
        if (isFirst)
        {
            _sum = 0;
            _hits = 0;
            _seconds = 1;
            _next = Clock.Time + 1;
        }
        _sum += damage;
        _hits++;
        _last = Clock.Time;
        Owner.Active = true;
        if (isFirst)
            Write();
    }

    protected override void OnFrame()
    {
        if (Clock.Time < _next)
            return;
        _next++;
        _seconds++;
        if (Clock.Time - _last < IdleSeconds)
            Write();
        else
            Owner.Active = false;
    }

    /// <summary>Below, on the hero's side of the dummy: towards the middle of the screen, where nothing covers it.</summary>
    void TurnToHero()
    {
        if (MainCharacter.instance?.controller is not { } hero || Camera.Main is not { } camera)
            return;
        float side = Vector3.Dot(hero.Owner.WorldPosition - Owner.Parent!.WorldPosition, camera.Owner.Right);
        Owner.Position = Owner.Position with { X = MathF.CopySign(Owner.Position.X, side) };
    }

    void Write()
    {
        TurnToHero();
        allDamages.Text = _sum.ToString(CultureInfo.InvariantCulture);
        averageDamages.Text = string.Create(CultureInfo.InvariantCulture, $"{(double)_sum / _seconds:f2}/秒,战斗时间{_seconds}");
        attTimes.Text = string.Create(CultureInfo.InvariantCulture, $"{(double)_hits / _seconds:f2}次/秒");
    }
}
