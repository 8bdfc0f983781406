namespace Willowgate;

/// <summary>The event bus of the login screens, under the name by which scripts know it.</summary>
[Scripted]
public sealed class UILBE : SingleInstance<UILoginBroadcastEvent>;
