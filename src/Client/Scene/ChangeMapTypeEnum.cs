namespace Willowgate;

/// <summary>The cause of a map change.</summary>
public enum ChangeMapTypeEnum
{
    None, Enter_Game, Port_Map, Line_Map, Copy_Map, Npc_Map, Shoes_Map, Reel_Map, LeaveCopy_Map, Arena_Map, Activity_Map, Guild_Copy_Map,
}

/// <summary>The destination of a map change. Without `Arrival` the hero keeps the position in his record.</summary>
public readonly record struct MapTarget(int Map, int Copy = 0, Cell? Arrival = null);

/// <summary>The stages of a map change; features register actions with `SceneHelper.At`.</summary>
public enum Stage
{
    /// <summary>The old map's units are removed.</summary>
    Clear,

    /// <summary>The new map is known but not loaded yet.</summary>
    Load,

    /// <summary>The hero is made and handed over to `SceneHelper.Follow`.</summary>
    Hero,

    /// <summary>The ground is loaded: doors and other objects are created.</summary>
    Things,

    /// <summary>The arrival has been sent to the server.</summary>
    Over,

    /// <summary>The player has control again.</summary>
    Close,

    /// <summary>All features have finished their stages: the hero starts ticking.</summary>
    Start,
}
