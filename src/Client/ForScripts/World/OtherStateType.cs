namespace Willowgate;

/// An empty class that scripts may instantiate.
[Scripted]
public sealed class OtherStateType;
