namespace Willowgate.Protocol;

/// Scripts can neither read nor set it: passwords, signatures, keys.
[AttributeUsage(AttributeTargets.Field | AttributeTargets.Property | AttributeTargets.Method | AttributeTargets.Class | AttributeTargets.Parameter)]
public sealed class NoScriptAttribute : Attribute;
