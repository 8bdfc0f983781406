namespace Willowgate;

public static partial class UIEventEnum
{
    /// float, float (both unused): stop the hero.
    public const int ControlKey_Stop = 10002;

    /// The joystick ends, and the hero stops.
    public const int ControlKeyEnd = 10004;

    /// The joystick ends; the hero is not stopped.
    public const int RemoteSensingReset = 10005;

    /// bool at once, bool walking: the joystick steers again in its current direction.
    public const int Go_On_Drag = 24001;

    /// The same after a waiting skill was cancelled, keeping the gait.
    public const int GoOnWithoutSkill = 10007;

    /// bool down, Vector2 place on the screen
    public const int ScreenPress = 24002;

    /// The place for the waiting spell was chosen: it is `ClickCheck.clickMapPos`.
    public const int PlaceChosen = 30007;

    /// The label of a dropped item was tapped.
    public const int LootTapped = 32001;

    /// Ends the automatic route.
    public const int ClosePath = 19020;

    /// bool: an automatic route is running.
    public const int FindWayShow = 80006;

    /// The walk for a task was broken off.
    public const int TaskFindWayBreakOff = 80003;
}

public sealed partial class EventDeleManager
{
    /// The stick's direction on the ground plane.
    public Action<Vector3>? controlKeyMoveEvent;
    public Action<MoveOrWalkState>? moveOrWalkEvent;
}
