using System;
using System.Collections.Generic;
using System.Collections.Immutable;
using System.IO;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;

namespace Willowgate.MessageGenerator;

/// <summary>Makes message classes, enumerations, GameCode and the map between codes and classes from messages.txt.</summary>
[Generator]
public sealed class MessageClasses : IIncrementalGenerator
{
    static readonly DiagnosticDescriptor Unreadable = new("WIRE001", "Message list", "{0}", "Wire", DiagnosticSeverity.Error, true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var texts = context.AdditionalTextsProvider
            .Where(file => Path.GetFileName(file.Path) is "messages.txt" or "masked-fields.txt")
            .Select((file, cancel) => (Name: Path.GetFileName(file.Path), Text: file.GetText(cancel)?.ToString() ?? ""))
            .Collect();
        context.RegisterSourceOutput(texts, Generate);
    }

    static void Generate(SourceProductionContext context, ImmutableArray<(string Name, string Text)> files)
    {
        var messages = files.FirstOrDefault(file => file.Name == "messages.txt").Text;
        if (messages == null)
            return;
        try
        {
            var schema = Schema.Parse(messages);
            var secrets = Secrets(files.FirstOrDefault(file => file.Name == "masked-fields.txt").Text ?? "", schema);
            context.AddSource("GameCode.g.cs", Ids(schema));
            context.AddSource("Messages.g.cs", Classes(schema, secrets));
            context.AddSource("Enumerations.g.cs", Enumerations(schema));
        }
        catch (FormatException error)
        {
            context.ReportDiagnostic(Diagnostic.Create(Unreadable, Location.None, error.Message));
        }
    }

    static HashSet<string> Secrets(string text, Schema schema)
    {
        var secrets = new HashSet<string>(text.Split('\n').Select(line => line.Trim()).Where(line => line.Length > 0 && line[0] != '#'));
        var fields = new HashSet<string>(schema.Classes.SelectMany(type => type.Fields.SelectMany(field => new[] { field.Name, $"{type.Name}.{field.Name}" })));
        foreach (var secret in secrets.Where(secret => !fields.Contains(secret)))
            throw new FormatException($"the secret {secret} is no field of any message");
        return secrets;
    }

    static StringBuilder Start() => new("""
        // Made from messages.txt at build time.
        #nullable enable
        #pragma warning disable CS8981
        namespace Willowgate.Protocol;

        """);

    static string Ids(Schema schema)
    {
        var code = Start();
        code.Append("\npublic enum GameCode\n{\n");
        foreach (var id in schema.Ids)
            code.Append($"    {id.Name} = {id.Number},\n");
        code.Append("}\n");

        // One method per thousand ids: compiling it loads the classes it names, so only those of features in use are loaded.
        var blocks = schema.Ids.Where(id => id.Class != null).GroupBy(id => id.Number / 1000).ToList();
        code.Append("""

            public static partial class MessageTable
            {
                /// <summary>A new message of the class with this id, or null when there is none.</summary>
                public static IMessage? New(int id) => (id / 1000) switch
                {

            """);
        foreach (var block in blocks)
            code.Append($"        {block.Key} => New{block.Key}(id),\n");
        code.Append("        _ => null,\n    };\n");
        foreach (var block in blocks)
        {
            code.Append($"\n    static IMessage? New{block.Key}(int id) => id switch\n    {{\n");
            foreach (var id in block)
                code.Append($"        {id.Number} => new {id.Class}(),\n");
            code.Append("        _ => null,\n    };\n");
        }
        Requests(code, schema);
        return code.Append("}\n").ToString();
    }

    static void Requests(StringBuilder code, Schema schema)
    {
        Test("IsQuestion", "A request that changes nothing at the server.", id => id.IsQuestion);
        Test("IsRepeatable", "A deed that may be done again while its answer is due.", id => id.IsRepeatable);
        code.Append("""

                /// <summary>`gs2c_x` answers `c2gs_x`, if the client handles it; else 0.</summary>
                public static int AnswerTo(int request) => request switch
                {

            """);
        var answers = schema.Ids.Where(id => id.IsHandled).ToDictionary(id => id.Class!, id => id.Number);
        foreach (var id in schema.Ids.Where(id => id.IsSent && !id.IsStreamed))
            if (answers.TryGetValue(id.Class!.Replace("c2gs_", "gs2c_"), out var answer))
                code.Append($"        {id.Number} => {answer},\n");
        code.Append("        _ => 0,\n    };\n");

        void Test(string name, string summary, Func<MessageId, bool> holds)
        {
            code.Append($"\n    /// <summary>{summary}</summary>\n    public static bool {name}(int request) => request is\n");
            code.Append($"        {string.Join(" or ", schema.Ids.Where(holds).Select(id => id.Number))};\n");
        }
    }

    static string Classes(Schema schema, HashSet<string> secrets)
    {
        var code = Start();
        var writer = new ClassWriter(code, secrets);
        foreach (var type in schema.Classes)
            writer.Write(type);
        return code.ToString();
    }

    static string Enumerations(Schema schema)
    {
        var code = Start();
        foreach (var type in schema.Enumerations)
        {
            code.Append($"\npublic enum {type.Name}\n{{\n");
            foreach (var (number, name) in type.Values)
                code.Append($"    {name} = {number},\n");
            code.Append("}\n");
        }
        return code.ToString();
    }
}
