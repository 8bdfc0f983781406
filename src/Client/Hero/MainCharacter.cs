namespace Willowgate;

/// Access to the hero; null outside the world.
public sealed class MainCharacter : MonoSingleInstanceNoCreate<MainCharacter>
{
    [Own] public MainCharacterController controller { get; private set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        controller = Owner.Get<MainCharacterController>()!;
    }
}
