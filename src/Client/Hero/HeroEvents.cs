namespace Willowgate;

public static partial class UIEventEnum
{
    /// float, float (both unused): stop the hero.
    public static readonly UIEvent<float, float> ControlKey_Stop = new(10002);

    /// Releases the joystick and stops the hero.
    public static readonly UIEvent ControlKeyEnd = new(10004);

    /// Releases the joystick. The hero stops only if it was steering him.
    public static readonly UIEvent RemoteSensingReset = new(10005);

    /// bool running, whatever the stick's gait; bool unused: the joystick steers again in its current direction.
    public static readonly UIEvent<bool, bool> Go_On_Drag = new(24001);

    /// The same after a waiting skill was cancelled, keeping the gait.
    public static readonly UIEvent GoOnWithoutSkill = new(10007);

    /// bool down, Vector2 position on the screen
    public static readonly UIEvent<bool, Vector2> ScreenPress = new(24002);

    /// The target cell of the pending spell was chosen: it is `ClickCheck.clickMapPos`.
    public static readonly UIEvent PlaceChosen = new(30007);

    /// The icon of a dropped item was tapped; it carries that object.
    public static readonly UIEvent<SceneObject> LootTapped = new(32001);

    /// Ends the automatic route.
    public static readonly UIEvent ClosePath = new(19020);

    /// bool: an automatic route is running.
    public static readonly UIEvent<bool> FindWayShow = new(80006);

    /// Hides the joystick's arrow.
    public static readonly UIEvent HideStickArrow = new(26001);

    /// bool: the hero retaliates against a player; false when that ends.
    public static readonly UIEvent<bool> AutoRetaliateHit = new(32019);

    /// The state of an automatic teleport.
    public static readonly UIEvent<AutoTransferFlow> AutoTransfer = new(32018);

    /// int slot, bool: a skill was pressed by hand while the hero moves or fights by himself; slot 0 when that is over.
    public static readonly UIEvent<int, bool> InitiativeSkillOpen = new(50006);

    /// The walk for a task was interrupted.
    public static readonly UIEvent TaskFindWayBreakOff = new(80003);
}

public sealed partial class EventDeleManager
{
    /// The stick's direction on the ground plane.
    public Action<Vector3>? controlKeyMoveEvent;
    public Action<MoveOrWalkState>? moveOrWalkEvent;

    /// A cast has ended, with its row. Without one the hero was stopped, or a skill that takes no time was cast.
    public Action<SkillDef?>? skillDefEvent;

    /// A gesture was chosen: its kind, its row's id, and the id of the role that plays it.
    public Action<Anim_State, int, long>? intimateRoleSelectEvent;
}
