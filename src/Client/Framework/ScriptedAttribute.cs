namespace Willowgate;

/// Exposes a class to scripts. The build adds it to the features' classes.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Interface)]
public sealed class ScriptedAttribute : Attribute;

/// A script error, with its module and line.
public sealed class ScriptException(string message, Exception? cause = null) : Exception(message, cause);
