namespace Willowgate;

public sealed class RulePage : UIPanelControl
{
    public Label rule = null!;
    public ScrollView? scroll;
}

/// Shows the rules of a feature.
[Window]
public sealed class UIRuleObjTips : UIPanelBase<RulePage, UIDataInfoBase>
{
    public const string Name = nameof(UIRuleObjTips);

    string _text = "";

    /// "/n" begins a new line.
    public void OpenRule(string text)
    {
        _text = text;
        if (MeshController is not { } page)
            return;
        page.rule.Text = text.Replace("/n", "\n");
        page.scroll?.ToStart();
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        OpenRule(_text);
    }
}
