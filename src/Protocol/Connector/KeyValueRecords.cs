/*
 * Defines the messages of the key-value store and the pair they carry, in Protobuf's tagged field
 * format. The message classes differ in their code alone and inherit fields, writing and reading
 * from one base. That base nests each pair as a length-delimited record, which `StringKV` then
 * reads and writes itself.
 */
namespace Willowgate.Protocol;

/// <summary>Asks for the values of `key`; the reply carries the same `id`.</summary>
public sealed class CS_KV_Get : KeyValueRecord
{
    public const short Code = 4368;
}

public sealed class SC_KV_Get : KeyValueRecord
{
    /// <summary>
    /// The request's code negated.
    /// </summary>
    public const short Code = -4368;
}

/// <summary>Stores the pairs of `value`. It has no reply.</summary>
public sealed class CS_KV_Set : KeyValueRecord
{
    public const short Code = 4369;
}

/// <summary>The fields that all messages of the remote key-value store share.</summary>
public abstract class KeyValueRecord : IRecord
{
    /// <summary>
    /// A tag is the field number shifted by three, plus the wire type: 0 for a varint, 2 for
    /// length-delimited data. `ValueField` is 3 * 8 + 2 = 26.
    /// </summary>
    const uint IdField = 1 << 3, KeyField = 2 << 3 | 2, ValueField = 3 << 3 | 2;

    public int id;
    public List<string> key = [];
    public List<StringKV> value = [];

    public void WriteTo(ref WireWriter to)
    {
        to.Write(IdField, id);
        foreach (string text in key)
            to.Write(KeyField, text);
        foreach (var pair in value)
            to.Write(ValueField, pair);
    }

    /// <summary>
    /// Appends to both lists, so a record that is used again needs `Clear` first.
    /// </summary>
    public void ReadFrom(ReadOnlySpan<byte> body)
    {
        List<byte>? ignored = null;
        for (var from = new WireReader(body); from.Next(out uint field);)
            switch (field)
            {
                case IdField:
                    id = from.Int32();
                    break;
                case KeyField:
                    key.Add(from.Text());
                    break;
                case ValueField:
                    value.Add(new());
                    value[^1].ReadFrom(from.Bytes());
                    break;
                default:
                    // Also reached by a known number with another wire type: tag 24 is field 3 as
                    // a varint, so `isKnown` is true.
                    from.Keep(field, isKnown: field >> 3 <= 3, ref ignored);
                    break;
            }
    }

    public void Clear()
    {
        id = 0;
        key.Clear();
        value.Clear();
    }
}

public sealed class StringKV : IRecord
{
    const uint KeyField = 1 << 3 | 2, ValueField = 2 << 3 | 2;

    public string key = "", value = "";

    public void WriteTo(ref WireWriter to)
    {
        to.Write(KeyField, key);
        to.Write(ValueField, value);
    }

    /// <summary>
    /// A repeated field overwrites the earlier one, and an absent one leaves the member as it was.
    /// </summary>
    public void ReadFrom(ReadOnlySpan<byte> body)
    {
        List<byte>? ignored = null;
        for (var from = new WireReader(body); from.Next(out uint field);)
            if (field == KeyField)
                key = from.Text();
            else if (field == ValueField)
                value = from.Text();
            else
                from.Keep(field, isKnown: field >> 3 <= 2, ref ignored);
    }

    public void Clear() => key = value = "";
}
