namespace Willowgate;

/// <summary>The button 变强 and its list of all that can be improved right now.</summary>
public sealed class StrongList : Component
{
    const int Margin = 20;

    [Field] RedDotItem growBtnRed = null!;
    [Field] Sprite panel = null!;
    [Field] ScrollView view = null!;
    [Field] Grid strongListGrid = null!;
    [Field] Button entry = null!;

    protected override void OnDisabled() => Close();

    static string NameOf(RedDotType type)
    {
        if (StrongDefManager.GetDataByID((int)type) is { } row)
            return row.m_function;
        Log.Error($"变强列表找不到id={(int)type}的配置");
        return $"未知{type}";
    }

    void OpenStrongList()
    {
        if (panel.Owner.Active)
        {
            Close();
            return;
        }
        var due = growBtnRed.redDotTypes.FindAll(static type => RedDotManager.instance.Check(type));
        if (due.Count == 0)
        {
            UIMessageNew.AddString("暂时没有可以提升的项目");
            return;
        }
        panel.Owner.Active = true;
        panel.Height = (int)Math.Min(due.Count * strongListGrid.CellHeight, view.Owner.Get<Panel>()!.ViewHeight) + Margin;
        Rows.Fill(entry, due, (button, type) =>
        {
            button.Caption!.Text = NameOf(type);
            button.Clicked.Set(() => ClickStrong(type));
        });
        strongListGrid.Layout();
        view.ToStart();
    }

    void ClickStrong(RedDotType type)
    {
        Close();
        RedDotManager.instance.OpenUI(type);
    }

    void Close() => panel.Owner.Active = false;
}
