using System.Text.RegularExpressions;
using Mono.Cecil;
using Mono.Cecil.Cil;

namespace Willowgate.Tests.Framework;

/// <summary>Reads the compiled client. A method belongs to the folder of its source file, so each part of a partial class has its own.</summary>
public sealed class FolderTests
{
    sealed record Use(MethodDefinition By, int From, IMemberDefinition Member, int To)
    {
        public override string ToString() => $"{By.DeclaringType.FullName}.{By.Name} ({Folders.All[From]}) uses {Member.FullName} ({Folders.All[To]})";
    }

    static readonly string s_folder = Path.Combine(Repository.Folder, "src", "Client");
    static readonly ModuleDefinition s_client = ReadClient();
    static readonly MethodDefinition[] s_methods = [.. s_client.GetTypes().SelectMany(type => type.Methods).Where(method => method.HasBody)];
    static readonly Dictionary<TypeDefinition, int> s_typeFolders = [];
    static readonly Dictionary<FieldDefinition, int> s_fieldFolders = [];
    static readonly (int Folder, string Text)[] s_sources =
    [
        .. Folders.All.SelectMany(folder => Directory.GetFiles(Path.Combine(s_folder, folder), "*.cs", SearchOption.AllDirectories))
            .Select(file => (Folders.OfFile(file), File.ReadAllText(file))),
    ];
    static readonly Use[] s_uses = [.. s_methods.SelectMany(UsesOf).Distinct()];

    [Fact]
    public void Every_folder_is_known() =>
        Assert.Empty(Directory.GetDirectories(s_folder).Select(Path.GetFileName).Except([.. Folders.All, "bin", "obj"]));

    [Fact]
    public void Only_the_windows_of_features_use_later_folders() =>
        AssertNone(s_uses.Where(use => use.To > use.From && !(use.From >= Folders.FirstFeature && Is(Outermost(use.By.DeclaringType), nameof(Component)))));

    [Fact]
    public void Nobody_uses_what_is_only_for_scripts() =>
        AssertNone(s_uses.Where(use => use.To == Array.IndexOf(Folders.All, Folders.ForScripts)));

    [Fact]
    public void No_feature_touches_a_widget_of_another() =>
        AssertNone(s_uses.Where(use => use.To >= Folders.FirstFeature && use.To != use.From
            && use.Member is FieldDefinition field && Is(field.FieldType.Resolve(), nameof(Widget)) && !Is(use.By.DeclaringType, field.DeclaringType.Name)));

    /// <summary>So `./test FOLDER` finds them.</summary>
    [Fact]
    public void Tests_have_a_namespace_with_the_name_of_their_folder() =>
        Assert.All(Directory.GetFiles(Path.Combine(Repository.Folder, "tests"), "*Tests.cs", SearchOption.AllDirectories), static file =>
        {
            string folder = Path.GetFileName(Path.GetDirectoryName(file)!);
            Assert.True(folder.EndsWith(".Tests", StringComparison.Ordinal)
                || Regex.IsMatch(File.ReadAllText(file), $"^namespace .*[.]{folder}", RegexOptions.Multiline), file);
        });

    static void AssertNone(IEnumerable<Use> uses) => Assert.True(!uses.Any(), string.Join('\n', uses));

    static ModuleDefinition ReadClient()
    {
        var resolver = new DefaultAssemblyResolver();
        resolver.AddSearchDirectory(AppContext.BaseDirectory);
        return ModuleDefinition.ReadModule(typeof(IFeature).Assembly.Location, new() { ReadSymbols = true, AssemblyResolver = resolver });
    }

    static IEnumerable<Use> UsesOf(MethodDefinition method)
    {
        var points = method.DebugInformation.GetSequencePointMapping();
        int from = -1;
        foreach (var instruction in method.Body.Instructions)
        {
            if (points.TryGetValue(instruction, out var point))
                from = point.IsHidden ? -1 : Folders.OfFile(point.Document.Url);
            if (from < 0)
                continue;
            foreach (var member in MembersOf(instruction))
                if (FolderOf(member) is >= 0 and var to && to != from)
                    yield return new(method, from, member, to);
        }
    }

    /// <summary>The client's own members that an instruction names, with the type arguments of a generic one.</summary>
    static IEnumerable<IMemberDefinition> MembersOf(Instruction instruction)
    {
        if (instruction.Operand is not MemberReference named)
            return [];
        MemberReference[] all =
        [
            named, .. (named as IGenericInstance)?.GenericArguments ?? [], .. (named.DeclaringType as IGenericInstance)?.GenericArguments ?? [],
        ];
        return all.Where(member => member is not GenericParameter && (member as TypeReference ?? member.DeclaringType).Scope == s_client)
            .Select(member => member.Resolve()).OfType<IMemberDefinition>();
    }

    static int FolderOf(IMemberDefinition member) => member switch
    {
        // A partial method that an earlier part of its class declares and calls.
        MethodDefinition { IsPrivate: true, ReturnType.MetadataType: MetadataType.Void } => -1,
        MethodDefinition { IsConstructor: false, DebugInformation.SequencePoints: [var first, ..] } => Folders.OfFile(first.Document.Url),
        FieldDefinition field when FolderOf(field.DeclaringType) < 0 => FolderOf(field),
        _ => FolderOf(member as TypeDefinition ?? member.DeclaringType),
    };

    /// <summary>The debug information does not say where a field is declared, so the parts of its class are searched for it.</summary>
    static int FolderOf(FieldDefinition field)
    {
        if (!s_fieldFolders.TryGetValue(field, out int folder))
        {
            var declaration = new Regex($@"^    \w[^(=]*[ ,]{Regex.Escape(field.Name)}( =|;|,)", RegexOptions.Multiline);
            s_fieldFolders[field] = folder = s_sources.Where(source => source.Text.Contains($"partial class {field.DeclaringType.Name}\n")
                && declaration.IsMatch(source.Text)).Select(source => source.Folder).FirstOrDefault(-1);
        }
        return folder;
    }

    /// <summary>-1 for a type that has parts in several folders, or no code at all.</summary>
    static int FolderOf(TypeDefinition type)
    {
        if (!s_typeFolders.TryGetValue(type, out int folder))
            s_typeFolders[type] = folder = type.Methods.SelectMany(method => method.DebugInformation.SequencePoints)
                .Select(point => Folders.OfFile(point.Document.Url)).Distinct().ToArray() is [var only] ? only : -1;
        return type.Name.StartsWith('<') ? -1 : folder;
    }

    static TypeDefinition Outermost(TypeDefinition type) => type.DeclaringType is { } outer ? Outermost(outer) : type;

    static bool Is(TypeDefinition? type, string name) => type is not null && (type.Name == name || Is(type.BaseType?.Resolve(), name));
}
