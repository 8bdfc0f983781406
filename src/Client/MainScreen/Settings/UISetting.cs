namespace Willowgate;

[Window]
public sealed class UISetting : UIPanelBase<Setting, UIDataInfoBase>;

/// <summary>The tabs of the settings window. What was set is saved when it closes.</summary>
public sealed class Setting : UIPanelControl
{
    [Field] List<SceneObject> panels = [];
    [Field] List<Toggle> togS = [];

    int curType;

    public override void Show() => OpenSetView(curType);
    public override void Hide() => SystemSettingManager.instance.SetPicks();

    protected override void OnCreated()
    {
        base.OnCreated();
        foreach (var (index, tab) in togS.Index())
        {
            tab.Clicked.Add(() => OpenSetView(index));
            // A page without content has no tab.
            tab.Owner.Active = panels[index].ChildCount > 0;
        }
    }

    void OpenSetView(int index)
    {
        curType = index;
        togS[index].SetQuietly(true);
        foreach (var page in panels)
            page.Active = page == panels[index];
    }
}
