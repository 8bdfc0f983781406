namespace Willowgate;

/// Owns the one script environment.
public sealed class LuaComponent : MonoSingleInstanceDontDestroy<LuaComponent>
{
    /// Ends the environment and begins a new one.
    public void Restart() { }
}
