namespace Willowgate;

/// The cause of a map change.
public enum ChangeMapTypeEnum
{
    None, Enter_Game, Port_Map, Line_Map, Copy_Map, Npc_Map, Shoes_Map, Reel_Map, LeaveCopy_Map, Arena_Map, Activity_Map, Guild_Copy_Map,
}

/// The destination of a map change. Without `Arrival` the hero keeps the position in his record.
public readonly record struct MapTarget(int Map, int Copy = 0, Cell? Arrival = null);

/// The stages of a map change; features register actions with `SceneHelper.At`.
public enum Stage
{
    /// The old map's units are removed.
    Clear,

    /// The new map is known but not loaded yet.
    Load,

    /// The hero is made and handed over to `SceneHelper.Follow`.
    Hero,

    /// The ground is loaded: doors and other objects are created.
    Things,

    /// The arrival has been sent to the server.
    Over,

    /// The player has control again.
    Close,

    /// All features have finished their stages: the hero starts ticking.
    Start,
}
