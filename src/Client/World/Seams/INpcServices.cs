namespace Willowgate;

/// What a tap on an NPC leads to.
public interface INpcServices
{
    static INpcServices Current { get; set; } = new LoggedServices();

    /// The id of the player's task that gathers there, if he has one.
    int? GatheringTask(NPCBase npc);

    void Open(int service, NPCBase npc);

    /// Goes on with the first task that can be handed in there; false when there is none.
    bool RunTask(NPCBase npc);
}

/// Stands in while nobody serves: says what was asked for.
public sealed class LoggedServices : INpcServices
{
    public int? GatheringTask(NPCBase npc)
    {
        Log.Info($"{npc.m_info.m_name}: gathering");
        return null;
    }

    public void Open(int service, NPCBase npc) => Log.Info($"{npc.m_info.m_name}: service {service}");
    public bool RunTask(NPCBase npc) => false;
}
