using System.Globalization;

namespace Willowgate;

/// <summary>One row of a sheet. Missing cells are empty. An unknown column header throws, and so does a cell
/// that is not the number asked for.</summary>
[Scripted]
public sealed class CsvRow(CsvSheet table, string[] rawRowData)
{
    readonly string[] _cells = [.. table.Heads.Select((_, column) => rawRowData.ElementAtOrDefault(column) ?? "")];

    public static CsvRow New(CsvSheet table, string[] rawRowData) => new(table, rawRowData);

    public string Get(string field)
    {
        if (!table.HeadsMap.ContainsKey(field))
            table.LogError("字段不存在", field);
        return _cells[table.HeadsMap[field]];
    }

    public void Set(string key, string value) => _cells[table.HeadsMap[key]] = value;

    public int GetInt(string field) => Parse<int>(Get(field));
    public float GetFloat(string field) => Parse<float>(Get(field));
    public double GetDouble(string field) => Parse<double>(Get(field));

    public string[] GetArray(string field, char sep) => Get(field).Split(sep);
    public int[] GetIntArray(string field, char sep) => Array.ConvertAll(GetArray(field, sep), Parse<int>);
    public float[] GetFloatArray(string field, char sep) => Array.ConvertAll(GetArray(field, sep), Parse<float>);
    public double[] GetDoubleArray(string field, char sep) => Array.ConvertAll(GetArray(field, sep), Parse<double>);
    public List<int> GetIntList(string field, char sep) => [.. GetIntArray(field, sep)];
    public List<float> GetFloatList(string field, char sep) => [.. GetFloatArray(field, sep)];
    public List<double> GetDoubleList(string field, char sep) => [.. GetDoubleArray(field, sep)];

    public void Trace() => Viviri.Log(table.TraceHeading() + this);

    public string ToTraceString() => table.Align(_cells);

    public override string ToString() => string.Join(',', _cells);

    static T Parse<T>(string cell) where T : IParsable<T> => T.Parse(cell, CultureInfo.InvariantCulture);
}
