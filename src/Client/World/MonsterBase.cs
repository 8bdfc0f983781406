namespace Willowgate;

public sealed class MonsterBase : MessageCharacterController
{
    internal const int TrainingDummy = 401052;

    /// <summary>Values of `m_monster_type` from here on are bosses.</summary>
    const int FirstBossType = 6;

    const string BossRing = "monsterXuanzhong_red";

    /// <summary>Extra speed, in world units per second, while the monster lags behind the server.</summary>
    const float CatchUpSpeed = 0.35f;

    SceneObject? _ring;
    bool _isLagging;

    /// <summary>The target of the current move, and of one that came during a cast; zero when there is none.</summary>
    public Vector3 curMoveTargetPos, curTargetPos;

    /// <summary>The monster has reached its cell.</summary>
    public bool isMoveArrive { get; private set; } = true;

    internal bool IsTrainingDummy => m_info.m_configID == TrainingDummy;

    /// <summary>Every monster named like the training dummy ignores moves, whatever its row.</summary>
    bool IsStationary => m_info.m_name == "练功师";

    internal static bool IsBoss(GameCharacterInfo monster) =>
        MonsterPropertyDefManager.GetDataByID(monster.m_configID) is { m_monster_type: >= FirstBossType };

    internal override void LoadModel() =>
        SetClothes(m_info.m_modelName.Length > 0 ? m_info.m_modelName : GameCharacterInfo.default_monster_name, null, 0, -1);

    public override void SetClothesOver(bool complete)
    {
        Owner.Layer = LayerDefault.NpcLayer;
        base.SetClothesOver(complete);
        if (!complete)
            return;
        if (_ring is null && IsBoss(m_info))
            _ring = IUnitEffects.Current.On(Owner, BossRing, new(Space.Raise(default, 0.1f), default), once: false);
    }

    public override void Move(Vector3 from, Vector3 to, long start, long end, MoveOrWalkState gait)
    {
        curMoveTargetPos = from == to ? default : to;
        if (m_machine.Is(CharacterStateType.SKILL_STATE))
        {
            curTargetPos = curMoveTargetPos;
            if (from == to)
                return;
        }
        if (IsStationary)
            return;
        _isLagging = !MovePath.IsDone;
        isMoveArrive = false;
        base.Move(from, to, start, end, gait);
    }

    public override void Stop(Vector3 from, Vector3 to, long start, long end, float rotate)
    {
        if (IsStationary)
            return;
        base.Stop(from, to, start, end, rotate);
        if (MovePath.IsDone)
            return;
        curMoveTargetPos = MovePath.Target;
        isMoveArrive = false;
    }

    /// <summary>A monster more than a cell behind speeds up.</summary>
    internal override float Pace(Vector3 place, Vector3 goal)
    {
        float behindX = Math.Abs(place.X - goal.X) - Define.MapGridX, behindZ = Math.Abs(place.Z - goal.Z) - Define.MapGridZ;
        return m_info.m_speed + (_isLagging ? CatchUpSpeed : 0) + Math.Max(behindX > 0 ? behindX : behindZ, 0);
    }

    internal override void OnArrived()
    {
        isMoveArrive = true;
        curMoveTargetPos = curTargetPos = default;
    }

    /// <summary>No new cast until the move that interrupted the last one is finished.</summary>
    private protected override bool IgnoresSkill(SkillDef row) => curTargetPos != default && curTargetPos != m_info.m_pos;
}
