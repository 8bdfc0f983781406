namespace Willowgate;

[Window]
public sealed class UINonage : UIPanelBase<NonagePage, UIDataInfoBase>;

/// <summary>The rules for players under age.</summary>
public sealed class NonagePage : UIPanelControl
{
    const int FirstText = 10312, LastText = 10315;

    [Field] Label m_Label = null!;

    protected override void OnCreated() => m_Label.Text = string.Join("\n\n",
        Enumerable.Range(FirstText, LastText - FirstText + 1)
            .Select(static id => Helpers.Language(id).Replace("）", "、").Replace("/n", "\n")));
}
