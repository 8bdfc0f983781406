namespace Willowgate;

/// Why the player comes to another map.
public enum ChangeMapTypeEnum
{
    None, Enter_Game, Port_Map, Line_Map, Copy_Map, Npc_Map, Shoes_Map, Reel_Map, LeaveCopy_Map, Arena_Map, Activity_Map, Guild_Copy_Map,
}

/// Where a change of map leads. Without an arrival the hero stands where his record says.
public readonly record struct MapTarget(int Map, int Copy = 0, Cell? Arrival = null);

/// The points of a change of map at which features do their part.
public enum Stage
{
    /// The old map is left: its units go.
    Clear,

    /// The new map is known, nothing of it stands yet.
    Load,

    /// The hero is made and handed over to `SceneHelper.Follow`.
    Hero,

    /// The ground is there: what stands on it is set up.
    Things,

    /// The server has been told.
    Over,

    /// The player takes over.
    Close,
}
