namespace Willowgate;

/// The joystick on the screen, and the arrow keys, which move it too.
public sealed class ControlKey : Component, IPointer
{
    /// In interface units: below it nothing moves, above it he runs, and so far the knob goes.
    const float DeadZone = 30, RunsFrom = 40, Farthest = 120;

    /// Seconds after which a blocked hero tries again.
    const float TriesAgain = 0.13f;

    /// Seconds for which the knob rests when somebody else has taken the hero over. Then a held key counts anew.
    const float Rests = 0.25f;

    const float AtRest = 0.8f, Fade = 0.8f;

    static readonly (Key Key, Vector2 Way)[] s_keys =
        [(Key.Left, new(-1, 0)), (Key.Right, new(1, 0)), (Key.Up, new(0, 1)), (Key.Down, new(0, -1))];

    [Field] SceneObject m_Joy = null!;
    [Field] SceneObject m_key = null!;
    [Field] SceneObject dirSp = null!;

    Vector2 _drag;
    Direction? _way, _press;
    MoveOrWalkState _gait;
    bool _isHeld, _isLocked;
    float _since, _rests;

    static MainCharacterController? Hero => MainCharacter.instance?.controller;

    /// The knob, as it stands away from the middle.
    public Vector3 GetRemoteSensingKey => m_key.Position;

    /// A hand or a key draws it, or has let go.
    public bool GetIsManual => _way is not null;
    public bool GetIsManualEnd => _way is null;

    bool IPointer.TakesDrags => true;

    protected override void OnCreated()
    {
        Listen(true);
        dirSp.Active = false;
    }

    /// Hidden, it leads nobody.
    protected override void OnDisabled() => End();

    protected override void OnDestroyed() => Listen(false);

    void Listen(bool on)
    {
        var scene = SceneEventManager.instance;
        scene.Hear(on, SceneEventEnum.SceneChange, End);
        scene.Hear(on, SceneEventEnum.StopJoyControl, Lock);
        scene.Hear(on, SceneEventEnum.StartJoyControl, Unlock);
        scene.Hear(on, SceneEventEnum.CloseClickScreen, EndPress);
        var bus = UIEventManager.instance;
        bus.Hear(on, UIEventEnum.FullScreenOpens, End);
        bus.Hear(on, UIEventEnum.ControlKeyEnd, End);
        bus.Hear(on, UIEventEnum.RemoteSensingReset, OnTakenOver);
        bus.Hear<bool, bool>(on, UIEventEnum.Go_On_Drag, GoOn);
        bus.Hear(on, UIEventEnum.GoOnWithoutSkill, GoOn);
        bus.Hear<bool, Vector2>(on, UIEventEnum.ScreenPress, OnScreenPress);
    }

    public void OnPointer(in PointerEvent e)
    {
        switch (e.Kind)
        {
            case PointerKind.Press when e.On:
                _isHeld = !_isLocked;
                _drag = default;
                break;
            case PointerKind.Press:
                LetGo();
                break;
            case PointerKind.Drag or PointerKind.DragStart when _isHeld:
                _drag += e.Delta;
                break;
        }
    }

    protected override void OnFrame()
    {
        _rests = Math.Max(_rests - Clock.Delta, 0);
        if (_isLocked || _rests > 0 || Hero is not { } hero)
            return;
        if (hero.mDead)
        {
            LetGo();
            return;
        }
        var keys = Vector2.Zero;
        foreach (var (key, way) in s_keys)
            if (Input.Held(key))
                keys += way;
        Point(hero, keys != Vector2.Zero ? Vector2.Normalize(keys) * Farthest : _isHeld ? _drag : Vector2.Zero);
        if (_press is { } press && _way is null)
            Again(hero, HeroLeader.Press, press);
    }

    /// Draws the stick that far and leads the hero there.
    void Point(MainCharacterController hero, Vector2 offset)
    {
        float far = offset.Length();
        if (far <= DeadZone)
        {
            if (_way is not null)
                Rest();
            else if (_isHeld)
                m_key.Position = new(offset, 0);
            return;
        }
        var way = Direction.Toward(offset)!.Value;
        var gait = far > RunsFrom || hero.IsMount() ? MoveOrWalkState.Run : MoveOrWalkState.Walk;
        m_key.Position = new(offset * (Math.Clamp(far, RunsFrom, Farthest) / far), 0);
        dirSp.Active = true;
        dirSp.Angles = new(0, 0, way.Arrow);
        if (way != _way || gait != _gait)
        {
            if (_way is null)
                Show(1);
            (_way, _gait) = (way, gait);
            Lead(way, gait);
        }
        else
            Again(hero, HeroLeader.Stick, way);
    }

    /// He does not go, though he is led: a rock may have gone, a blow may be over.
    void Again(MainCharacterController hero, HeroLeader leader, Direction way)
    {
        if (hero.FsmMachine.Is(CharacterStateType.MOVE_STATE) && hero.Steering.Leader == leader)
            _since = 0;
        else if ((_since += Clock.Delta) >= TriesAgain)
        {
            _since = 0;
            if (leader == HeroLeader.Press)
                hero.Press(way.Vector);
            else
                Lead(way, _gait);
        }
    }

    static void Lead(Direction way, MoveOrWalkState gait)
    {
        AutoRealize.instance.CloseAutoFight();
        EventDeleManager.instance.moveOrWalkEvent?.Invoke(gait);
        EventDeleManager.instance.controlKeyMoveEvent?.Invoke(way.Vector);
    }

    /// A spell or a blow is over: he is led on at once.
    void GoOn(bool atOnce, bool walking)
    {
        if (_way is { } way && Hero is { mDead: false })
            Lead(way, atOnce ? MoveOrWalkState.Run : _gait);
    }

    void GoOn() => GoOn(false, false);

    /// The knob is back in the middle, and the hero stops.
    void Rest()
    {
        if (_way is not null)
            Show(AtRest);
        _way = null;
        m_key.Position = default;
        dirSp.Active = false;
        if (Hero is not { } hero || hero.Steering.Leader != HeroLeader.Stick)
            return;
        UIEventManager.instance.OnEvent(UIEventEnum.ControlKey_Stop, -1f, -1f);
    }

    /// Whoever holds the stick must take it anew; a held key counts again at once.
    void LetGo()
    {
        _isHeld = false;
        _drag = default;
        Rest();
    }

    void OnTakenOver()
    {
        LetGo();
        _rests = Rests;
    }

    void End()
    {
        EndPress();
        LetGo();
    }

    /// Whatever led him ends with the control over him.
    void Lock()
    {
        End();
        _isLocked = true;
        UIEventManager.instance.OnEvent(UIEventEnum.ControlKey_Stop, -1f, -1f);
    }

    void Unlock() => _isLocked = false;

    // The finger on the ground

    void OnScreenPress(bool down, Vector2 place)
    {
        EndPress();
        if (!down || _isLocked || _isHeld || IHeroCasts.Current.WaitingSlot > 0 || Hero is not { mDead: false } hero || Camera.Main is not { } camera)
            return;
        var from = camera.WorldToScreen(hero.Owner.WorldPosition);
        if (Direction.Toward(place - new Vector2(from.X, from.Y)) is not { } way)
            return;
        _press = way;
        hero.Press(way.Vector);
    }

    void EndPress()
    {
        if (_press is null)
            return;
        _press = null;
        if (Hero is { Steering.Leader: HeroLeader.Press } hero)
            hero.Stop(-1, -1);
    }

    void Show(float alpha) => Tween.Begin(m_Joy, TweenOf.Alpha, new Vector4(alpha), Fade);
}
