namespace Willowgate;

/// <summary>Ticks by which the player lets a substitute stand in for a missing material.</summary>
public sealed class SubstituteTicks : Component
{
    [Field] List<Toggle> ticks = [];

    /// <summary>The replaced items, in the order of the ticks; those ticked since the last drawing come last.</summary>
    List<int> _chosen = [];
    ReplaceGlodDef[] _offered = [];

    public IReadOnlyList<int> Chosen => _chosen;

    /// <summary>What follows the content of a request: ";" and the id of each replaced item.</summary>
    public string Suffix => string.Concat(_chosen.Select(item => $";{item}"));

    public void Forget() => _chosen.Clear();

    /// <summary>Offers the substitutes of these materials; those that were ticked stay so.</summary>
    public void Show(IEnumerable<int> materials)
    {
        _offered = [.. materials.Select(ReplaceGlodDefManager.GetDataByID).OfType<ReplaceGlodDef>().Take(ticks.Count)];
        _chosen = [.. _offered.Select(row => row.m_id).Where(_chosen.Contains)];
        for (int i = 0; i < ticks.Count; i++)
        {
            ticks[i].Owner.Active = i < _offered.Length;
            if (_offered.ElementAtOrDefault(i) is not { } row)
                continue;
            ticks[i].SetQuietly(_chosen.Contains(row.m_id));
            ticks[i].Owner.Below<Label>()!.Text =
                $"[0bfc2d]{row.m_num}[-]{ItemDefManager.NameOf(row.m_type)}/个替换[fe6419]{ItemDefManager.NameOf(row.m_id)}[-]";
        }
    }

    void toggleFunc(int index)
    {
        _chosen.Remove(_offered[index].m_id);
        if (ticks[index].Value)
            _chosen.Add(_offered[index].m_id);
    }
}
