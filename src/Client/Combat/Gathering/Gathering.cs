namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Automatic gathering has stopped: a gathering that is under way is cancelled.</summary>
    public static readonly UIEvent GatheringStopped = new(13001);
}

/// <summary>The gathering that is under way. It goes on while a full window hides its bar.</summary>
public sealed class Gathering : RoleStore<Gathering>
{
    Action? _finish;
    TimeTask? _timer;

    /// <summary>Null while the hero still finishes his step.</summary>
    double? _startedAt;

    internal static float Seconds { get; set; } = 3;

    public bool IsRunning => _finish is not null;

    /// <summary>From 0 to 1; null until the hero stands.</summary>
    public float? Fill => _startedAt is { } start ? (float)(Clock.Time - start) / Seconds : null;

    /// <summary>Ignored while another one runs.</summary>
    public void Begin(Action finish)
    {
        if (IsRunning)
            return;
        _finish = finish;
        _timer = TimeTaskManager.instance.AddTask(_ => Advance(), 0, (float)Clock.Step, null);
    }

    public void Cancel()
    {
        TimeTaskManager.instance.RemoveTask(_timer);
        (_finish, _startedAt) = (null, null);
    }

    protected override void OnDropped() => Cancel();

    void Advance()
    {
        if (MainCharacter.instance?.controller is not { mDead: false, Steering.Source: SteeringSource.None } hero)
        {
            Cancel();
            return;
        }
        bool isIdle = hero.Next is null && hero.FsmMachine.Is(CharacterStateType.IDLE_STATE);
        if (_startedAt is null)
        {
            if (isIdle)
                _startedAt = Clock.Time;
            // Blows that repeat themselves would keep him from it for ever.
            else if (!HeroCasts.instance.IsFightByHand)
                HeroOrder.Replace(by: OrderParts.Cast | OrderParts.Route);
        }
        else if (!isIdle)
            Cancel();
        else if (Fill >= 1 && !ClientSession.IsRestoring)
        {
            var finish = _finish!;
            Cancel();
            finish();
        }
    }
}

/// <summary>The gathering bar of the main screen.</summary>
public sealed class Progress : Component
{
    [Field] Slider m_progress = null!;
    [Field] float m_time = 3;

    /// <summary>A gathering is under way.</summary>
    public static bool progress => Gathering.instance.IsRunning;

    protected override void OnEnabled() => Gathering.Seconds = m_time;

    protected override void OnFrame()
    {
        float? fill = Gathering.instance.Fill;
        m_progress.Owner.Active = fill is not null;
        if (fill is { } share)
            m_progress.Value = share;
    }
}
