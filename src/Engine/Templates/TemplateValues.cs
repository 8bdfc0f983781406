using System.Collections;
using System.Globalization;
using System.Numerics;

namespace Engine;

/// <summary>Parses a template's attribute values into the types of the fields that they set.</summary>
static class TemplateValues
{
    static readonly CultureInfo s_plain = CultureInfo.InvariantCulture;

    /// <summary>The element type of a list or array; null for other types.</summary>
    public static Type? ElementOf(Type type) =>
        type == typeof(string) ? null
        : type.IsArray ? type.GetElementType()
        : type.IsGenericType && typeof(IEnumerable).IsAssignableFrom(type) ? type.GetGenericArguments()[0]
        : null;

    /// <summary>Whether the value can only be read once all objects exist.</summary>
    public static bool Refers(Type type) =>
        References.IsOne(type) || (ElementOf(type) is { } element && References.IsOne(element));

    public static object? Read(Type type, string text, AssetStore? home)
    {
        type = Nullable.GetUnderlyingType(type) ?? type;
        if (type == typeof(string))
            return text;
        if (type == typeof(bool))
            return bool.Parse(text);
        if (type.IsEnum)
            return Enum.Parse(type, text);
        if (type == typeof(Vector4))
            return text.StartsWith('#') ? Maths.Color(text) : ParseVector4(text);
        if (type == typeof(Vector3))
            return Vector(text);
        if (type == typeof(Vector2))
        {
            var two = Vector(text);
            return new Vector2(two.X, text.Contains(',', StringComparison.Ordinal) ? two.Y : two.X);
        }
        if (type == typeof(Rect))
        {
            var four = ParseVector4(text);
            return new Rect(four.X, four.Y, four.Z, four.W);
        }
        if (typeof(Asset).IsAssignableFrom(type))
            return text.Length == 0 ? null : Assets.Load(type, text, home);
        if (ElementOf(type) is { } element)
            return List(type, element,
                text.Split(';', StringSplitOptions.RemoveEmptyEntries).Select(item => Read(element, item.Trim(), home)));
        // By itself this would read "1,5" as 15.
        return type == typeof(float) ? float.Parse(text, NumberStyles.Float, s_plain) : Convert.ChangeType(text, type, s_plain);
    }

    /// <summary>"1,2,3"; what is left out is 0.</summary>
    public static Vector3 Vector(string text)
    {
        var four = ParseVector4(text);
        return new(four.X, four.Y, four.Z);
    }

    static Vector4 ParseVector4(string text)
    {
        var four = Vector4.Zero;
        int i = 0;
        foreach (var part in text.AsSpan().Split(','))
            if (i < 4)
                four[i++] = float.Parse(text.AsSpan(part), s_plain);
            else
                throw new FormatException("there are more than four numbers.");
        return four;
    }

    /// <summary>A list of records, or of texts that may hold any character.</summary>
    public static object Records(Type type, (string Name, string Value)[][] items, AssetStore? home)
    {
        Type element = ElementOf(type) ?? throw new FormatException("it is no list.");
        return List(type, element, items.Select(item => Record(element, item, home)));
    }

    static object? Record(Type type, (string Name, string Value)[] fields, AssetStore? home)
    {
        if (fields is [("", var text)])
            return Read(type, text, home);
        object record = Activator.CreateInstance(type)!;
        var members = Member.Of(type);
        foreach (var (name, value) in fields)
        {
            var member = Array.Find(members, member => member.IsCalled(name))
                ?? throw new FormatException($"{type.Name} has no field \"{name}\".");
            member.Set(record, Read(member.Type, value, home));
        }
        return record;
    }

    public static object List(Type type, Type element, IEnumerable<object?> items)
    {
        var list = (IList)Activator.CreateInstance(typeof(List<>).MakeGenericType(element))!;
        foreach (object? item in items)
            list.Add(item);
        if (!type.IsArray)
            return list;
        var array = Array.CreateInstance(element, list.Count);
        list.CopyTo(array, 0);
        return array;
    }
}
