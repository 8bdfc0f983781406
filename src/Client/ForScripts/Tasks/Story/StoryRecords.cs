using System.Collections;
using System.Reflection;

namespace Willowgate.Story;

/// <summary>The number of a field in a story file. An optional one is written only when it differs from its default.</summary>
[AttributeUsage(AttributeTargets.Field)]
sealed class TagAttribute(uint number) : Attribute
{
    public uint Number => number;
    public bool IsRequired { get; init; }
}

/// <summary>Reads and writes the fields that carry a `[Tag]`, and keeps those it does not know.</summary>
public abstract class StoryRecord<T> : IRecord where T : StoryRecord<T>, new()
{
    const uint Varint = 0, Sized = 2, Fixed32 = 5;

    static readonly (FieldInfo Field, TagAttribute Tag)[] s_fields =
        [.. typeof(T).GetFields().Select(field => (field, tag: field.GetCustomAttribute<TagAttribute>()!))
            .OrderBy(pair => pair.tag.Number)];

    List<byte>? _unknown;

    public void WriteTo(ref WireWriter to)
    {
        var defaults = new T();
        foreach (var (field, tag) in s_fields)
        {
            object? value = field.GetValue(this);
            if (tag.IsRequired || !Equals(value, field.GetValue(defaults)))
                Write(ref to, KeyOf(field, tag), value);
        }
        to.Raw(_unknown);
    }

    public void ReadFrom(ReadOnlySpan<byte> body)
    {
        var from = new WireReader(body);
        while (from.Next(out uint key))
        {
            var (field, tag) = Array.Find(s_fields, pair => pair.Tag.Number == key >> 3);
            if (field is null || KeyOf(field, tag) != key)
                from.Keep(key, isKnown: field is not null, ref _unknown);
            else
                field.SetValue(this, Read(ref from, field.GetValue(this)));
        }
    }

    public void Clear()
    {
        var defaults = new T();
        foreach (var (field, _) in s_fields)
            field.SetValue(this, field.GetValue(defaults));
        _unknown = null;
    }

    static uint KeyOf(FieldInfo field, TagAttribute tag) =>
        tag.Number << 3 | (field.FieldType == typeof(float) ? Fixed32 : field.FieldType.IsValueType ? Varint : Sized);

    static void Write(ref WireWriter to, uint key, object? value)
    {
        switch (value)
        {
            case int number: to.Write(key, number); break;
            case bool flag: to.Write(key, flag ? 1 : 0); break;
            case float number: to.WriteFloat(key, number); break;
            case string text: to.Write(key, text); break;
            case IEnumerable<IRecord> records:
                foreach (var record in records)
                    to.Write(key, record);
                break;
        }
    }

    /// <summary>The field's next value; a list grows by one record.</summary>
    static object Read(ref WireReader from, object? present)
    {
        if (present is not IList list)
            return present switch { int => from.Int32(), bool => from.Int32() != 0, float => from.Float(), _ => from.Text() };
        var record = (IRecord)Activator.CreateInstance(list.GetType().GenericTypeArguments[0])!;
        record.ReadFrom(from.Bytes());
        list.Add(record);
        return list;
    }
}

/// <summary>An actor.</summary>
public sealed class Who : StoryRecord<Who>
{
    [Tag(1, IsRequired = true)] public string name = "";
    [Tag(2)] public string prefab = "";
    [Tag(3)] public bool create = true;
}

/// <summary>A step: one actor does one thing.</summary>
public sealed class Todo : StoryRecord<Todo>
{
    [Tag(1, IsRequired = true)] public int todoId;
    [Tag(2)] public int whoOrder;
    [Tag(3)] public int type;
    [Tag(4)] public int what;
    [Tag(19)] public float delay;
    [Tag(20)] public float x1;
    [Tag(21)] public float y1;
    [Tag(22)] public float z1;
    [Tag(23)] public float x2;
    [Tag(24)] public float y2;
    [Tag(25)] public float z2;
    [Tag(26)] public float x3;
    [Tag(27)] public float y3;
    [Tag(28)] public float z3;

    // `next` begins when this step has finished, `right` together with it. `prev` and `left` point back.
    [Tag(30)] public int prev = -1;
    [Tag(31)] public int next = -1;
    [Tag(32)] public int left = -1;
    [Tag(33)] public int right = -1;

    // The node's place on the editing canvas.
    [Tag(37)] public float x;
    [Tag(38)] public float y;

    [Tag(51)] public int iv1;
    [Tag(52)] public int iv2;
    [Tag(53)] public int iv3;
    [Tag(61)] public bool bv1;
    [Tag(62)] public bool bv2;
    [Tag(63)] public bool bv3;
    [Tag(71)] public float fv1;
    [Tag(72)] public float fv2;
    [Tag(73)] public float fv3;
    [Tag(81)] public string sv1 = "";
    [Tag(82)] public string sv2 = "";
    [Tag(83)] public string sv3 = "";
}

/// <summary>The root of a story file.</summary>
public sealed class StoryInfo : StoryRecord<StoryInfo>
{
    [Tag(1, IsRequired = true)] public string name = "";
    [Tag(2)] public List<Who> whoList = [];
    [Tag(3)] public List<Todo> todoList = [];
    [Tag(4, IsRequired = true)] public float x;
    [Tag(5, IsRequired = true)] public float y;
}
