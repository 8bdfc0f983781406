namespace Willowgate;

/// The script table behind a window. Each `Try` is true when the script has handled the call.
public sealed class WindowScript(UnitBase window)
{
    const string Start = "Start", Show = "Show", Hide = "Hide", IsShield = "IsShield", SetCommand = "SetCommand",
        MeshSetOver = "MeshSetOver";

    readonly LuaUIProxy _proxy = new(window.Owner.Name, window, Start, Show, Hide, IsShield, SetCommand, MeshSetOver);

    /// Null when the script does not specify it.
    public bool? TakesWholeScreen => _proxy.Has(IsShield) ? _proxy.Call(IsShield) : null;

    public void OnStart() => _proxy.Call(Start);

    public bool TryShow() => _proxy.Call(Show);

    public bool TryHide() => _proxy.Call(Hide);

    public bool TrySetCommand(string command) => _proxy.Call(SetCommand, command);

    public bool TryMeshSetOver() => _proxy.Call(MeshSetOver);
}
