using System.Reflection;

namespace Willowgate.Driving;

/// <summary>Finds the `[Window]` classes that a run never shows.</summary>
public sealed class WindowCoverage
{
    readonly HashSet<string> _unseen =
    [
        .. from type in typeof(UIManager).Assembly.GetTypes()
           where !type.IsAbstract && type.GetCustomAttribute<WindowAttribute>() is not null
           select type.Name,
    ];

    public IEnumerable<string> Unseen => _unseen.Order(StringComparer.Ordinal);

    public void NoteOpenWindows() => _unseen.RemoveWhere(UIManager.instance.IsShown);
}
