namespace Willowgate;

/// <summary>The pool of floating text lines, by the name of the line from which they were copied.</summary>
public sealed class MessAgePool : Singleton<MessAgePool>
{
    readonly Dictionary<string, Stack<SceneObject>> _waiting = [];
    SceneObject? _holder;

    /// <summary>It is under the interface's root, so it survives scene changes.</summary>
    SceneObject Holder
    {
        get
        {
            if (_holder.Live() is { } living)
                return living;
            _waiting.Clear();
            return _holder = new("MessAgePool", UIRootInstrance.instance.m_UIRoot) { Active = false };
        }
    }

    /// <summary>An idle copy, hidden.</summary>
    public SceneObject GetObject(SceneObject template)
    {
        _ = Holder;
        if (_waiting.TryGetValue(template.Name, out var waiting))
            while (waiting.TryPop(out var idle))
                if (idle.IsAlive)
                    return idle;
        var copy = template.Clone(Holder);
        copy.Active = false;
        copy.Name = template.Name;
        return copy;
    }

    public void PushObject(SceneObject back)
    {
        back.Active = false;
        back.SetParent(Holder);
        if (!_waiting.TryGetValue(back.Name, out var waiting))
            _waiting[back.Name] = waiting = new();
        waiting.Push(back);
    }
}
