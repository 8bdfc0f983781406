using System;
using System.Collections.Generic;
using System.Linq;

namespace Willowgate.MessageGenerator;

/// <summary>The parsed messages.txt: ids, classes and enumerations, in its order.</summary>
sealed class Schema
{
    public List<MessageId> Ids { get; } = new();
    public List<MessageClass> Classes { get; } = new();
    public List<Enumeration> Enumerations { get; } = new();

    public static Schema Parse(string text)
    {
        var schema = new Schema();
        var number = 0;
        foreach (var raw in text.Split('\n'))
        {
            number++;
            var line = raw.TrimEnd();
            if (line.Length == 0 || line[0] == '#')
                continue;
            var words = line.Split(new[] { ' ' }, StringSplitOptions.RemoveEmptyEntries);
            try
            {
                if (char.IsDigit(line[0]))
                    schema.Ids.Add(new MessageId(int.Parse(words[0]), words[1], words.ElementAtOrDefault(2), words.ElementAtOrDefault(3)));
                else if (words[0] == "enum")
                    schema.Enumerations.Add(new Enumeration(words[1]));
                else if (schema.Enumerations.Count > 0)
                    schema.Enumerations.Last().Values.Add((int.Parse(words[0]), words[1]));
                else if (line[0] != ' ')
                    schema.Classes.Add(new MessageClass(words.Single()));
                else
                    schema.Classes.Last().Fields.Add(new Field(int.Parse(words[0]), words[1], words[2], words[3], words.ElementAtOrDefault(4)));
            }
            catch (Exception error) when (error is FormatException or InvalidOperationException or IndexOutOfRangeException)
            {
                throw new FormatException($"line {number} of messages.txt cannot be read: {line}");
            }
        }
        schema.Bind();
        return schema;
    }

    void Bind()
    {
        RequireUnique("ids", Ids.Select(id => $"{id.Number}"));
        RequireUnique("ids", Ids.Select(id => id.Name));
        RequireUnique("ids", Ids.Select(id => id.Class));
        RequireUnique("classes", Classes.Select(type => type.Name));
        var byName = Classes.ToDictionary(type => type.Name);
        foreach (var id in Ids.Where(id => id.Class != null))
        {
            if (!byName.TryGetValue(id.Class!, out var type))
                throw new FormatException($"{id.Number} names {id.Class}, which is no class");
            type.Id = id.Number;
        }
        foreach (var type in Classes)
        {
            type.Fields.Sort((a, b) => a.Tag.CompareTo(b.Tag));
            foreach (var field in type.Fields.Where(field => field.IsRecord && !byName.ContainsKey(field.Type)))
                throw new FormatException($"{type.Name}.{field.Name} is of type {field.Type}, which is no class");
        }
    }

    static void RequireUnique(string place, IEnumerable<string?> names)
    {
        if (names.GroupBy(name => name).FirstOrDefault(same => same.Key != null && same.Count() > 1) is { } shared)
            throw new FormatException($"{shared.Key} stands twice among the {place} of messages.txt");
    }
}

sealed class MessageId(int number, string name, string? type, string? use)
{
    public int Number => number;
    public string Name => name;
    public string? Class => type;
    public bool IsSent => use == "sent" || IsQuestion || IsRepeatable || IsStreamed;
    public bool IsQuestion => use == "question";
    public bool IsRepeatable => use == "repeatable";
    public bool IsStreamed => use == "streamed";
    public bool IsHandled => use == "handled";
}

/// <summary>The names of the values that a number of a message takes.</summary>
sealed class Enumeration(string name)
{
    public string Name => name;
    public List<(int Number, string Name)> Values { get; } = new();
}

sealed class MessageClass(string name)
{
    public string Name => name;
    public int Id { get; set; }
    public List<Field> Fields { get; } = new();
}

sealed class Field(int tag, string name, string type, string rule, string? standard)
{
    public int Tag => tag;
    public string Name => name;
    public string Type => type;
    public bool IsRecord => type is not ("int32" or "int64" or "double" or "string");
    public bool IsNumber => type is "int32" or "int64";
    public bool IsRequired => rule == "required";
    public bool IsRepeated => rule == "repeated";

    /// <summary>A number's default value; an optional field that holds it is not written.</summary>
    public string Default => standard ?? "0";

    public uint Key => (uint)tag << 3 | type switch { "int32" or "int64" => 0u, "double" => 1u, _ => 2u };
}
