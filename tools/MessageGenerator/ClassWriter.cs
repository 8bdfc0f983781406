using System;
using System.Collections.Generic;
using System.Linq;
using System.Text;

namespace Willowgate.MessageGenerator;

/// <summary>Writes one message class as C#.</summary>
sealed class ClassWriter(StringBuilder code, ISet<string> secrets)
{
    public void Write(MessageClass type)
    {
        var isMessage = type.Id != 0;
        code.Append($$"""

            public sealed class {{type.Name}} : {{(isMessage ? "IMessage" : "IRecord")}}
            {

            """);
        if (isMessage)
            code.Append($"    public const int Id = {type.Id};\n    public int MessageId => Id;\n");
        foreach (var field in type.Fields)
            code.Append($"    {(IsSecret(type, field) ? "[NoScript] " : "")}public {Declaration(field)};\n");
        foreach (var field in type.Fields.Where(IsFilledIn))
            code.Append($"    object? {Filler(field)};\n");
        code.Append("    List<byte>? _unknown;\n");

        var fillers = type.Fields.Where(IsFilledIn).Select(field => $"{Filler(field)} = null;");
        Method("void WriteTo(ref WireWriter to)", type.Fields.Select(Writing).Append("to.Raw(_unknown);"));
        Method("void ReadFrom(ReadOnlySpan<byte> body)", Reading(type));
        Method("void Clear()", type.Fields.Select(Clearing).Concat(fillers).Append("_unknown = null;"));
        var texts = type.Fields.Select(field => IsSecret(type, field) ? $".Secret(\"{field.Name}\")" : $".Add(\"{field.Name}\", {Logged(field)})");
        code.Append($"\n    public override string ToString() => new MessageText(\"{type.Name}\"){string.Concat(texts)}.ToString();\n}}\n");
    }

    void Method(string head, IEnumerable<string> lines)
    {
        code.Append($"\n    public {head}\n    {{\n");
        foreach (var line in lines)
            code.Append("        ").Append(line).Append('\n');
        code.Append("    }\n");
    }

    bool IsSecret(MessageClass type, Field field) => secrets.Contains(field.Name) || secrets.Contains($"{type.Name}.{field.Name}");

    static string This(Field field) => $"this.@{field.Name}";

    /// <summary>A required text or record gets an empty value when it is missing, because handlers rely on it being there.</summary>
    static bool IsFilledIn(Field field) => field.IsRequired && (field.IsRecord || field.Type == "string");

    /// <summary>Holds that empty value, which is not written: a parsed message serialises unchanged.</summary>
    static string Filler(Field field) => $"_filler{field.Tag}";

    static string Logged(Field field) => IsFilledIn(field) ? $"ReferenceEquals({This(field)}, {Filler(field)}) ? null : {This(field)}" : This(field);

    static string Declaration(Field field)
    {
        var type = field.Type switch { "int32" => "int", "int64" => "long", var other => other };
        if (field.IsRepeated)
            return $"readonly List<{type}> @{field.Name} = []";
        if (field.IsRecord)
            return field.IsRequired ? $"{type} @{field.Name} = null!" : $"{type}? @{field.Name}";
        if (type == "string")
            return $"string @{field.Name} = {(field.IsRequired ? "null!" : "\"\"")}";
        return $"{type} @{field.Name}" + (field.Default == "0" ? "" : $" = {field.Default}");
    }

    static string Writing(Field field)
    {
        var name = This(field);
        if (field.IsRepeated)
            return $"for (var i = 0; i < {name}.Count; i++) to.Write({field.Key}, {name}[i]);";
        if (IsFilledIn(field))
            return $"if (!ReferenceEquals({name}, {Filler(field)})) to.Write({field.Key}, {name});";
        if (field.IsRequired || field.IsRecord)
            return $"to.Write({field.Key}, {name});";
        var isSet = field.Type == "string" ? $"!string.IsNullOrEmpty({name})" : $"{name} != {field.Default}";
        return $"if ({isSet}) to.Write({field.Key}, {name});";
    }

    static IEnumerable<string> Reading(MessageClass type)
    {
        yield return "var from = new WireReader(body);";
        yield return "while (from.Next(out var key))";
        yield return "    switch (key)";
        yield return "    {";
        foreach (var field in type.Fields)
        {
            var forgetFiller = IsFilledIn(field) ? $" {Filler(field)} = null;" : "";
            yield return $"        case {field.Key}: {ReadingOne(field)}{forgetFiller} break;";
            if (field.IsRepeated && field.IsNumber)
                yield return $"        case {field.Key | 2}: from.Packed({This(field)}); break;";
        }
        var known = type.Fields.Count == 0 ? "false" : $"key >> 3 is {string.Join(" or ", type.Fields.Select(field => field.Tag))}";
        yield return $"        default: from.Keep(key, {known}, ref _unknown); break;";
        yield return "    }";
        foreach (var field in type.Fields.Where(IsFilledIn))
        {
            var fill = field.IsRecord ? $"({This(field)} = {NewRecord(field)}).ReadFrom(default);" : $"{This(field)} = \"\";";
            yield return $"if ({This(field)} is null) {{ {fill} {Filler(field)} = {This(field)}; }}";
        }
    }

    static string NewRecord(Field field) => $"Pool<{field.Type}>.Take() ?? new {field.Type}()";

    static string ReadingOne(Field field)
    {
        var name = This(field);
        var value = field.Type switch { "int32" => "from.Int32()", "int64" => "from.Int64()", "double" => "from.Double()", _ => "from.Text()" };
        if (!field.IsRecord)
            return field.IsRepeated ? $"{name}.Add({value});" : $"{name} = {value};";
        var fresh = NewRecord(field);
        return field.IsRepeated
            ? $"{{ var one = {fresh}; {name}.Add(one); one.ReadFrom(from.Bytes()); }}"
            : $"({name} ??= {fresh}).ReadFrom(from.Bytes());";
    }

    static string Clearing(Field field)
    {
        var name = This(field);
        if (field.IsRecord)
            return field.IsRepeated ? $"Pool<{field.Type}>.Give({name});" : $"Pool<{field.Type}>.Give({name}); {name} = null!;";
        if (field.IsRepeated)
            return $"{name}.Clear();";
        return field.Type == "string" ? $"{name} = {(field.IsRequired ? "null!" : "\"\"")};" : $"{name} = {field.Default};";
    }
}
