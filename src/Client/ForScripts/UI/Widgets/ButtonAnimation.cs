namespace Willowgate;

/// <summary>Plays its object's animation from the start; a button's click names `ButtonOnClick`.</summary>
public sealed class ButtonAnimation : Component
{
    public void ButtonOnClick() => Owner.Get<Animator>()?.Restart();
}
