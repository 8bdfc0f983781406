using System.Collections.Generic;
using System.Collections.Immutable;
using System.Linq;
using System.Text;
using Microsoft.CodeAnalysis;
using Microsoft.CodeAnalysis.CSharp.Syntax;

namespace Willowgate.MessageGenerator;

/// <summary>Collects the methods marked [MessageHandler] of a project into its `MessageRoutes`.</summary>
[Generator]
public sealed class HandlerTable : IIncrementalGenerator
{
    static readonly DiagnosticDescriptor WrongShape = new("WIRE002", "Message handler",
        "{0} handles no message: a handler is a static method that returns nothing and takes one message", "Wire", DiagnosticSeverity.Error, true);
    static readonly DiagnosticDescriptor Twice = new("WIRE003", "Message handler",
        "{0} and {1} both handle {2}", "Wire", DiagnosticSeverity.Error, true);

    public void Initialize(IncrementalGeneratorInitializationContext context)
    {
        var handlers = context.SyntaxProvider.ForAttributeWithMetadataName("Willowgate.Protocol.MessageHandlerAttribute",
            static (node, _) => node is MethodDeclarationSyntax, static (found, _) => Handler.Of(found));
        context.RegisterSourceOutput(handlers.Collect(), Generate);
    }

    static void Generate(SourceProductionContext context, ImmutableArray<Handler> handlers)
    {
        if (handlers.IsEmpty)
            return;
        var byId = new SortedDictionary<int, Handler>();
        foreach (var handler in handlers)
        {
            if (handler.Id == 0)
                context.ReportDiagnostic(Diagnostic.Create(WrongShape, handler.Place, handler.Method));
            foreach (var id in new[] { handler.Id, handler.Also }.Where(id => id != 0))
            {
                if (byId.TryGetValue(id, out var other))
                    context.ReportDiagnostic(Diagnostic.Create(Twice, handler.Place, other.Method, handler.Method, id));
                byId[id] = handler;
            }
        }

        var code = new StringBuilder("""
            #nullable enable
            namespace Willowgate;

            /// <summary>Every [MessageHandler] of this project.</summary>
            static class MessageRoutes
            {
                public static Willowgate.Protocol.MessageRoute[] All { get; } =
                [

            """);
        foreach (var pair in byId)
            code.Append($"        new Willowgate.Protocol.MessageRoute<{pair.Value.Message}>({pair.Key}, typeof({pair.Value.Owner}), "
                + $"\"{pair.Value.Method}\", {(pair.Value.Reuse ? "true" : "false")}),\n");
        context.AddSource("MessageRoutes.g.cs", code.Append("    ];\n}\n").ToString());
    }

    record struct Handler(int Id, int Also, string Message, string Owner, string Method, bool Reuse, Location Place)
    {
        public static Handler Of(GeneratorAttributeSyntaxContext found)
        {
            var method = (IMethodSymbol)found.TargetSymbol;
            var message = method.Parameters.Length == 1 ? method.Parameters[0].Type : null;
            var id = message?.GetMembers("Id").OfType<IFieldSymbol>().FirstOrDefault(field => field.IsConst)?.ConstantValue as int?;
            var options = found.Attributes[0].NamedArguments.ToDictionary(option => option.Key, option => option.Value.Value);
            var isSound = id != null && method is { IsStatic: true, ReturnsVoid: true, IsAsync: false };
            return new Handler(
                isSound ? id!.Value : 0,
                options.TryGetValue("Also", out var also) ? (int)also! : 0,
                message?.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat) ?? "",
                method.ContainingType.ToDisplayString(SymbolDisplayFormat.FullyQualifiedFormat),
                method.Name,
                options.TryGetValue("Reuse", out var reuse) && (bool)reuse!,
                method.Locations[0]);
        }
    }
}
