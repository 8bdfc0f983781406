namespace Willowgate;

/// <summary>Writes a text of the table on the label of the same object: `&lt;LanguageText text="70001"/>` in a template.</summary>
public sealed class LanguageText : Component
{
    public int Text { get; set; }

    protected override void OnCreated() => Owner.Get<Label>()!.Text = LanguageManager.instance.GetValueById(Text);
}
