using System.Text.RegularExpressions;
using Mono.Cecil;
using Mono.Cecil.Cil;
using Mono.Cecil.Rocks;

namespace Willowgate.PatchWeaver;

// The prologue of a woven method, written as the compiler would:
//   if (PatchSlots.slot != null && ScriptPatch.Begin(PatchSlots.slot)) { ScriptPatch.Give(argument) …; ScriptPatch.Call(); return ScriptPatch.Take(); }

/// <summary>Gives each method that can be patched a slot, and a prologue that calls the script in it.</summary>
sealed partial class Weaver(ModuleDefinition module)
{
    const string Space = "Willowgate", Holder = "PatchSlots";

    /// <summary>Classes that are woven though they are outside the patched folders, and one inside that is not.</summary>
    static readonly string[] s_alsoWoven = ["Helpers", "Define"], s_neverWoven = ["UIManager"];

    readonly TypeDefinition _patch = module.GetType(Space, "ScriptPatch") ?? throw new InvalidOperationException("There is no class ScriptPatch");
    readonly MethodReference _mark = module.GetType(Space, "ScriptedAttribute").GetConstructors().Single();
    readonly TypeDefinition _slots = new(Space, Holder,
        TypeAttributes.Public | TypeAttributes.Abstract | TypeAttributes.Sealed | TypeAttributes.BeforeFieldInit, module.TypeSystem.Object);

    readonly HashSet<string> _names = [];

    public int Slots { get; private set; }
    public int LeftOut { get; private set; }

    /// <summary>False when the assembly was woven before.</summary>
    public bool Weave()
    {
        if (module.GetType(Space, Holder) is { } woven)
        {
            Slots = woven.Fields.Count;
            LeftOut = (int)woven.Fields[0].Constant;
            Slots--;
            return false;
        }
        foreach (var type in module.GetTypes().Where(type => !IsGenerated(type) && IsWoven(type)).ToArray())
        {
            type.CustomAttributes.Add(new CustomAttribute(_mark));
            foreach (var method in type.Methods.Where(method =>
                method.HasBody && !(method is { IsConstructor: true, IsStatic: true }) && !IsOutsideFeatures(method)).ToArray())
                if (CanWeave(method))
                    Weave(method);
                else
                    LeftOut++;
        }
        _slots.Fields.Insert(0, new FieldDefinition("LeftOut", FieldAttributes.Public | FieldAttributes.Static | FieldAttributes.Literal,
            module.TypeSystem.Int32)
        { Constant = LeftOut });
        module.Types.Add(_slots);
        return true;
    }

    /// <summary>Compiler-generated: closures, state machines, records' own members.</summary>
    static bool IsGenerated(ICustomAttributeProvider member) =>
        member.CustomAttributes.Any(mark => mark.AttributeType.Name == "CompilerGeneratedAttribute") || ((MemberReference)member).Name.Contains('<')
        || member is TypeDefinition { DeclaringType: { } outer } && IsGenerated(outer);

    static bool IsWoven(TypeDefinition type)
    {
        string name = Outermost(type).Name;
        if (type.IsInterface || type.IsEnum || s_neverWoven.Contains(name))
            return false;
        if (s_alsoWoven.Contains(name))
            return true;
        var methods = type.Methods.Concat(type.NestedTypes.SelectMany(inner => inner.Methods)).ToArray();
        // A class without code of its own has no source file in the debug information, and counts as its base class does.
        return methods.Any(method => method.DebugInformation.HasSequencePoints)
            ? methods.Any(IsInFeature)
            : type.BaseType?.GetElementType() is TypeDefinition parent && IsWoven(parent);
    }

    static TypeDefinition Outermost(TypeDefinition type) => type.DeclaringType is { } outer ? Outermost(outer) : type;

    /// <summary>Decided by the source file in the debug information.</summary>
    static bool IsInFeature(MethodDefinition method) =>
        method.DebugInformation.SequencePoints.FirstOrDefault()?.Document.Url is { } file && Folders.IsPatched(file);

    /// <summary>Some classes have parts in several folders; only those in patched folders are woven.</summary>
    static bool IsOutsideFeatures(MethodDefinition method) =>
        method.DebugInformation.HasSequencePoints && !IsInFeature(method) && !s_alsoWoven.Contains(Outermost(method.DeclaringType).Name);

    static bool CanWeave(MethodDefinition method) =>
        !IsGenerated(method) && method.DebugInformation.HasSequencePoints
        && !IsUnboxable(method.ReturnType) && !method.ReturnType.IsByReference && !method.Parameters.Any(parameter => IsUnboxable(parameter.ParameterType))
        && !IsUnboxable(method.DeclaringType) && !IsSecret(method);

    /// <summary>No script is handed a password, or chooses one. What deals with one under another name has the mark: a method, its property,
    /// its parameter or that one's class.</summary>
    static bool IsSecret(MethodDefinition method) =>
        IsMarked(method)
        || method.DeclaringType.Properties.Any(property => IsMarked(property) && (property.GetMethod == method || property.SetMethod == method))
        || method.Parameters.Any(static parameter =>
            parameter.Name.Contains("password", StringComparison.OrdinalIgnoreCase) || IsMarked(parameter)
            || parameter.ParameterType.Resolve() is { } type && IsMarked(type));

    static bool IsMarked(ICustomAttributeProvider member) =>
        member.CustomAttributes.Any(static mark => mark.AttributeType.Name == "NoScriptAttribute");

    /// <summary>Pointers, spans and other types that cannot be boxed.</summary>
    static bool IsUnboxable(TypeReference type) => type switch
    {
        ByReferenceType reference => IsUnboxable(reference.ElementType),
        GenericParameter or ArrayType => false,
        _ => type.IsPointer || type.IsFunctionPointer || type.IsRequiredModifier
            || type.IsValueType && type.Resolve() is { } known && known.CustomAttributes.Any(mark => mark.AttributeType.Name == "IsByRefLikeAttribute"),
    };

    void Weave(MethodDefinition method)
    {
        string name = NameOf(method);
        // Two types may share a short name.
        while (!_names.Add(name))
            name += "'";
        var slot = new FieldDefinition(name, FieldAttributes.Public | FieldAttributes.Static, _patch);
        _slots.Fields.Add(slot);
        Slots++;
        var body = method.Body;
        body.SimplifyMacros();
        if (method.IsConstructor)
            Append(method, slot);
        else
            Prepend(method, slot);
        body.OptimizeMacros();
    }

    void Prepend(MethodDefinition method, FieldDefinition slot)
    {
        var il = method.Body.GetILProcessor();
        var first = method.Body.Instructions[0];
        foreach (var step in Replacement(method, slot, first).ToArray())
            il.InsertBefore(first, step);
    }

    /// <summary>In a constructor the script runs after the body, since the fields must be initialised.</summary>
    void Append(MethodDefinition method, FieldDefinition slot)
    {
        var end = Instruction.Create(OpCodes.Ret);
        var steps = Replacement(method, slot, end).ToArray();
        foreach (var step in method.Body.Instructions.Where(step => step.OpCode == OpCodes.Ret))
            (step.OpCode, step.Operand) = (OpCodes.Br, steps[0]);
        foreach (var step in (Instruction[])[.. steps, end])
            method.Body.Instructions.Add(step);
    }

    IEnumerable<Instruction> Replacement(MethodDefinition method, FieldDefinition slot, Instruction otherwise)
    {
        yield return Instruction.Create(OpCodes.Ldsfld, slot);
        yield return Instruction.Create(OpCodes.Brfalse, otherwise);
        yield return Instruction.Create(OpCodes.Ldsfld, slot);
        yield return Instruction.Create(OpCodes.Call, Helper("Begin"));
        yield return Instruction.Create(OpCodes.Brfalse, otherwise);
        if (method.HasThis)
        {
            yield return Instruction.Create(OpCodes.Ldarg, method.Body.ThisParameter);
            if (method.DeclaringType.IsValueType)
                yield return Instruction.Create(OpCodes.Ldobj, Own(method.DeclaringType));
            yield return Instruction.Create(OpCodes.Call,
                Helper("Give", method.DeclaringType.IsValueType ? Own(method.DeclaringType) : module.TypeSystem.Object));
        }
        foreach (var parameter in method.Parameters)
        {
            var type = parameter.ParameterType;
            yield return Instruction.Create(OpCodes.Ldarg, parameter);
            if (type is ByReferenceType { ElementType: var element })
                yield return Instruction.Create(OpCodes.Ldobj, type = element);
            yield return Instruction.Create(OpCodes.Call, Helper("Give", type));
        }
        yield return Instruction.Create(OpCodes.Call, Helper("Call"));
        bool returns = method.ReturnType.MetadataType != MetadataType.Void;
        if (returns)
            yield return Instruction.Create(OpCodes.Call, Helper("Take", method.ReturnType));
        foreach (var parameter in method.Parameters)
            if (parameter is { ParameterType: ByReferenceType { ElementType: var element }, IsIn: false })
            {
                yield return Instruction.Create(OpCodes.Ldarg, parameter);
                yield return Instruction.Create(OpCodes.Call, Helper("Take", element));
                yield return Instruction.Create(OpCodes.Stobj, element);
            }
        yield return Instruction.Create(OpCodes.Ret);
    }

    MethodReference Helper(string name, TypeReference? of = null)
    {
        var helper = _patch.Methods.Single(method => method.Name == name);
        if (of is null)
            return helper;
        return new GenericInstanceMethod(helper) { GenericArguments = { of } };
    }

    /// <summary>A generic class instantiated with its own type parameters.</summary>
    static TypeReference Own(TypeDefinition type) =>
        type.HasGenericParameters ? type.MakeGenericInstanceType([.. type.GenericParameters]) : type;

    /// <summary>As scripts call it: "Outer.Inner.Method(int,string)".</summary>
    static string NameOf(MethodDefinition method)
    {
        string name = method.IsConstructor ? "new" : method.Name[(method.Name.LastIndexOf('.') + 1)..];
        return $"{NameOf(method.DeclaringType)}.{name}({string.Join(',', method.Parameters.Select(parameter => ShortName(parameter.ParameterType)))})";
    }

    static string NameOf(TypeDefinition type) => (type.DeclaringType is { } outer ? NameOf(outer) + "." : "") + Plain(type.Name);

    static string ShortName(TypeReference type) => type.MetadataType switch
    {
        MetadataType.Int32 => "int",
        MetadataType.Int64 => "long",
        MetadataType.Single => "float",
        MetadataType.Double => "double",
        MetadataType.Boolean => "bool",
        MetadataType.String => "string",
        _ => Plain(type.Name),
    };

    static string Plain(string name) => GenericArity().Replace(name, "").TrimEnd('&');

    [GeneratedRegex("`[0-9]+")]
    private static partial Regex GenericArity();
}
