namespace Willowgate;

/// <summary>Another player.</summary>
public sealed partial class PlayerBase : MessageCharacterController
{
    /// <summary>World units between the partners of a paired gesture.</summary>
    internal const float PartnerDistance = 0.36f;

    bool _isWithinCap = true, _needsModel = true, _isAtPartner;

    /// <summary>The player has reached the last cell that the server sent.</summary>
    public bool IsStop { get; private set; } = true;

    /// <summary>True when the server sends the end of each path. Otherwise the player's movement is extrapolated.</summary>
    public bool isServerStop { get; set; } = true;

    /// <summary>A cast of the player was announced since he last stopped.</summary>
    public bool IsAttAckEnter { get; set; }

    internal override bool Extrapolates => !isServerStop;

    internal override float Pace(Vector3 place, Vector3 goal) => move_state == MoveOrWalkState.Walk ? m_info.m_speed / 2 : m_info.m_speed;

    public override void Move(Vector3 from, Vector3 to, long start, long end, MoveOrWalkState gait)
    {
        IsStop = false;
        base.Move(from, to, start, end, gait);
    }

    internal override void OnArrived()
    {
        IsStop = true;
        IsAttAckEnter = false;
        ApplyFinalYaw();
    }

    private protected override void OnInView(SceneObject body, bool isSeen)
    {
        base.OnInView(body, isSeen);
        if (isSeen)
            PlayerManager.instance.AddInScreenPlayer(m_info.m_ID);
        else
            PlayerManager.instance.RemoveInScreenPlayer(m_info.m_ID);
    }

    private protected override bool IgnoresSkill(SkillDef row) => row.Family == SkillFamily.RagingFire;

    /// <summary>Shows or hides the player for the visibility cap. Models are loaded only for those shown.</summary>
    public void ShowMesh(bool on)
    {
        _isWithinCap = on;
        if (on && _needsModel)
            UnitRoot.instance.QueueModelLoad(this);
        UpdateVisibility();
    }

    /// <summary>His companion would betray an invisible player.</summary>
    protected override void UpdateVisibility()
    {
        base.UpdateVisibility();
        GraceManager.instance.ShowWithOwner(this);
    }

    internal override bool IsShown => _isWithinCap && PlayerManager.ShowsPlayers;

    internal override void LoadModel()
    {
        _needsModel = !_isWithinCap;
        if (_isWithinCap)
            base.LoadModel();
    }

    public override void ChangeModelMesh()
    {
        _needsModel = true;
        if (_isWithinCap)
            base.ChangeModelMesh();
    }

    protected override void OnStart()
    {
        ListenAlways(() => ref EventDeleManager.instance.gs2CPlayerActionPlayEvent, OnBroadcastRoleAction);
        ListenAlways(() => ref EventDeleManager.instance.uiEventEnum, ChangeSystemSetting);
        if (m_info.roleActionId > 0)
            Gesture(m_info.roleActionId, m_info.roleActionPLayerId);
    }

    void ChangeSystemSetting(int setting)
    {
        if (setting == UIEventEnum.PLayerShadowShow)
            SetShadowShow(Helpers.instance.CannotShowPlayerShadowMap);
    }

    /// <summary>A gesture starts or ends: solo, or paired with another player.</summary>
    void OnBroadcastRoleAction(gs2c_player_action_play message)
    {
        if (m_info.m_ID != message.player_id && m_info.m_ID != message.other_role_id)
            return;
        if (message.action_id == 0)
            ReturnToCell();
        else
            Gesture(message.action_id, m_info.m_ID == message.player_id ? message.other_role_id : message.player_id);
    }

    void Gesture(int action, long partner)
    {
        if (RoleActionDefManager.GetDataByID(action) is { } row && (row.m_state == 1 || MoveToPartner(partner)))
            OtherActionPlay(row);
    }

    /// <summary>Ends the gesture and returns the player to their server cell.</summary>
    void ReturnToCell()
    {
        EndGesture();
        if (_isAtPartner && MovePath.IsDone)
            SnapTo(m_info.m_pos);
        _isAtPartner = false;
    }

    /// <summary>In a paired gesture the male character stays and the partner moves. False when the partner is not in sight.</summary>
    bool MoveToPartner(long partner)
    {
        if (CharacterManager.instance.GetCharacter(partner) is not { } other)
        {
            EndGesture();
            return false;
        }
        if (other.m_info.m_sex != (int)CommonEnum.Sex_Type.Male)
            return true;
        var way = other.Owner.Forward;
        (Owner.Rotation, Owner.Position) = (Maths.Look(-way), other.Owner.Position + way * PartnerDistance);
        _isAtPartner = true;
        return true;
    }
}
