namespace Willowgate;

/// <summary>What differs between kinds of map change: the request that confirms the arrival, and what is shown.</summary>
sealed record MapChangeKind(Func<MapTarget, IMessage>? Request, bool ClosesWindows = false, bool Flash = true)
{
    public static readonly Dictionary<ChangeMapTypeEnum, MapChangeKind> All = new()
    {
        [ChangeMapTypeEnum.None] = new((Func<MapTarget, IMessage>?)null, Flash: false),
        [ChangeMapTypeEnum.Enter_Game] = new(_ => new c2gs_enter_map(), Flash: false),
        [ChangeMapTypeEnum.Port_Map] =
            new(target => new c2gs_changemap_at_transport { map_data_id = target.Map }, ClosesWindows: true, Flash: false),
        [ChangeMapTypeEnum.Line_Map] = new(_ => new c2gs_change_line { line_id = MapVisits.instance.NextLine }),
        [ChangeMapTypeEnum.Copy_Map] = new(target => new c2gs_enter_copy_map { copy_id = target.Copy }),
        [ChangeMapTypeEnum.Npc_Map] = new(_ => new c2gs_transport_by_npc { to_npc_data_id = MapVisits.instance.NpcDestination }),
        [ChangeMapTypeEnum.Shoes_Map] = new(target => new c2gs_transfer_shoes { map_data_id = target.Map }),
        [ChangeMapTypeEnum.Reel_Map] = new(_ => new c2gs_use_item { type = 1, num = 1 }),
        [ChangeMapTypeEnum.LeaveCopy_Map] = new(_ => new c2gs_leave_copy_map()),
        [ChangeMapTypeEnum.Arena_Map] = new(_ => new c2gs_start_arena()),
        [ChangeMapTypeEnum.Activity_Map] = new(_ => new c2gs_enter_map_activity()),
        [ChangeMapTypeEnum.Guild_Copy_Map] = new(_ => new c2gs_enter_league()),
    };
}
