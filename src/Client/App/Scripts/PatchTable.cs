using System.Reflection;

namespace Willowgate;

/// <summary>The patch slots that the build has woven into methods, by class and method.</summary>
static class PatchTable
{
    static readonly Lazy<Dictionary<string, FieldInfo>> s_slots = new(static () =>
        (typeof(PatchTable).Assembly.GetType($"{nameof(Willowgate)}.PatchSlots")?.GetFields() ?? [])
            .Where(field => !field.IsLiteral).ToDictionary(field => field.Name));

    static readonly HashSet<FieldInfo> s_filled = [];

    /// <summary>Fills a slot, or empties it. The method's name may be followed by its parameters, as in "Language(int)".</summary>
    public static void Set(string type, string method, ScriptPatch? patch)
    {
        var slot = Find(type, method);
        slot.SetValue(null, patch);
        if (patch is null)
            s_filled.Remove(slot);
        else
            s_filled.Add(slot);
    }

    public static void Clear()
    {
        foreach (var slot in s_filled)
            slot.SetValue(null, null);
        s_filled.Clear();
    }

    static FieldInfo Find(string type, string method)
    {
        string name = $"{type}.{method}";
        if (s_slots.Value.TryGetValue(name, out var exact))
            return exact;
        string[] fitting = [.. s_slots.Value.Keys.Where(slot => slot.StartsWith($"{name}(", StringComparison.Ordinal))];
        if (fitting.Length == 1)
            return s_slots.Value[fitting[0]];
        string[] there = fitting.Length > 0
            ? fitting
            : [.. s_slots.Value.Keys.Where(slot => slot.StartsWith($"{type}.", StringComparison.Ordinal))];
        throw new ScriptException(there.Length > 0
            ? $"{name} {(fitting.Length > 0 ? "is one of several" : "is no method that can be patched")}: "
                + $"{string.Join(", ", there.Select(slot => slot[(type.Length + 1)..]))}"
            : $"There is no class {type} that can be patched");
    }
}
