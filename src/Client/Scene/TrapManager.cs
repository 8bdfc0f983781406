namespace Willowgate;

/// Spells that go on burning on the ground.
public sealed class TrapManager : SingleInstance<TrapManager>
{
    /// On the wire a cell is so many units wide.
    const int Wire = 100000;

    /// Of a wall of fire one piece burns on each cell.
    const string Wall = "huoqiangshu", OnePiece = "_one";

    readonly Dictionary<long, SceneObject> m_dic = [];

    /// Shows it. `dx` tells the skill that made it.
    public void Add(gs2c_look_info_trap trap)
    {
        if (SkillDefManager.GetDataByID(trap.dx) is not { } skill)
            return;
        var place = Define.CellToWorld(new(trap.x / Wire, trap.y / Wire));
        var away = CharacterManager.instance.GetCharacter(trap.owner_id) is { } owner ? place - owner.Owner.Position : default;
        float yaw = away == default ? 0 : float.RadiansToDegrees(MathF.Atan2(away.X, away.Z));
        Remove(trap.id);
        if (IUnitEffects.Current.On(UnitRoot.instance.Owner, SkillName(skill.m_skillres), new(place, new(0, yaw, 0)), once: false) is { } effect)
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
