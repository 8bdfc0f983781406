namespace Willowgate;

/// <summary>A short text that rises, fades and goes back to its pool. It moves its label, since a grid may move the line.</summary>
public abstract class RisingLine : Component
{
    protected static readonly Vector4 s_gold = new(0.98039216f, 0.827451f, 0.3019608f, 1);

    /// <summary>The label's animation: movement in units per second; change of alpha and scale per 1/60 s.</summary>
    protected readonly record struct Motion(float Right, float Up, float Fade = 0, float Shrink = 0);

    public Label m_newsTips = null!;
    public float m_scaleSize = 1;

    [Field] internal SceneObject? veil = null;

    public string text => m_newsTips.Text;

    /// <summary>Lifetime in seconds.</summary>
    [Own] public float Left { get; private set; }

    protected abstract Motion Now(float left);

    /// <summary>Resets all state, since the line may come from the pool.</summary>
    protected void Begin(string text, Vector4 color, float seconds)
    {
        Left = seconds;
        m_newsTips.Text = text;
        m_newsTips.Color = color;
        m_newsTips.Alpha = 1;
        m_newsTips.Owner.Position = Vector3.Zero;
        m_newsTips.Owner.Scale = Vector3.One;
        Owner.Scale = new(m_scaleSize);
        Owner.Active = true;
    }

    protected override void OnFrame()
    {
        if (Left <= 0)
        {
            m_newsTips.Text = "";
            MessAgePool.Instance.PushObject(Owner);
            return;
        }
        Left -= Clock.Delta;
        var motion = Now(Left);
        var label = m_newsTips.Owner;
        label.Position += new Vector3(motion.Right, motion.Up, 0) * Clock.Delta;
        m_newsTips.Alpha = Math.Max(m_newsTips.Alpha - motion.Fade * Clock.Sixtieths, 0);
        if (motion.Shrink > 0)
            label.Scale = new(Math.Max(label.Scale.X - motion.Shrink * Clock.Sixtieths, 0));
    }
}
