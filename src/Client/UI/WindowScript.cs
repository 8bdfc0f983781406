namespace Willowgate;

/// <summary>The script table behind a window. Each `Try` is true when the script has handled the call. Only
/// `IsShield` may come before `Start`.</summary>
public sealed class WindowScript(UnitBase window)
{
    const string Start = "Start", Show = "Show", Hide = "Hide", IsShield = "IsShield", SetCommand = "SetCommand",
        MeshSetOver = "MeshSetOver";

    readonly LuaUIProxy _proxy = new(window.Owner.Name, window, Start, Show, Hide, IsShield, SetCommand, MeshSetOver);

    bool _hasStarted;
    string? _earlyCommand;

    /// <summary>Null when the script does not specify it.</summary>
    public bool? TakesWholeScreen => _proxy.Has(IsShield) ? _proxy.Call(IsShield) : null;

    public void OnStart()
    {
        _proxy.Call(Start);
        _hasStarted = true;
        if (_earlyCommand is { } command)
            TrySetCommand(command);
    }

    public bool TryShow() => _hasStarted && _proxy.Call(Show);

    public bool TryHide() => _hasStarted && _proxy.Call(Hide);

    public bool TrySetCommand(string command)
    {
        if (_hasStarted)
            return _proxy.Call(SetCommand, command);
        _earlyCommand = command;
        return false;
    }

    public bool TryMeshSetOver() => _proxy.Call(MeshSetOver);
}
