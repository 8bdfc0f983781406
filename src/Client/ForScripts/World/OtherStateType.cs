namespace Willowgate;

/// <summary>An empty class that scripts may instantiate.</summary>
[Scripted]
public sealed class OtherStateType;
