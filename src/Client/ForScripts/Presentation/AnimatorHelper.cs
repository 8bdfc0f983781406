namespace Willowgate;

/// <summary>Plays an animator state by name and calls back when it ends.</summary>
public static class AnimatorHelper
{
    public static void Play(SceneObject o, string state, float fade = 0.1f, Action? ended = null)
    {
        var animator = o.GetOrAdd<Animator>();
        if (animator.Has(state))
        {
            animator.Play(state, 0, fade, ended);
            return;
        }
        Log.Warn($"{o.Name} has no state \"{state}\".");
        ended?.Invoke();
    }
}
