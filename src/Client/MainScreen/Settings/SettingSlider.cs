namespace Willowgate;

/// <summary>A row of the settings window: a slider between two step buttons, and its value in words.</summary>
public sealed class SettingSlider : Component
{
    const float StepSize = 0.1f;

    public Slider slider = null!;
    public Label value = null!;

    /// <summary>The player has let the slider go, or pressed a step button.</summary>
    public Signal Committed { get; } = new();

    public int Percent => Maths.Round(slider.Value * 100);

    protected override void OnCreated() => slider.DragEnded.Add(() => Committed.Raise(Owner));

    void AddVal() => Step(StepSize);
    void CutVal() => Step(-StepSize);

    void Step(float by)
    {
        slider.Value += by;
        Committed.Raise(Owner);
    }
}
