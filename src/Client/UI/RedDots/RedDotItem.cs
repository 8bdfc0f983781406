namespace Willowgate;

/// <summary>The badge on a button or tab: it shows its dot while one of its types is active.</summary>
public sealed class RedDotItem : Component
{
    public SceneObject? Go_RedDot;
    public List<RedDotType> redDotTypes = [];

    [Own] public bool IsShown { get; private set; }

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.HeroLevel, FunctionOpenUpdate);
        ListenAlways(UIEventEnum.RebirthChanged, FunctionOpenUpdate);
        ListenAlways(UIEventEnum.UpdateServiceOpenDays, FunctionOpenUpdate);
        ListenAlways(UIEventEnum.MergedServersChanged, FunctionOpenUpdate);
        RedDotManager.instance.RegisterRedDot(redDotTypes, this);
        SetData(RedDotManager.instance.Check(redDotTypes), true);
    }

    protected override void OnDestroyed() => RedDotManager.instance.UnRegisterRedDot(this);

    public IReadOnlyList<RedDotType> GetRedDotTypes() => redDotTypes;

    public void SetData(bool bRedDot, bool bForceRefresh)
    {
        if (!bForceRefresh && bRedDot == IsShown)
            return;
        IsShown = bRedDot;
        if (Go_RedDot is { } dot)
            dot.Active = bRedDot;
    }

    /// <summary>A function may have been unlocked.</summary>
    void FunctionOpenUpdate()
    {
        if (RedDotManager.instance.CheckFunc(redDotTypes))
            SetData(RedDotManager.instance.Check(redDotTypes), true);
    }
}
