using System;
using System.Collections.Generic;

namespace Willowgate.Tables;

public enum ColumnType { I32, I16, F32, Str }

public sealed class Column(string name, ColumnType type)
{
    public string Name { get; } = name;
    public ColumnType Type { get; } = type;
}

/// <summary>The names of the values that a column takes.</summary>
public sealed class Enumeration(string name)
{
    public string Name { get; } = name;
    public List<(string Name, int Number)> Values { get; } = [];
}

/// <summary>One table: its record, its file and its columns in the order of the file. The first column is the key.</summary>
public sealed class TableSchema(string record, string file)
{
    public string Record { get; } = record;
    public string File { get; } = file;
    public List<Column> Columns { get; } = [];

    /// <summary>Reads the tables of `tables.schema`. A line that is not indented names a table, the indented ones its columns.</summary>
    public static List<TableSchema> Parse(string text) => Parse(text, out _);

    public static List<TableSchema> Parse(string text, out List<Enumeration> enumerations)
    {
        var tables = new List<TableSchema>();
        enumerations = [];
        bool isEnumeration = false;
        int number = 0;
        foreach (string line in text.Split('\n'))
        {
            number++;
            string content = line.Trim();
            if (content.Length == 0 || content[0] == '#')
                continue;
            if (line[0] != ' ')
            {
                isEnumeration = content.StartsWith("enum ", StringComparison.Ordinal);
                if (isEnumeration)
                    enumerations.Add(new(content.Substring("enum ".Length)));
                else
                    tables.Add(ParseTable(content));
                continue;
            }
            foreach (string entry in content.Split([','], StringSplitOptions.RemoveEmptyEntries))
                if (isEnumeration)
                    enumerations[enumerations.Count - 1].Values.Add(ParseValue(entry, number));
                else
                    tables[tables.Count - 1].Columns.Add(ParseColumn(entry, number));
        }
        return tables;
    }

    static (string Name, int Number) ParseValue(string content, int line)
    {
        string[] words = content.Trim().Split(' ');
        if (words.Length == 2 && int.TryParse(words[1], out int number))
            return (words[0], number);
        throw new FormatException($"line {line}: \"{content.Trim()}\" is no value");
    }

    static TableSchema ParseTable(string content)
    {
        string[] words = content.Split(' ', '(', ')');
        return new(words[0], words.Length > 2 ? words[2] : words[0]);
    }

    static Column ParseColumn(string content, int line)
    {
        string[] words = content.Trim().Split(' ');
        if (words.Length == 2 && Enum.TryParse(words[1], ignoreCase: true, out ColumnType type))
            return new(words[0], type);
        throw new FormatException($"line {line}: \"{content.Trim()}\" is no column");
    }
}
