using System.Reflection;

namespace Willowgate.Gallery;

/// Finds the `[Window]` classes that no scene shows.
sealed class WindowCoverage
{
    readonly HashSet<string> _unseen =
    [
        .. from type in typeof(UIManager).Assembly.GetTypes()
           where !type.IsAbstract && type.GetCustomAttribute<WindowAttribute>() is not null
           select type.Name,
    ];

    public IEnumerable<string> Unseen => _unseen.Order(StringComparer.Ordinal);

    /// Called when a picture has been taken: a window that was closed before is in no picture.
    public void NoteOpenWindows() => _unseen.RemoveWhere(UIManager.instance.IsShown);
}
