using System.Collections;

namespace Engine;

/// <summary>Paths from one object of a template to another.</summary>
static class References
{
    /// <summary>Whether a member of this type holds one object or component.</summary>
    public static bool IsOne(Type type) =>
        type == typeof(SceneObject) || typeof(Component).IsAssignableFrom(type);

    /// <summary>What the field gets: one object, one component, or a list of them.</summary>
    public static object? Read(Type type, SceneObject from, TemplateField field)
    {
        if (IsOne(type))
            return One(type, from, field.Text);
        Type element = TemplateValues.ElementOf(type)!;
        var found = field.Text.Value.Split(';', StringSplitOptions.RemoveEmptyEntries)
            .Select(path => One(element, from, field.Text with { Value = path.Trim() }));
        return TemplateValues.List(type, element, found);
    }

    static object? One(Type type, SceneObject from, TemplateText path)
    {
        if (path.Value.Length == 0)
            return null;
        var at = Follow(from, path) ?? (path.Value == Ui.Screen.Name ? Ui.Screen : null)
            ?? throw new FormatException($"there is nothing at \"{path.Value}\".");
        return Part(at, type) ?? throw new FormatException($"\"{path.Value}\" has no {type.Name}.");
    }

    /// <summary>The object itself or its component of that type.</summary>
    public static object? Part(SceneObject at, Type type) => type == typeof(SceneObject) ? at : at.Get(type);

    public static SceneObject? Follow(SceneObject from, TemplateText path)
    {
        SceneObject? at = from;
        string rest = path.Value;
        if (rest.StartsWith('/'))
        {
            at = path.Root.Made;
            rest = rest[1..];
        }
        while (at is not null && rest.Length > 0)
        {
            if (rest is "." or ".." || rest.StartsWith("./", StringComparison.Ordinal) || rest.StartsWith("../", StringComparison.Ordinal))
            {
                int cut = rest.IndexOf('/', StringComparison.Ordinal);
                if (rest.StartsWith("..", StringComparison.Ordinal))
                    at = at.Parent;
                rest = cut < 0 ? "" : rest[(cut + 1)..];
                continue;
            }
            return at.Child(rest);
        }
        return at;
    }
}
