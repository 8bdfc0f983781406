namespace Willowgate;

/// <summary>A trap with a model of its own.</summary>
public sealed class Trap : GameUnitBase
{
    int m_id;

    [Own] public float TrapTimer { get; set; } = 12;

    public void SetInfo(float x, float y, float z, int id) => (Owner.WorldPosition, m_id) = (new(x, y, z), id);

    protected override void OnStart()
    {
        if (TrapDefManager.GetDataByID(m_id) is { } row)
            InitResource(row.m_resId, null, ResourceType.DownEffectRes);
    }
}
