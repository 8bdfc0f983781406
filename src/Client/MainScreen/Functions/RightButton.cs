namespace Willowgate;

/// <summary>The mount button with its cooldown, and the auto-fight button with its sign.</summary>
public sealed class RightButton : Component
{
    const int DismountCooldown = 5;
    const float MountCooldown = 1, TipInterval = 1, LessonSeconds = 6, RestSeconds = 5;

    static readonly Vector4 s_grey = new(0, 0, 0, 1);

    [Field] Label timeCount = null!;
    [Field] Sprite mountSp = null!;

    /// <summary>What shows while auto-fight runs: the sign, and the ring around the button.</summary>
    [Field] SceneObject mSender = null!, mMb = null!;

    Countdown _cooldown = null!;
    double _nextTipTime;

    /// <summary>Auto-fight was on when the connection was lost.</summary>
    bool _isAutoFightPaused;

    /// <summary>Whoever has just switched auto-fight off is not drawn into it by the next blow: a
    /// second press is to switch it on.</summary>
    double _restsUntil;

    /// <summary>The activity that has brought him to this open map, until it is over.</summary>
    int? _raid;

    public static bool isCanClickMount => !Helpers.instance.IsMounting;

    static AutoRealize Auto => AutoRealize.instance;

    public static int GetPileNumber(int item) => ItemManager.instance.GetPackageIDItemNum(item);
    public static int GetPileNumber(List<Item>? items) => items?.Sum(static item => item.Number) ?? 0;

    protected override void OnCreated()
    {
        _cooldown = new(this, ShowCooldown);
        ListenAlways(UIEventEnum.Switch_me_2d_Or_3d_other, static () => Helpers.instance.UpOrDownMount(false));
        ListenAlways(UIEventEnum.ConnectionLost, PauseAutoFight);
        ListenAlways(UIEventEnum.Reconnected, ResumeAutoFight);
        ListenAlways(UIEventEnum.MapChanged, NoteRaid);
        ListenAlways(UIEventEnum.DailyActivityClosed, _ => LeaveClosedRaid());
        ListenAlways(GameEntry.Event.CommonEvent, (int)CommonEventEnum.OpenAutoFight, OnOpenAutoFight);
        ListenAlways(GameEntry.Event.CommonEvent, (int)CommonEventEnum.OpenTaskAutoFight, StrikeBack);
        var auto = Auto;
        ListenAlways<Action<bool>>(handler => auto.AutoFightChanged += handler, handler => auto.AutoFightChanged -= handler,
            SetAutoFightButtonState);
        SetAutoFightButtonState(auto.AutoFightState);
    }

    void PauseAutoFight()
    {
        _isAutoFightPaused |= Auto.AutoFightState;
        Auto.CloseAutoFight();
    }

    void ResumeAutoFight()
    {
        if (_isAutoFightPaused)
            Auto.Start();
        _isAutoFightPaused = false;
        // What closed meanwhile was not reported.
        LeaveClosedRaid();
    }

    void SetAutoFightButtonState(bool isOn) => mSender.Active = mMb.Active = isOn;

    void ClickMount()
    {
        var hero = Helpers.PlayerInfo;
        bool isRiding = hero.m_mountConfigID > 0;
        if (!CharacterBase.IsCanUseWing((int)Chibang_Type.Mount) || ControlKey.m_bStopControl)
            return;
        if (hero.m_mount < 1)
            UIMessageNew.AddString("请先激活坐骑");
        else if (isCanClickMount && _cooldown.Left <= 0)
        {
            if (isRiding)
                Dismount();
            else
                Mount();
        }
        else if (!isRiding && _cooldown.Left > 0 && Clock.Time >= _nextTipTime)
        {
            _nextTipTime = Clock.Time + TipInterval;
            UIMessageNew.AddString($"剩余{_cooldown.Left}秒可上马");
        }
    }

    void Mount()
    {
        if (Auto.AutoFightState || Auto.IsAutoMove)
        {
            UIMessageNew.AddString(Auto.AutoFightState ? "自动战斗中不能骑马" : "自动寻路中不能骑马");
            return;
        }
        // A flat figure cannot ride.
        MainCharacterController.Switch2dAnd3d();
        if (!Helpers.instance.UpOrDownMount(true))
            return;
        SetMounting(true);
        After(MountCooldown, static () => SetMounting(false));
    }

    static void SetMounting(bool on) => (Helpers.instance.IsMounting, Helpers.instance.CanMountAgain) = (on, !on);

    void Dismount()
    {
        _cooldown.Begin(DismountCooldown);
        Helpers.instance.UpOrDownMount(false);
    }

    void ShowCooldown(int left)
    {
        Helpers.instance.CanMountAgain = left == 0;
        (timeCount.Text, mountSp.Color) = left > 0 ? ($"{left}S", s_grey) : ("", Vector4.One);
    }

    void GJClickCallBack()
    {
        if (ControlKey.m_bStopControl)
            return;
        bool begins = !Auto.AutoFightState;
        if (begins && SceneHelper.IsInTown)
            UIMessageNew.AddString("镇上没有怪物，请到郊野挂机");
        // Just after a lesson he only does what that has told him.
        HeroOrder.RaiseGivenByPlayer(lasts: _raid is not null
            || (begins && !SceneHelper.IsInTown && Clock.Time > UGuideData.instance.ClosedAt + LessonSeconds));
        if (begins)
        {
            HeroCasts.instance.CancelAim();
            Auto.Start();
            // Its enemies are where it has brought him.
            if (_raid is not null)
                TaskUnderWay.StayHere();
        }
        else
        {
            Auto.StopAfterCast();
            _restsUntil = Clock.Time + RestSeconds;
        }
    }

    /// <summary>A flight within that map does not end it.</summary>
    void NoteRaid() => _raid =
        (SceneHelper.CurrentMapType == ChangeMapTypeEnum.Activity_Map || _raid is not null)
        && SceneHelper.s_currentMapType == Map_Type.World_Map
            ? ActivityManager.instance.Data.Values.FirstOrDefault(static activity =>
                activity.IsOpen && activity.mapId == GameGlobalData.instance.mapData.m_mapID)?.id
            : null;

    /// <summary>Nothing there says that it is over, and no exit leads on. Unless he works on a task, he hunts
    /// anywhere again; and the story calls.</summary>
    void LeaveClosedRaid()
    {
        if (_raid is not { } raid || ActivityManager.instance.GetActivity(raid) is { IsOpen: true })
            return;
        _raid = null;
        if (!TaskUnderWay.instance.IsAtWork)
            Auto.HuntingGround = null;
        UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown);
    }

    void StrikeBack()
    {
        if (Clock.Time < _restsUntil || Auto.AutoFightState)
            return;
        Auto.Start();
        TaskUnderWay.StayHere();
    }

    static void OnOpenAutoFight()
    {
        if (!ControlKey.m_bStopControl)
            Auto.Start();
    }
}
