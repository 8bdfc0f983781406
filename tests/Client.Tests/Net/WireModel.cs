using System.Reflection;
using ProtoBuf.Meta;
using Willowgate.MessageGenerator;

namespace Willowgate.Tests.Net;

/// <summary>The message schema, as modelled by an independent serializer.</summary>
static class WireModel
{
    public static readonly Schema Schema = Schema.Parse(ReadList());
    public static readonly RuntimeTypeModel Other = Build();

    static readonly Dictionary<string, MessageClass> s_classes = Schema.Classes.ToDictionary(type => type.Name);

    static readonly string[] s_texts = ["", "a", "杨柳门", "a name that is longer than forty-two characters, so its length is counted", new('柳', 100)];

    static string ReadList()
    {
        using var file = Assembly.GetExecutingAssembly().GetManifestResourceStream("messages.txt")!;
        return new StreamReader(file).ReadToEnd();
    }

    public static Type TypeOf(string name) => typeof(IMessage).Assembly.GetType($"Willowgate.Protocol.{name}", true)!;

    static RuntimeTypeModel Build()
    {
        var model = RuntimeTypeModel.Create();
        foreach (var type in Schema.Classes)
        {
            var meta = model.Add(TypeOf(type.Name), false);
            foreach (var field in type.Fields)
            {
                var member = meta.AddField(field.Tag, field.Name);
                member.IsRequired = field.IsRequired && !field.IsRecord && field.Type != "string";
                if (!field.IsRequired && !field.IsRepeated && !field.IsRecord)
                    member.DefaultValue = field.Type switch { "int32" => int.Parse(field.Default), "int64" => long.Parse(field.Default), _ => "" };
            }
        }
        return model;
    }

    /// <summary>A record of this class with values that are common, extreme, default or not set at all.</summary>
    public static IRecord Random(string name, Random random)
    {
        var record = (IRecord)Activator.CreateInstance(TypeOf(name))!;
        foreach (var field in s_classes[name].Fields)
        {
            var member = record.GetType().GetField(field.Name)!;
            if (field.IsRepeated)
            {
                var list = (System.Collections.IList)member.GetValue(record)!;
                for (var count = random.Next(4); count > 0; count--)
                    list.Add(Value(field, random));
            }
            else if (random.Next(5) > 0)
            {
                member.SetValue(record, Value(field, random));
            }
        }
        return record;
    }

    static object Value(Field field, Random random) => field.Type switch
    {
        "int32" => random.Next(5) switch { 0 => 0, 1 => -1, 2 => int.MinValue, 3 => random.Next(300), _ => random.Next() },
        "int64" => random.Next(5) switch { 0 => 0L, 1 => -1L, 2 => long.MinValue, 3 => random.Next(300), _ => random.NextInt64() },
        "double" => random.NextDouble() - 0.5,
        "string" => s_texts[random.Next(s_texts.Length)],
        _ => Random(field.Type, random),
    };
}
