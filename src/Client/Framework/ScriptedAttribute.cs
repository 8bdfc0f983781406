namespace Willowgate;

/// Scripts know this class. The build puts it on those of the features.
[AttributeUsage(AttributeTargets.Class | AttributeTargets.Struct | AttributeTargets.Interface)]
public sealed class ScriptedAttribute : Attribute;

/// What a script did wrong, with its module and line.
public sealed class ScriptException(string message, Exception? cause = null) : Exception(message, cause);
