using System.Numerics;

namespace Engine;

/// <summary>Eases a scrolled panel to a position. It may be removed at any time.</summary>
public sealed class Spring : Component
{
    /// <summary>Fraction of the distance that remains after one second.</summary>
    const float RemainderPerSecond = 1e-6f;

    Vector2 _last;

    /// <summary>The target position of the panel's object; its clip rectangle moves the opposite way.</summary>
    public Vector3 Target { get; set; }

    public static Spring Begin(SceneObject o, Vector3 target)
    {
        var spring = o.GetOrAdd<Spring>();
        spring.Target = target;
        spring.Enabled = true;
        spring._last = o.Get<Panel>()?.ClipOffset ?? default;
        return spring;
    }

    protected override void OnEnabled() => _last = Owner.Get<Panel>()?.ClipOffset ?? default;

    private protected override void OnMove()
    {
        // Other code has moved it: that position wins.
        if (Owner.Get<Panel>() is not { } panel || panel.ClipOffset != _last)
        {
            Enabled = false;
            return;
        }
        var left = new Vector2(Target.X - Owner.Position.X, Target.Y - Owner.Position.Y);
        var step = left * (1 - MathF.Pow(RemainderPerSecond, Clock.RealDelta));
        bool arrives = (left - step).LengthSquared() < 0.25f;
        ScrollView.Move(panel, arrives ? left : step);
        _last = panel.ClipOffset;
        if (arrives)
            Enabled = false;
    }
}
