namespace Willowgate;

/// The badge on a button or tab: it shows its dot while one of its types has something to tell.
public sealed class RedDotItem : Component
{
    public SceneObject? Go_RedDot;
    public List<RedDotType> redDotTypes = [];

    [Own] public bool IsShown { get; private set; }

    protected override void OnCreated()
    {
        UIEventManager.instance.AddEvent<int>(UIEventEnum.HeroLevelChanged, FunctionOpenUpdate);
        UIEventManager.instance.AddEvent(UIEventEnum.RebirthChanged, FunctionOpenUpdate);
        UIEventManager.instance.AddEvent(UIEventEnum.UpdateServiceOpenDays, FunctionOpenUpdate);
        RedDotManager.instance.RegisterRedDot(redDotTypes, this);
        SetData(RedDotManager.instance.Check(redDotTypes), true);
    }

    protected override void OnDestroyed()
    {
        RedDotManager.instance.UnRegisterRedDot(this);
        UIEventManager.instance.RemoveEvent<int>(UIEventEnum.HeroLevelChanged, FunctionOpenUpdate);
        UIEventManager.instance.RemoveEvent(UIEventEnum.RebirthChanged, FunctionOpenUpdate);
        UIEventManager.instance.RemoveEvent(UIEventEnum.UpdateServiceOpenDays, FunctionOpenUpdate);
    }

    public IReadOnlyList<RedDotType> GetRedDotTypes() => redDotTypes;

    public void SetData(bool bRedDot, bool bForceRefresh)
    {
        if (!bForceRefresh && bRedDot == IsShown)
            return;
        IsShown = bRedDot;
        if (Go_RedDot is { } dot)
            dot.Active = bRedDot;
    }

    void FunctionOpenUpdate(int level) => FunctionOpenUpdate();

    /// A function may have opened.
    void FunctionOpenUpdate()
    {
        if (RedDotManager.instance.CheckFunc(redDotTypes))
            SetData(RedDotManager.instance.Check(redDotTypes), true);
    }
}
