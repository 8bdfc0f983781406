namespace Willowgate;

/// <summary>The services that a tap on an NPC opens. Features register them in `IFeature.Register`.</summary>
public sealed class NpcServices : SingleInstance<NpcServices>
{
    readonly Dictionary<NpcServices_Type, Action<NPCBase>> _services = [];

    /// <summary>The id of the player's task that gathers at this NPC, if he has one.</summary>
    public Func<NPCBase, int?>? GatheringTask { get; set; }

    /// <summary>Continues the first task that can be handed in at this NPC; false when there is none.</summary>
    public Func<NPCBase, bool>? RunTask { get; set; }

    public static void Register(NpcServices_Type service, Action<NPCBase> open) => instance._services.Add(service, open);

    /// <summary>Plays the NPC's greeting. False when no feature offers that service.</summary>
    public static bool Open(NpcServices_Type service, NPCBase npc)
    {
        if (npc.m_def is { m_music: not 0 } row)
            AudioPlayHelper.PlaySFX(row.m_music);
        if (!instance._services.TryGetValue(service, out var open))
        {
            Log.Warn($"Nothing serves NPC service {service}.");
            return false;
        }
        open(npc);
        return true;
    }
}
