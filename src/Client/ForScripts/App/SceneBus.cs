namespace Willowgate;

/// <summary>The event bus for scenes and maps, under the name by which scripts know it.</summary>
[Scripted]
public sealed class SEM : SingleInstance<SceneEventManager>;
