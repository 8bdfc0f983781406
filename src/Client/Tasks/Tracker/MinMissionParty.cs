using static Willowgate.CommonEnum;

namespace Willowgate;

/// <summary>The box at the left of the main screen: the tasks or the team, or what the map shows in their place.</summary>
public sealed class MinMissionParty : Component
{
    const float SlideSeconds = 0.5f;

    /// <summary>Some tasks are done by entering a map, whose name shows first.</summary>
    const float DoneTipDelay = 4;

    /// <summary>How far the box slides to the left when it is folded.</summary>
    public float foldDistance;

    [Field] MissionInterFace m_mission = null!;
    [Field] Toggle taskTog = null!;
    [Field] Toggle teamTog = null!;
    [Field] SceneObject m_team = null!;
    [Field] SceneObject fold = null!;
    [Field] SceneObject foldArrow = null!;
    [Field] SceneObject outMapBtn = null!;
    [Field] SceneObject? action_window = null;
    [Field] SceneObject? feastObj = null;
    [Field] SceneObject? castleObj = null;
    [Field] SceneObject? ttshilian = null;
    [Field] SceneObject? rewardObj = null;
    [Field] SceneObject? scoreRankObj = null;

    float _unfoldedX, _trackerX;
    bool _isFolded;

    /// <summary>The map shows its own box in place of the tasks.</summary>
    bool _isReplaced;

    /// <summary>The main task that was done already before he came here.</summary>
    int _doneOutside;

    protected override void OnCreated()
    {
        (_unfoldedX, _trackerX) = (Owner.Position.X, m_mission.Owner.Position.X);
        teamTog.Owner.Active = m_team.ChildCount > 0;
        ListenAlways(SceneEventManager.instance, SceneEventEnum.ShowMap, OnShowMap);
        ListenAlways(UIEventEnum.MissionPartyOpen, MissionPartyOpen);
        ListenAlways(UITaskBroadcastEvent.instance, TaskBroadcast.TaskListChange, DrawExitDot);
        ListenAlways(() => ref EventDeleManager.instance.targetNumberChange, _ => DrawExitDot());
    }

    protected override void OnEnabled() => Draw();

    protected override void OnDisabled() => CloseRoleActionWindow();

    public void OnShowMap(int map) => Draw();

    public void MissionPartyOpen()
    {
        taskTog.Value = true;
        if (_isFolded)
            OpenBtnCallBackHandler();
    }

    public void OpenRoleActionWindow() => action_window?.Active = !action_window.Active;

    public void CloseRoleActionWindow() => action_window?.Active = false;

    void Draw()
    {
        var map = SceneHelper.s_currentMapType;
        bool isTaskTab = taskTog.Value;
        bool isReplaced = Game.MisCross;
        Replace(feastObj, map == Map_Type.Feast);
        Replace(castleObj, map == Map_Type.Castle);
        Replace(ttshilian, map == Map_Type.TaoTuoShilian);
        Replace(rewardObj, map == Map_Type.RewardMap);
        Replace(scoreRankObj, map is Map_Type.AreaFight or Map_Type.NightFight or Map_Type.KFBoss or Map_Type.WorldBoss);
        // Behind the team's tab it lies beside the screen, and the story goes on.
        m_mission.Owner.Active = !isReplaced;
        m_mission.Owner.Position = m_mission.Owner.Position with { X = _trackerX - (isTaskTab ? 0 : 2 * foldDistance) };
        m_mission.WayBack = _isFolded ? fold : isTaskTab ? null : taskTog.Owner;
        m_team.Active = !isTaskTab;
        bool hasOwnExit = map is >= Map_Type.Feast and <= Map_Type.FamTreasure;
        outMapBtn.Active = Game.MisCross || (map != Map_Type.World_Map && !hasOwnExit);
        _isReplaced = isReplaced;
        DrawExitDot();

        void Replace(SceneObject? panel, bool isOfThisMap)
        {
            panel?.Active = isTaskTab && isOfThisMap;
            isReplaced |= isOfThisMap;
        }
    }

    /// <summary>Where the tasks do not show, the dot says that the main task has been done here and waits outside. A tip explains it once.
    /// While the exit is folded away, the dot shows at the fold.</summary>
    void DrawExitDot()
    {
        var (atExit, atFold) = (outMapBtn.Child("dot")!, fold.Child("dot")!);
        bool wasLit = atExit.Active || atFold.Active;
        int done = TaskManager.instance.getList is [{ IsMain: true, CanHandIn: true, taskId: var task }, ..] ? task : 0;
        if (!_isReplaced && !SceneHelper.bIsChangeScene)
            _doneOutside = done;
        bool isLit = _isReplaced && done != 0 && done != _doneOutside;
        atExit.Active = isLit && !_isFolded;
        atFold.Active = isLit && _isFolded;
        if (isLit && !wasLit)
            After(DoneTipDelay, () =>
            {
                if (atExit.Active || atFold.Active)
                    UIMessageNew.AddString("任务已完成，离开后可交付");
            });
    }

    /// <summary>Leaves the other server, or else the copy.</summary>
    async void OutMap()
    {
        if (!await Travel.ConfirmLeaving())
            return;
        // Whoever leaves the place of his hunt does not want to be led back to it.
        if (TaskUnderWay.instance.IsOnItsMap)
            HeroOrder.RaiseGivenByPlayer();
        if (Game.MisCross)
            Travel.OutMap();
        else
            Travel.LeaveCopy();
    }

    void OnTogChange() => Draw();

    void OpenBtnCallBackHandler()
    {
        _isFolded = !_isFolded;
        foldArrow.Angles = new(0, _isFolded ? 180 : 0, 0);
        Tween.Begin(Owner, TweenOf.Position, Owner.Position with { X = _unfoldedX - (_isFolded ? foldDistance : 0) }, SlideSeconds).Ease =
            Ease.Out;
        Draw();
    }
}
