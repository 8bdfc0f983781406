namespace Willowgate;

/// <summary>The joystick on the screen, and the arrow keys, which move it too.</summary>
public sealed class ControlKey : Component, IPointer
{
    /// <summary>In interface units: no movement inside the dead zone, running beyond the threshold,
    /// and the knob's greatest offset.</summary>
    const float DeadZone = 30, RunThreshold = 40, KnobRadius = 120;

    /// <summary>A blocked hero retries after this time.</summary>
    const float RetrySeconds = 0.13f;

    /// <summary>Input is ignored for this time after a reset; then a held key counts again.</summary>
    const float ResetPauseSeconds = 0.25f;

    const float IdleAlpha = 0.8f, FadeSeconds = 0.8f;

    static readonly (Key Key, Vector2 Way)[] s_keys =
        [(Key.Left, new(-1, 0)), (Key.Right, new(1, 0)), (Key.Up, new(0, 1)), (Key.Down, new(0, -1))];

    [Field] SceneObject m_Joy = null!;
    [Field] SceneObject m_key = null!;
    [Field] SceneObject dirSp = null!;

    Vector2 _drag;
    Direction? _dragDirection, _pressDirection;
    MoveOrWalkState _gait;
    bool _isPressReleased;

    /// <summary>The held place for which he has turned.</summary>
    Vector2? _pressedPlace;

    /// <summary>The step that was under way when the ground was pressed.</summary>
    Cell? _stepAtPress;

    float _blockedSeconds, _pauseSeconds;

    static MainCharacterController? Hero => MainCharacter.instance?.controller;

    /// <summary>Disables steering. It persists across a change of map.</summary>
    public static bool m_bStopControl { get; private set; }

    /// <summary>The stick is held, drawn or not.</summary>
    public static bool IsPresing { get; private set; }

    /// <summary>The knob's offset from the centre.</summary>
    public Vector3 GetRemoteSensingKey => m_key.Position;

    /// <summary>Whether a drag or a key currently steers.</summary>
    public bool GetIsManual => _dragDirection is not null;
    public bool GetIsManualEnd => _dragDirection is null;

    bool IPointer.TakesDrags => true;

    protected override void OnCreated()
    {
        ListenToEvents();
        dirSp.Active = false;
        FadeTo(IdleAlpha);
    }

    protected override void OnDestroyed() => m_bStopControl = false;

    /// <summary>Shows the arrow.</summary>
    public void SetTouchMaxLight() => dirSp.Active = true;

    /// <summary>Steers in the nearest of the eight directions, with the knob at that distance.</summary>
    public void allRoundMove(Vector3 direction, float r)
    {
        EventDeleManager.instance.moveOrWalkEvent?.Invoke(_gait);
        m_key.Position = direction * r;
        EventDeleManager.instance.controlKeyMoveEvent?.Invoke(direction);
    }

    /// <summary>An offset snapped to the eight directions; none counts as left.</summary>
    public static Vector2 RemoteSensingFixedValue(float x, float y) =>
        9.6f * new Vector2(x == 0 && y == 0 ? -1 : Math.Sign(x), Math.Sign(y));

    /// <summary>A hidden joystick stops steering.</summary>
    protected override void OnDisabled() => EndInput();

    void ListenToEvents()
    {
        var scene = SceneEventManager.instance;
        ListenAlways(scene, SceneEventEnum.SceneChange, EndInput);
        ListenAlways(scene, SceneEventEnum.StopJoyControl, Lock);
        ListenAlways(scene, SceneEventEnum.StartJoyControl, Unlock);
        ListenAlways(scene, SceneEventEnum.CloseClickScreen, EndPress);
        ListenAlways(UIEventEnum.FullScreenOpens, EndInput);
        ListenAlways(UIEventEnum.ControlKeyEnd, EndInputAndStop);
        ListenAlways(UIEventEnum.RemoteSensingReset, OnReset);
        ListenAlways(UIEventEnum.Go_On_Drag, ResumeDrag);
        ListenAlways(UIEventEnum.GoOnWithoutSkill, ResumeDrag);
        ListenAlways(UIEventEnum.HideStickArrow, () => dirSp.Active = false);
        ListenAlways(UIEventEnum.ScreenPress, OnScreenPress);
    }

    public void OnPointer(in PointerEvent e)
    {
        switch (e.Kind)
        {
            case PointerKind.Press when e.On:
                PressStick();
                break;
            case PointerKind.Press:
                ReleaseStick();
                break;
            case PointerKind.Drag or PointerKind.DragStart when IsPresing && MainCharacter.instance?.controller is { mouseStopStar: false }:
                UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "正在上马 请稍后!");
                break;
            case PointerKind.Drag or PointerKind.DragStart when IsPresing:
                _drag += e.Delta;
                break;
        }
    }

    protected override void OnFrame()
    {
        _pauseSeconds = Math.Max(_pauseSeconds - Clock.Delta, 0);
        // The shortest click makes a step, too, even during another one: the hero stops once that has begun.
        bool isAboutToStep = Hero is { } starting && (starting.Next is null || starting.Next == _stepAtPress)
            && starting.FsmMachine.IsOrWillBe(CharacterStateType.MOVE_STATE);
        if (_isPressReleased && !isAboutToStep)
            EndPress();
        if (m_bStopControl || _pauseSeconds > 0 || Hero is not { } hero)
            return;
        if (hero.mDead)
        {
            ReleaseStick();
            return;
        }
        var keys = Vector2.Zero;
        foreach (var (key, way) in s_keys)
            if (Input.Held(key))
                keys += way;
        // While he mounts, only letting go counts.
        if (Helpers.instance.IsMounting && (keys != Vector2.Zero || IsPresing))
            return;
        ApplyOffset(hero, keys != Vector2.Zero ? Vector2.Normalize(keys) * KnobRadius : IsPresing ? _drag : Vector2.Zero);
        if (_dragDirection is not null)
            return;
        if (!IsPresing && !Helpers.instance.IsMounting && ClickCheck.instance.HeldPlace is { } place && place != _pressedPlace)
            BeginPress(hero, place);
        if (_pressDirection is { } press)
            RetryIfBlocked(hero, SteeringSource.Press, press);
    }

    /// <summary>Moves the knob to that offset and steers the hero accordingly.</summary>
    void ApplyOffset(MainCharacterController hero, Vector2 offset)
    {
        float distance = offset.Length();
        if (distance <= DeadZone)
        {
            if (_dragDirection is not null)
                CentreKnob();
            else if (IsPresing)
                m_key.Position = new(offset, 0);
            return;
        }
        var way = Direction.Toward(offset)!.Value;
        var gait = distance > RunThreshold || hero.IsMount() ? MoveOrWalkState.Run : MoveOrWalkState.Walk;
        m_key.Position = new(offset * (Math.Clamp(distance, RunThreshold, KnobRadius) / distance), 0);
        SetTouchMaxLight();
        dirSp.Angles = new(0, 0, way.Arrow);
        if (way != _dragDirection || gait != _gait)
        {
            if (_dragDirection is null)
                FadeTo(1);
            (_dragDirection, _gait) = (way, gait);
            RaiseMove(way, gait);
        }
        else
            RetryIfBlocked(hero, SteeringSource.Stick, way);
    }

    /// <summary>Repeats the move request while the hero is steered but standing still: an obstacle may
    /// have gone, a flinch may be over.</summary>
    void RetryIfBlocked(MainCharacterController hero, SteeringSource source, Direction way)
    {
        if (hero.FsmMachine.Is(CharacterStateType.MOVE_STATE) && hero.Steering.Source == source)
            _blockedSeconds = 0;
        else if ((_blockedSeconds += Clock.Delta) >= RetrySeconds)
        {
            _blockedSeconds = 0;
            if (source == SteeringSource.Press)
                hero.Press(way.Vector);
            else
                RaiseMove(way, _gait);
        }
    }

    static void RaiseMove(Direction way, MoveOrWalkState gait)
    {
        AutoRealize.instance.CloseAutoFight();
        EventDeleManager.instance.moveOrWalkEvent?.Invoke(gait);
        EventDeleManager.instance.controlKeyMoveEvent?.Invoke(way.Vector);
    }

    /// <summary>The hero was stopped while the stick steers: he goes on.</summary>
    void ResumeDrag(bool running, bool unused)
    {
        if (_dragDirection is { } way && Hero is { mDead: false })
            RaiseMove(way, running ? MoveOrWalkState.Run : _gait);
    }

    void ResumeDrag() => ResumeDrag(false, false);

    /// <summary>Centres the knob, and stops the hero if the stick was steering.</summary>
    void CentreKnob()
    {
        if (_dragDirection is not null)
            FadeTo(IdleAlpha);
        _dragDirection = null;
        m_key.Position = default;
        dirSp.Active = false;
        if (Hero is not { } hero || hero.Steering.Source != SteeringSource.Stick)
            return;
        UIEventManager.instance.OnEvent(UIEventEnum.ControlKey_Stop, -1f, -1f);
    }

    /// <summary>Ends a journey. An auto-fight goes on until the stick is drawn.</summary>
    void PressStick()
    {
        _drag = default;
        IsPresing = !m_bStopControl && !Helpers.instance.IsMounting && Hero is not { mDead: true };
        if (!IsPresing)
            return;
        FadeTo(1);
        if (AutoRealize.instance.IsTravelling)
            AutoRealize.instance.StopFindWay(false);
    }

    /// <summary>A drag needs a new press afterwards; a held key counts again at once.</summary>
    void ReleaseStick()
    {
        if (IsPresing)
            FadeTo(IdleAlpha);
        IsPresing = false;
        _drag = default;
        CentreKnob();
    }

    void OnReset()
    {
        ReleaseStick();
        _pauseSeconds = ResetPauseSeconds;
    }

    void EndInput()
    {
        EndPress();
        ReleaseStick();
    }

    /// <summary>Also ends an automatic route.</summary>
    void EndInputAndStop()
    {
        EndInput();
        UIEventManager.instance.OnEvent(UIEventEnum.ControlKey_Stop, -1f, -1f);
    }

    /// <summary>A condition holds the hero. His order goes on afterwards.</summary>
    void Lock()
    {
        m_bStopControl = true;
        EndInput();
    }

    void Unlock() => m_bStopControl = false;

    // Walking towards a press on the ground, wherever it is moved

    void OnScreenPress(bool down, Vector2 place)
    {
        _isPressReleased = !down;
        if (!down)
            return;
        EndPress();
        if (m_bStopControl || Helpers.instance.IsMounting || IsPresing)
            return;
        if (IHeroCasts.Current?.WaitingSlot > 0 || Hero is not { mDead: false } hero)
            return;
        _stepAtPress = hero.Next;
        BeginPress(hero, place);
    }

    /// <summary>The direction from the hero to a place on the screen.</summary>
    static Direction? WayTo(MainCharacterController hero, Vector2 place)
    {
        if (Camera.Main is not { } camera)
            return null;
        var from = camera.WorldToScreen(hero.Owner.WorldPosition);
        return Direction.Toward(place - new Vector2(from.X, from.Y));
    }

    void BeginPress(MainCharacterController hero, Vector2 place)
    {
        _pressedPlace = place;
        if (WayTo(hero, place) is not { } way || way == _pressDirection)
            return;
        (_pressDirection, _blockedSeconds) = (way, 0);
        hero.Press(way.Vector);
    }

    /// <summary>A place that is still held counts again, as a held key does.</summary>
    void EndPress()
    {
        _pressedPlace = null;
        if (_pressDirection is null)
            return;
        _pressDirection = null;
        if (Hero is { Steering.Source: SteeringSource.Press } hero)
            hero.Stop(-1, -1);
    }

    void FadeTo(float alpha) => Tween.Begin(m_Joy, TweenOf.Alpha, new Vector4(alpha), FadeSeconds);
}
