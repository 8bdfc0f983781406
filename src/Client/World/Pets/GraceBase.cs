namespace Willowgate;

/// <summary>A companion: a small figure that walks one cell behind a player. The server knows only its buff.</summary>
public sealed class GraceBase : MessageCharacterController
{
    /// <summary>It walks slower than its owner by this many world units per second, and stops within this distance of its target.</summary>
    const float SpeedLag = 0.5f, ArrivedDistance = 0.05f;
    const float TransparencyCheckSeconds = 0.5f;

    CharacterBase? m_role;
    BuffDef? cur_buff;
    float CheckTime = TransparencyCheckSeconds;
    bool _isOwnerShown;

    public long masterId => m_info.masterId;
    public float CurBuffId => cur_buff?.m_id ?? 0;

    internal override bool IsShown => LocallySaveFile.instance.ShowPet && _isOwnerShown;

    /// <summary>The cell behind a unit on that cell with that yaw; the unit's own cell when the yaw is
    /// exactly between two directions.</summary>
    public static Vector3 CellBehind(Vector3 cell, float degrees)
    {
        if (Math.Abs(degrees % 45) == 22.5f)
            return cell;
        float radians = float.DegreesToRadians(MathF.Round(degrees / 45) * 45);
        return cell - new Vector3(MathF.Round(MathF.Sin(radians)), 0, MathF.Round(MathF.Cos(radians)));
    }

    internal void SetInfo(BuffDef buff, GraceBaseInfo kind, CharacterBase owner)
    {
        (cur_buff, m_role, _isOwnerShown) = (buff, owner, owner.IsShown);
        (m_info.m_name, m_info.m_modelName, m_info.m_objType) = (buff.m_name, kind.resourceName, OBJECT_TYPE.ACCOMPANY);
        (m_info.masterId, m_info.petOwnerName) = (owner.m_info.m_ID, owner.m_info.m_name);
        Place();
        Owner.Name = $"GRACE_{buff.m_id}_{masterId}";
        SetPosition();
        UnitRoot.instance.QueueModelLoad(this);
    }

    /// <summary>The world position behind its owner; its own when the owner is gone.</summary>
    public Vector3 BestPosition() => m_role.Live() is { } owner
        ? CharacterMovePath.World(CellBehind(owner.m_info.m_pos, owner.Owner.Angles.Y))
        : Owner.Position;

    public void SetPosition() => Owner.Position = BestPosition();

    /// <summary>Beside a hidden player nobody walks.</summary>
    internal void ShowWithOwner(bool on)
    {
        if (_isOwnerShown == on)
            return;
        _isOwnerShown = on;
        ApplySetting();
    }

    internal void ApplySetting()
    {
        SetPosition();
        UpdateVisibility();
    }

    /// <summary>It ignores taps, which go to whatever is behind it.</summary>
    protected override void UpdateVisibility()
    {
        base.UpdateVisibility();
        Owner.Get<Capsule>()?.Enabled = false;
    }

    /// <summary>The server never moves it.</summary>
    public override void Move(Vector3 from, Vector3 to, long start, long end, MoveOrWalkState gait) { }

    /// <summary>It has no states.</summary>
    protected override void OnStep() { }

    protected override void OnFrame()
    {
        if (m_role.Live() is not { } owner || !IsShown)
            return;
        Follow(owner);
        if (!owner.mMainCharacter || (CheckTime -= Clock.Delta) > 0)
            return;
        CheckTime = TransparencyCheckSeconds;
        CheckTransparencyState();
    }

    void Follow(CharacterBase owner)
    {
        var place = BestPosition();
        float speed = owner.m_info.m_speed - SpeedLag;
        bool isWalking = speed > 0 && Vector3.Distance(Owner.Position, place) > ArrivedDistance;
        Pose = isWalking ? Pose.Run : Pose.Stand;
        if (!isWalking)
            return;
        Owner.Position = Maths.Towards(Owner.Position, place, speed * Clock.Delta);
        var way = (owner.Owner.Position - Owner.Position) with { Y = 0 };
        if (way.LengthSquared() > 1e-6f)
            Owner.Rotation = Maths.Look(way);
    }

    void CheckTransparencyState()
    {
        const float Tolerance = 0.0001f;
        int x = (int)(Owner.Position.X / Define.MapGridX + Tolerance), z = (int)(Owner.Position.Z / Define.MapGridZ + Tolerance);
        SwitchMaterial(GraceManager.instance.IsCellSeeThrough(x, z), kind: 1);
    }

    /// <summary>Kind 1 is see-through, any other an outline.</summary>
    public void SwitchMaterial(bool transparent, int kind) => m_meshController.Live()?.SwitchMaterial(transparent, again: false, kind);
}
