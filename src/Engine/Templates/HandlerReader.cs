using System.Globalization;
using System.Reflection;

namespace Engine;

/// <summary>Reads calls such as `Shop.OnBuy`, `../List:Shop.OnBuy(3,'text',@Row/Icon)`, joined by ";". The value of
/// an enumeration is written 'Name'.</summary>
static class HandlerReader
{
    const BindingFlags Any =
        BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic | BindingFlags.DeclaredOnly;

    public static void Bind(ISignal signal, Component component, TemplateText text, List<SceneObject> roots)
    {
        foreach (string call in Split(text.Value, ';'))
            signal.Bind(One(component.Owner, call.Trim(), text, roots));
    }

    static BoundHandler One(SceneObject sender, string call, TemplateText text, List<SceneObject> roots)
    {
        object?[]? arguments = null;
        int bracket = call.IndexOf('(', StringComparison.Ordinal);
        if (bracket >= 0)
        {
            if (!call.EndsWith(')'))
                throw new FormatException($"\"{call}\" lacks its closing bracket.");
            arguments = [.. Split(call[(bracket + 1)..^1], ',').Select(argument => Argument(argument.Trim(), sender, text))];
            call = call[..bracket];
        }
        var at = sender;
        bool here = call.IndexOf(':', StringComparison.Ordinal) is >= 0 and var colon && colon > 0;
        if (here)
        {
            int cut = call.IndexOf(':', StringComparison.Ordinal);
            at = References.Follow(sender, text with { Value = call[..cut] })
                ?? throw new FormatException($"there is nothing at \"{call[..cut]}\".");
            call = call[(cut + 1)..];
        }
        int dot = call.LastIndexOf('.');
        if (dot <= 0)
            throw new FormatException($"\"{call}\" is no call; write Class.Method.");
        string name = call[..dot], method = call[(dot + 1)..];
        var target = Nearest(at, name, here)
            ?? (here ? null : roots.Select(root => Below(root, name)).FirstOrDefault(found => found is not null))
            ?? throw new FormatException($"there is no {name} for \"{call}\".");
        var found = Method(target.GetType(), method, arguments?.Length) ?? throw new FormatException($"{name} has no method \"{method}\".");
        if (arguments is not null)
            ReadNames(arguments, found.GetParameters());
        return new BoundHandler(sender, target, found, arguments);
    }

    /// <summary>A text for an enumeration is the name of its value.</summary>
    static void ReadNames(object?[] arguments, ParameterInfo[] parameters)
    {
        for (int i = 0; i < arguments.Length; i++)
            if (arguments[i] is string name && parameters[i].ParameterType is { IsEnum: true } type)
                arguments[i] = Enum.TryParse(type, name, out object? value)
                    ? value
                    : throw new FormatException($"{type.Name} has no \"{name}\".");
    }

    static object? Argument(string text, SceneObject sender, TemplateText place) => text switch
    {
        "sender" => BoundHandler.TheSender,
        "value" => BoundHandler.TheValue,
        "true" => true,
        "false" => false,
        ['\'', .. var inner, '\''] => inner,
        ['@', .. var path] =>
            References.Follow(sender, place with { Value = path }) ?? throw new FormatException($"there is nothing at \"{path}\"."),
        _ => double.TryParse(text, CultureInfo.InvariantCulture, out double number)
            ? number : throw new FormatException($"\"{text}\" is no argument."),
    };

    static Component? Nearest(SceneObject at, string name, bool hereOnly)
    {
        for (SceneObject? above = at; above is not null; above = hereOnly ? null : above.Parent)
            if (above.Components.Find(component => IsA(component.GetType(), name)) is { } found)
                return found;
        return null;
    }

    static Component? Below(SceneObject at, string name)
    {
        if (at.Components.Find(component => IsA(component.GetType(), name)) is { } found)
            return found;
        for (int i = 0; i < at.ChildCount; i++)
            if (Below(at.Child(i), name) is { } deeper)
                return deeper;
        return null;
    }

    static bool IsA(Type? type, string name)
    {
        for (; type is not null; type = type.BaseType)
            if (type.Name == name || type.FullName == name)
                return true;
        return false;
    }

    static MethodInfo? Method(Type? type, string name, int? arguments)
    {
        for (; type is not null && type != typeof(Component); type = type.BaseType)
        {
            var named = type.GetMethods(Any).Where(method => method.Name == name).OrderBy(method => method.GetParameters().Length)
                .ToArray();
            if (named.FirstOrDefault(method => arguments is null ? method.GetParameters().Length <= 2
                : method.GetParameters().Length == arguments) is { } found)
                return found;
        }
        return null;
    }

    /// <summary>Splits at separators outside quotes and brackets.</summary>
    static List<string> Split(string text, char separator)
    {
        var parts = new List<string>();
        bool quoted = false;
        int depth = 0, start = 0;
        for (int i = 0; i <= text.Length; i++)
            if (i == text.Length || (text[i] == separator && !quoted && depth == 0))
            {
                if (i > start)
                    parts.Add(text[start..i]);
                start = i + 1;
            }
            else if (text[i] == '\'')
                quoted = !quoted;
            else if (!quoted)
                depth += text[i] == '(' ? 1 : text[i] == ')' ? -1 : 0;
        return parts;
    }
}
