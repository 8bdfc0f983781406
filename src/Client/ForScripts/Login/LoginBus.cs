namespace Willowgate;

/// The event bus of the login screens, under the name by which scripts know it.
[Scripted]
public sealed class UILBE : SingleInstance<UILoginBroadcastEvent>;
