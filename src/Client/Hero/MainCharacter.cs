namespace Willowgate;

/// <summary>Access to the hero; null outside the world.</summary>
public sealed class MainCharacter : MonoSingleInstanceNoCreate<MainCharacter>
{
    [Own] public MainCharacterController controller { get; private set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        controller = Owner.Get<MainCharacterController>()!;
    }
}
