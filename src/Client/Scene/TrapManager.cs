namespace Willowgate;

/// <summary>Effects of spells that stay on the ground.</summary>
public sealed class TrapManager : SingleInstance<TrapManager>
{
    const int WireScale = 100000;

    /// <summary>A wall of fire is shown as one piece on each cell.</summary>
    const string Wall = "huoqiangshu", OnePiece = "_one";

    readonly Dictionary<long, SceneObject> m_dic = [];

    /// <summary>`dx` is the id of the skill that made the trap.</summary>
    public void Add(gs2c_look_info_trap trap)
    {
        if (SkillDefManager.GetDataByID(trap.dx) is not { } skill)
            return;
        var place = Define.CellToWorld(new(trap.x / WireScale, trap.y / WireScale));
        var away = CharacterManager.instance.GetCharacter(trap.owner_id) is { } owner ? place - owner.Owner.Position : default;
        float yaw = away == default ? 0 : float.RadiansToDegrees(MathF.Atan2(away.X, away.Z));
        EffectPlace shown = new(place, new(0, yaw, 0), Define.skillEffectScale);
        Remove(trap.id);
        if (IUnitEffects.Current.On(UnitRoot.instance.Owner, SkillName(skill.m_skillres), shown, once: false) is { } effect)
            m_dic[trap.id] = effect;
    }

    public void Remove(long id)
    {
        if (m_dic.Remove(id, out var effect))
            effect.Destroy();
    }

    public void Clear()
    {
        foreach (var effect in m_dic.Values)
            effect.Destroy();
        m_dic.Clear();
    }

    public static string SkillName(string effect) => effect.Contains(Wall, StringComparison.Ordinal) ? effect + OnePiece : effect;
}
