namespace Willowgate;

/// <summary>The three commands for the hero's summoned beasts; shown while he has one.
/// `UIPetController` is the page of the holy pets.</summary>
public sealed class UIPetControll : Component
{
    [Field] SceneObject buttons = null!, select = null!;
    [Field] SceneObject attack = null!, rest = null!, guard = null!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.HeroHasPet, Draw);
        Draw();
    }

    void Draw()
    {
        buttons.Active = PetManager.instance.CurrentPetTotal() > 0;
        select.Position =
            (PetManager.instance.cur_pet_ai_state switch { PetAIState.attack => attack, PetAIState.idle => rest, _ => guard }).Position;
    }

    void OnAttack() => Command(PetAIState.attack);
    void OnRest() => Command(PetAIState.idle);
    void OnGuard() => Command(PetAIState.guard);

    void Command(PetAIState command)
    {
        EventDeleManager.instance.petAIStateEvent?.Invoke(command);
        Draw();
    }
}
