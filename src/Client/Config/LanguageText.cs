namespace Willowgate;

/// Writes a text of the table on the label of the same object: `<LanguageText text="70001"/>` in a template.
public sealed class LanguageText : Component
{
    public int Text { get; set; }

    protected override void OnCreated() => Owner.Get<Label>()!.Text = LanguageManager.instance.GetValueById(Text);
}
