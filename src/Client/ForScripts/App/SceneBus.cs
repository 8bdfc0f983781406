namespace Willowgate;

/// The event bus for scenes and maps, under the name by which scripts know it.
[Scripted]
public sealed class SEM : SingleInstance<SceneEventManager>;
