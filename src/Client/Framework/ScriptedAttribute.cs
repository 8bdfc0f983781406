namespace Willowgate;

/// <summary>Exposes a class to scripts. The build adds it to the features' classes.</summary>
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Interface)]
public sealed class ScriptedAttribute : Attribute;

/// <summary>A script error, with its module and line.</summary>
public sealed class ScriptException(string message, Exception? cause = null) : Exception(message, cause);
