namespace Willowgate.Protocol;

/// <summary>Scripts can neither read nor set it: passwords, signatures, keys.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Method | AttributeTargets.Parameter | AttributeTargets.Property
    | AttributeTargets.Field)]
public sealed class NoScriptAttribute : Attribute;
