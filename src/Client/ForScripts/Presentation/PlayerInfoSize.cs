namespace Willowgate;

/// <summary>Keeps the wings of a figure at half their size.</summary>
public sealed class PlayerInfoSize : Component
{
    public SceneObject? left_chibang, right_chibang;

    protected override void OnFrame()
    {
        left_chibang.Live()?.Scale = new(0.5f);
        right_chibang.Live()?.Scale = new(0.5f);
    }
}
