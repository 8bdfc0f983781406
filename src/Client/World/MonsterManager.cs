namespace Willowgate;

/// <summary>The monsters in sight.</summary>
public sealed partial class MonsterManager : UnitRegistry<MonsterBase>
{
    public static MonsterManager instance => SingleInstance<MonsterManager>.instance;

    /// <summary>The setting that gives all monsters the same simple model.</summary>
    public bool is_show_default_monster => LocallySaveFile.instance.ShieldingMonster;

    public IReadOnlyDictionary<long, MonsterBase> dic => Units;

    public MonsterManager()
    {
        LocallySaveFile.Changed += OnSetting;
        _unreachableReset = TimeTaskManager.instance.AddTask(MonsterDoNotWalkClear, UnreachableResetSeconds, null);
    }

    public MonsterBase? Create(long id, gs2c_look_info_monster message)
    {
        if (!TryCreate(id, out var unit))
            return null;
        unit.m_info.SetInfo(message, is_show_default_monster);
        Place(unit);
        if (message.posinfos is [var next, ..])
            unit.Move(unit.m_info.m_pos, Vector3SCChange.S2C(next.x, next.y, 0) + Vector3.UnitY, 0, 0, MoveOrWalkState.Run);
        return unit;
    }

    public override void Clear()
    {
        CantFindPathMonsterList.Clear();
        base.Clear();
    }

    void OnSetting(string name)
    {
        if (name != nameof(LocallySaveFile.ShieldingMonster))
            return;
        if (is_show_default_monster)
            DefaultMonsterShow();
        else
            ReductionMonsterShow();
    }

    public void DefaultMonsterShow() => ChangeFigures(plain: true);
    public void ReductionMonsterShow() => ChangeFigures(plain: false);

    /// <summary>Dead monsters keep their model.</summary>
    void ChangeFigures(bool plain)
    {
        foreach (var monster in All)
        {
            if (!Targets.IsLive(monster))
                continue;
            monster.m_info.m_modelName = plain ? GameCharacterInfo.default_monster_name : monster.m_info.m_older_modelName;
            monster.ChangeModelMesh();
        }
    }
}
