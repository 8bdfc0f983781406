namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The hero starts mounting for a route from the map window.</summary>
    public static readonly UIEvent AutoRidingState = new(32013);

    /// <summary>The goal of a route for which the hero mounts: to be stored, and to go on to once he has mounted.</summary>
    public static readonly UIEvent<Cell> MapPathExecute = new(32014), MapPathRecover = new(32015);
}

public enum AutoRidingState { None, Mounting }

/// <summary>Mounting for a route.</summary>
public sealed partial class MainCharacterController
{
    [Own] public AutoRidingState curAutoRidingState { get; private set; }

    /// <summary>The goal for which the hero is mounting.</summary>
    [Own] public Cell? curMapPathPos { get; private set; }

    /// <summary>Whether the hero can mount for a route: not mounting already, owns a mount, and has a model that can ride.</summary>
    public bool IsAutoRidingState =>
        curAutoRidingState == AutoRidingState.None && m_info.m_mount > 0 && MeshController is not { is_2D_Role: true };

    void ListenToRiding()
    {
        ListenAlways(UIEventEnum.AutoRidingState, () => curAutoRidingState = AutoRidingState.Mounting);
        ListenAlways(UIEventEnum.MapPathExecute, goal => curMapPathPos = goal);
    }

    /// <summary>The stick or another route cancels the stored goal.</summary>
    void ResumeRide()
    {
        if (curMapPathPos is not { } goal)
            return;
        bool isStillWanted = !Steering.IsManual && AutoRealize.instance is { IsAutoMove: true, Target: { } target }
            && target.TargetPos == goal;
        if (isStillWanted && !IsMount())
            return;
        (curMapPathPos, curAutoRidingState) = (null, AutoRidingState.None);
        if (isStillWanted)
            UIEventManager.instance.OnEvent(UIEventEnum.MapPathRecover, goal);
    }
}
