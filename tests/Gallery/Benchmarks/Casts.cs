using Willowgate.Tables;

namespace Willowgate.Gallery;

/// <summary>The messages of players who cast in turn. Each has one skill of his career and one target.</summary>
sealed class Casts((long Id, int Career, long Target)[] fighters)
{
    readonly ILookup<int, SkillDef> _skills =
        SkillDefManager.data.Values.Where(row => row is { m_level: 1, IsPassive: false }).ToLookup(row => Math.Max(row.Family / 100 - 10, 1));

    int _count;

    /// <summary>The next player's cast, and its hit.</summary>
    public IMessage[] Next()
    {
        int turn = _count++ % fighters.Length;
        var (id, career, target) = fighters[turn];
        SkillDef[] own = [.. _skills[career]];
        var row = own[turn / 3 % own.Length];
        long time = (long)(Clock.Time * 1000);
        long aim = row.TargetType == CommonTargetType.MapUseAtSomePoint ? SkillRows.TargetOf(Driver.Hero.At) : target;
        var hit = new skill_effect { targetid = target, effects = { new role_effect_info { effect_type = (int)Effect_Type.Hit, data = _count } } };
        return
        [
            new gs2c_use_skill { casterid = id, skillid = row.m_id, targetid = aim, time = time },
            new gs2c_skill_effect { casterid = id, skillid = row.m_id, time = time, effectList = { hit } },
        ];
    }
}
