namespace Willowgate;

public sealed class RulePage : UIPanelControl
{
    public Label rule = null!;
    public ScrollView? scroll;
}

/// <summary>Shows the rules of a feature.</summary>
[Window]
public sealed class UIRuleObjTips : UIPanelBase<RulePage, UIDataInfoBase>
{
    public const string Name = nameof(UIRuleObjTips);

    string _text = "";

    /// <summary>"/n" begins a new line.</summary>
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
