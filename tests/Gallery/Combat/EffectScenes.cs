using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>The effects of skills, floating numbers and the parts that effects are made of.</summary>
static class EffectScenes
{
    const float Shot = 1.2f, BelowFeet = 4.6f;
    const int Wolf = 2003;

    [Scene("skills-warrior", World = true, Seconds = Shot)]
    static void Warrior(SceneObject stage) => Skills(stage, 1);

    [Scene("skills-mage", World = true, Seconds = Shot)]
    static void Mage(SceneObject stage) => Skills(stage, 2);

    [Scene("skills-taoist", World = true, Seconds = Shot)]
    static void Taoist(SceneObject stage) => Skills(stage, 3);

    /// <summary>Each skill is started so that the picture catches it at its height.</summary>
    static void Skills(SceneObject stage, int career)
    {
        UnitScenes.Begin();
        SkillDef[] rows = [.. SkillDefManager.data.Values
            .Where(row => row is { m_level: 1, IsPassive: false } && Math.Max(row.Family / 100 - 10, 1) == career)];
        for (int i = 0; i < rows.Length; i++)
        {
            var row = rows[i];
            int x = i % 4 * 7 - 12, z = i / 4 * 7 - 5;
            bool isAimed = row.TargetType is CommonTargetType.UseOnATarget or CommonTargetType.MapUseAtSomePoint;
            var caster = UnitScenes.Player(stage, i + 1, isAimed ? x : x + 1, z, career, i % 2);
            var cell = new Cell(x + Math.Clamp(row.m_distance_grid, 2, 3), z);
            long target = row.TargetType switch
            {
                CommonTargetType.UseOnATarget => UnitScenes.Monster(stage, i + 50, cell.X, z, Wolf).m_info.m_ID,
                CommonTargetType.MapUseAtSomePoint => SkillRows.TargetOf(cell),
                _ => caster.m_info.m_ID,
            };
            caster.Owner.Angles = new(0, 90, 0);
            stage.GetOrAdd<Delay>().Do(Shot - SecondsToHeight(row), () =>
            {
                caster.Pose = Pose.Cast(row.m_animationID);
                caster.SetSpeed(1.5f);
                if (row.Family == SkillFamily.FireWall)
                    EffectManager.instance.Play<PosEffect>(row.m_skillres)!.Init(row, 0, Define.CellToWorld(cell), default, cell);
                else
                    UnitEffects.Launch(caster, row, target, static () => { });
            });
            Put.Name(stage, row.m_name, x + 1, z + BelowFeet);
        }
    }

    static float SecondsToHeight(SkillDef row) => row.EffectKind switch
    {
        SkillEffectKind.Missile => 0.8f / row.m_moveSpeed,
        SkillEffectKind.Directed => Math.Max(row.m_delay_hurt, 135) / 1000f + (row.m_moveSpeed > 0 ? -0.08f : 0.07f),
        _ => row.m_delay_hurt / 1000f + 0.1f,
    };

    /// <summary>Every kind of number; the last unit is hit three times at once.</summary>
    [Scene("numbers", World = true, Seconds = 0.5f)]
    static void Numbers(SceneObject stage)
    {
        UnitScenes.Begin();
        UIBind.Register();
        Define.MapFactorInit(1001);
        Action<IHeadDisplay>[] shows =
        [
            head => head.ShowHitNum(1284, false), head => head.ShowHitNum(906, true), head => head.ShowHitNum(Effect_Type.Boom_Hit, 3562),
            head => head.AddHp(420), head => head.ShowHitNum(Effect_Type.Elude, 1), head => head.ShowHitNum(Effect_Type.Elude, 0),
            head => head.ShowHitNum(Effect_Type.Rebound, 75), head => head.ShowHitNum(Effect_Type.Cut, 618),
            head => head.ShowHitNum(Effect_Type.Role_Effect_du, 48), head => head.ShowHitNum(Effect_Type.Role_Effect_bingdong, 530),
            head => head.ShowHitNum(0, false), head => Array.ForEach([111, 222, 333], amount => head.ShowHitNum(amount, false)),
        ];
        for (int i = 0; i < shows.Length; i++)
        {
            var (unit, show) = (UnitScenes.Player(stage, i + 1, i % 6 * 4 - 10, i / 6 * 10 - 1, i % 3 + 1, i % 2), shows[i]);
            stage.GetOrAdd<Delay>().Do(0.3f, () => show(unit.mBind!));
        }
    }

    /// <summary>A wall by itself; two whose centres are one cell apart, and two cells.</summary>
    [Scene("fire-walls", World = true)]
    static void FireWalls(SceneObject stage)
    {
        foreach (var cell in (Cell[])[new(-8, 0), new(-1, 0), new(0, 0), new(6, 0), new(8, 0)])
            EffectManager.instance.Play<PosEffect>("huoqiangshu")!.Init(SkillDefManager.GetDataByID(120601)!, 0, Define.CellToWorld(cell), default, cell);
    }

    /// <summary>Hit sparks, range circles and cell markers.</summary>
    [Scene("effect-parts", World = true, Seconds = 0.4f)]
    static void Parts(SceneObject stage)
    {
        string[] names =
        [
            "hit_steel", "hit_fire", "hit_ice", "hit_thunder", "hit_spirit", "ds_dzs_hurt", "skill_kindle", "skill_venom",
            "ChangePlayerRange", "ChangeMonsterRange", "ChangeSkillRange", "skillGridGreen", "skillGridRed",
        ];
        for (int i = 0; i < names.Length; i++)
        {
            int x = i % 5 * 5 - 10, z = i / 5 * 6 - 6;
            string name = names[i];
            stage.GetOrAdd<Delay>().Do(0.3f, () => IUnitEffects.Current.At(Define.CellToWorld(new(x, z)), name));
            Put.Name(stage, name, x, z + BelowFeet + 1);
        }
    }

    [Scene("unit-monsters", World = true, Seconds = 0.5f)]
    static void Monsters(SceneObject stage)
    {
        UnitScenes.Begin();
        for (int i = 0; i < 9; i++)
        {
            var monster = UnitScenes.Monster(stage, i + 1, i % 5 * 5 - 10, i / 5 * 8 - 2, 30001 + i);
            monster.Owner.Angles = new(0, 35, 0);
            Put.Name(stage, monster.m_info.m_name, i % 5 * 5 - 10, i / 5 * 8 - 2 + BelowFeet);
        }
    }
}
