namespace Willowgate;

/// <summary>A handler, and a callback to run when it is removed.</summary>
public sealed class EventCallback<T>(Action<T>? cb_excute, Action? cb_removed)
{
    public void Execute(T argument) => cb_excute?.Invoke(argument);
    public void Removed() => cb_removed?.Invoke();
}
