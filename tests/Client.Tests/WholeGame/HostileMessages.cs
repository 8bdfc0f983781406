using System.Collections;
using System.Reflection;

namespace Willowgate.Tests.WholeGame;

/// <summary>Builds message bodies from the schema with hostile values. It learns from the practice server's own messages which numbers mean something in which
/// field, so that handlers get past their first check, and spoils those messages too.</summary>
sealed class HostileMessages(Random random)
{
    const int LongList = 5000, ListsPerLongList = 60, MostDepth = 3, MostKnownValues = 40;

    static readonly string[] s_texts =
    [
        "", " ", "1", "-1", "1,2;3", ";;,", "99999999999999999999", "{0}{1}{", "[ff0000]甲", "[url=1,x]乙[/url]", "[-][/url][", "a/nb\n", "../../x", "小满",
        new('柳', 10_000),
    ];

    readonly Dictionary<Type, FieldInfo[]> _fields = [];
    readonly Dictionary<string, List<long>> _knownValues = [];
    readonly Dictionary<int, byte[]> _genuine = [];

    /// <summary>For floods: no long lists, and half of the ids are new.</summary>
    public bool IsFlooding { get; set; }

    public void Learn(int id, IMessage message)
    {
        _genuine[id] = BodyOf(message);
        Learn("", message);
    }

    public byte[] Make(int id)
    {
        var message = MessageTable.New(id)!;
        bool isGenuine = _genuine.TryGetValue(id, out byte[]? body) && random.Next(3) == 0;
        if (isGenuine)
            message.ReadFrom(body);
        Spoil(message, depth: 0, share: isGenuine ? 0.15 : 0.85);
        return BodyOf(message);
    }

    static byte[] BodyOf(IMessage message)
    {
        var writer = new WireWriter();
        message.WriteTo(ref writer);
        byte[] body = writer.Written.ToArray();
        writer.Dispose();
        return body;
    }

    FieldInfo[] FieldsOf(object record) => _fields.TryGetValue(record.GetType(), out var fields)
        ? fields
        : _fields[record.GetType()] = record.GetType().GetFields(BindingFlags.Public | BindingFlags.Instance);

    void Learn(string name, object? value)
    {
        if (value is IList list)
            foreach (object item in list)
                Learn(name, item);
        else if (value is IRecord)
            foreach (var field in FieldsOf(value))
                Learn(field.Name, field.GetValue(value));
        else if (value is int or long)
        {
            var known = _knownValues.TryGetValue(name, out var values) ? values : _knownValues[name] = [];
            if (!known.Contains(Convert.ToInt64(value)))
                known.Add(Convert.ToInt64(value));
            if (known.Count > MostKnownValues)
                known.RemoveAt(0);
        }
    }

    /// <summary>Replaces that share of the fields. A record that is left out stays missing.</summary>
    object Spoil(object record, int depth, double share)
    {
        foreach (var field in FieldsOf(record))
        {
            object? value = field.GetValue(record);
            if (random.NextDouble() >= share)
                foreach (var inner in value is IList list ? list.OfType<IRecord>() : value is IRecord one ? [one] : [])
                    Spoil(inner, depth + 1, share);
            else if (value is IList list)
                Refill(list, field, depth);
            else
                field.SetValue(record, value is IRecord || depth >= MostDepth && field.FieldType.IsAssignableTo(typeof(IRecord))
                    ? null
                    : Value(field.FieldType, field.Name, depth + 1));
        }
        return record;
    }

    void Refill(IList list, FieldInfo field, int depth)
    {
        bool isLong = !IsFlooding && depth < 2 && random.Next(ListsPerLongList * (1 + 4 * depth)) == 0;
        list.Clear();
        for (int count = isLong ? LongList : depth < MostDepth ? random.Next(4) : 0; count > 0; count--)
            list.Add(Value(field.FieldType.GetGenericArguments()[0], field.Name, isLong ? MostDepth - 1 : depth + 1));
    }

    object Value(Type type, string name, int depth)
    {
        if (type == typeof(string))
            return s_texts[random.Next(s_texts.Length - (depth >= MostDepth && random.Next(50) > 0 ? 1 : 0))];
        if (!type.IsPrimitive)
            return Spoil(Activator.CreateInstance(type)!, depth, share: 0.85);
        bool isLong = type == typeof(long);
        bool isNewId = IsFlooding && name.EndsWith("id", StringComparison.OrdinalIgnoreCase) && random.Next(2) == 0;
        long number = isNewId ? random.Next() : random.Next(20) switch
        {
            0 => -1,
            1 => isLong ? long.MaxValue : int.MaxValue,
            2 => isLong ? long.MinValue : int.MinValue,
            3 => random.Next(),
            4 => random.Next(120),
            5 or 6 => 0,
            7 => Helpers.PlayerInfo?.m_ID ?? 0,
            8 => AnyTableKey(),
            < 16 when _knownValues.TryGetValue(name, out var known) => known[random.Next(known.Count)],
            < 11 => AnyTableKey(),
            < 13 => 0,
            _ => random.Next(8),
        };
        if (type == typeof(double) || type == typeof(float))
            return Convert.ChangeType(number == -1 ? double.NaN : number, type);
        return isLong ? number : (object)(int)number;
    }

    int AnyTableKey()
    {
        IEnumerable<int>[] tables =
        [
            ItemDefManager.data.Keys, SkillDefManager.data.Keys, TaskDefManager.data.Keys, ActivityDefManager.data.Keys, BuffDefManager.data.Keys,
            MonsterPropertyDefManager.data.Keys, NpcDefManager.data.Keys, MapDefManager.data.Keys, TitleDefManager.data.Keys,
        ];
        var keys = tables[random.Next(tables.Length)];
        return keys.ElementAt(random.Next(keys.Count()));
    }
}
