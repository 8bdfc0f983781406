namespace Willowgate;

public static partial class UIEventEnum
{
    /// float, float: nobody leads the hero any more.
    public const int ControlKey_Stop = 10002;

    /// The joystick ends, and the hero stops.
    public const int ControlKeyEnd = 10004;

    /// The joystick ends; the hero is not stopped.
    public const int RemoteSensingReset = 10005;

    /// bool at once, bool walking: the joystick leads again where it points.
    public const int Go_On_Drag = 24001;

    /// No spell is waited for any more: the same without a choice of gait.
    public const int GoOnWithoutSkill = 10007;

    /// bool down, Vector2 place on the screen
    public const int ScreenPress = 24002;

    /// The place for the waiting spell was chosen: it is `ClickCheck.clickMapPos`.
    public const int PlaceChosen = 30007;

    /// Somebody has tapped the sign of something that lies on the ground.
    public const int LootTapped = 32001;

    /// A fight or a spell ends the walk.
    public const int ClosePath = 19020;

    /// bool: he walks by himself.
    public const int FindWayShow = 80006;

    /// The walk for a task was broken off.
    public const int TaskFindWayBreakOff = 80003;
}

public sealed partial class EventDeleManager
{
    /// The stick points that way over the ground.
    public Action<Vector3>? controlKeyMoveEvent;
    public Action<MoveOrWalkState>? moveOrWalkEvent;
}
