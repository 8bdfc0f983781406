namespace Willowgate;

/// <summary>A circle on the ground that marks a target or a skill's range. `Buff` is a character's timed state.</summary>
public sealed class @buff : GameUnitBase<AttachmentModel, GameUnitBaseInfo>
{
    const float SingleTargetScale = 2.5f;

    /// <summary>The scale of a range circle grows with its radius in cells.</summary>
    const float BaseScale = 1.1f, ScalePerCell = 1.7f;

    float scaleVal;

    protected override void OnStart() => Fetch();

    void Fetch() => InitResource(m_resourceName, complete =>
    {
        if (complete)
            SetScale(scaleVal);
    }, ResourceType.DownEffectRes, Fetch);

    /// <summary>Scales the particles only; 0 leaves them unchanged.</summary>
    public void SetScale(float val)
    {
        scaleVal = val;
        if (val > 0 && resObj is { ChildCount: > 0 } circle)
            circle.Child(0).Scale = new(val);
    }

    public void SetCircleScale(float val)
    {
        if (val == 1)
            resObj?.Scale = new(SingleTargetScale);
        else
            SeSkilltCircleScale(val);
    }

    /// <summary>A cell is deeper than wide, and so is the circle.</summary>
    public void SeSkilltCircleScale(float val) =>
        resObj?.Scale = new(BaseScale + ScalePerCell * val, 1, BaseScale + ScalePerCell * val * Define.MapGridZ / Define.MapGridX);
}
