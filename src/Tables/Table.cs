using System.Collections;
using System.Collections.Immutable;
using System.Diagnostics.CodeAnalysis;
using System.Runtime.InteropServices;

namespace Willowgate.Tables;

/// <summary>What the generated row classes have in common.</summary>
public interface IRow<TRow> where TRow : IRow<TRow>
{
    int GetKey();
    static abstract TRow Read(ref RowReader reader);
}

/// <summary>The rows of one table by key, in the order of the file. A table never changes: loading makes a new one.</summary>
public sealed class Table<TRow> : IReadOnlyDictionary<int, TRow> where TRow : class, IRow<TRow>
{
    readonly Dictionary<int, TRow> _byKey;

    /// <summary>Throws when two rows have one key.</summary>
    public Table(ImmutableArray<TRow> rows)
    {
        Values = rows;
        _byKey = new(rows.Length);
        foreach (var row in rows)
            if (!_byKey.TryAdd(row.GetKey(), row))
                throw new InvalidDataException($"two rows have the key {row.GetKey()}");
    }

    /// <summary>The rows of a table file.</summary>
    public static ImmutableArray<TRow> Read(ReadOnlySpan<byte> bytes)
    {
        var reader = new RowReader(bytes);
        var rows = new List<TRow>();
        try
        {
            while (!reader.AtEnd)
                rows.Add(TRow.Read(ref reader));
        }
        catch (Exception error) when (error is ArgumentOutOfRangeException or IndexOutOfRangeException)
        {
            throw new InvalidDataException($"the file ends inside row {rows.Count + 1}", error);
        }
        return ImmutableCollectionsMarshal.AsImmutableArray(rows.ToArray());
    }

    public ImmutableArray<TRow> Values { get; }
    public int Count => Values.Length;
    public TRow this[int key] => _byKey[key];

    /// <summary>The row, or null when there is none.</summary>
    public TRow? Find(int key) => _byKey.GetValueOrDefault(key);

    /// <summary>Groups the rows by a column and selects distinct values with `take`, in file order.</summary>
    public IReadOnlyDictionary<int, IReadOnlyList<T>> Group<T>(Func<TRow, int> column, Func<TRow, T> take) =>
        Values.GroupBy(column).ToDictionary(rows => rows.Key, rows => (IReadOnlyList<T>)[.. rows.Select(take).Distinct()]);

    public bool ContainsKey(int key) => _byKey.ContainsKey(key);
    public bool TryGetValue(int key, [MaybeNullWhen(false)] out TRow value) => _byKey.TryGetValue(key, out value);
    public IEnumerable<int> Keys => Values.Select(row => row.GetKey());

    IEnumerable<TRow> IReadOnlyDictionary<int, TRow>.Values => Values;
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public IEnumerator<KeyValuePair<int, TRow>> GetEnumerator()
    {
        foreach (var row in Values)
            yield return new(row.GetKey(), row);
    }
}
