namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>float, float (both unused): stop the hero.</summary>
    public static readonly UIEvent<float, float> ControlKey_Stop = new(10002);

    /// <summary>Releases the joystick and stops the hero.</summary>
    public static readonly UIEvent ControlKeyEnd = new(10004);

    /// <summary>Releases the joystick. The hero stops only if it was steering him.</summary>
    public static readonly UIEvent RemoteSensingReset = new(10005);

    /// <summary>bool running, whatever the stick's gait; bool unused: the joystick steers again in its current direction.</summary>
    public static readonly UIEvent<bool, bool> Go_On_Drag = new(24001);

    /// <summary>The same after a waiting skill was cancelled, keeping the gait.</summary>
    public static readonly UIEvent GoOnWithoutSkill = new(10007);

    /// <summary>bool down, Vector2 position on the screen</summary>
    public static readonly UIEvent<bool, Vector2> ScreenPress = new(24002);

    /// <summary>The target cell of the pending spell was chosen: it is `ClickCheck.clickMapPos`.</summary>
    public static readonly UIEvent PlaceChosen = new(30007);

    /// <summary>The icon of a dropped item was tapped; it carries that object.</summary>
    public static readonly UIEvent<SceneObject> LootTapped = new(32001);

    /// <summary>Ends the automatic route.</summary>
    public static readonly UIEvent ClosePath = new(19020);

    /// <summary>bool: an automatic route is running.</summary>
    public static readonly UIEvent<bool> FindWayShow = new(80006);

    /// <summary>Hides the joystick's arrow.</summary>
    public static readonly UIEvent HideStickArrow = new(26001);

    /// <summary>bool: the hero retaliates against a player; false when that ends.</summary>
    public static readonly UIEvent<bool> AutoRetaliateHit = new(32019);

    /// <summary>The state of an automatic teleport.</summary>
    public static readonly UIEvent<AutoTransferFlow> AutoTransfer = new(32018);

    /// <summary>int slot, bool: a skill was pressed by hand while the hero moves or fights by himself; slot 0 when that is over.</summary>
    public static readonly UIEvent<int, bool> InitiativeSkillOpen = new(50006);

    /// <summary>The walk for a task was interrupted.</summary>
    public static readonly UIEvent TaskFindWayBreakOff = new(80003);
}

public sealed partial class EventDeleManager
{
    /// <summary>The stick's direction on the ground plane.</summary>
    public Action<Vector3>? controlKeyMoveEvent;
    public Action<MoveOrWalkState>? moveOrWalkEvent;

    /// <summary>A cast has ended, with its row. Without one the hero was stopped, or a skill that takes no time was cast.</summary>
    public Action<SkillDef?>? skillDefEvent;

    /// <summary>A gesture was chosen: its kind, its row's id, and the id of the role that plays it.</summary>
    public Action<Anim_State, int, long>? intimateRoleSelectEvent;
}
