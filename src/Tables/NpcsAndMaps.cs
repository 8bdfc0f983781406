using System.Globalization;

namespace Willowgate.Tables;

/// <summary>What the columns of an NPC mean.</summary>
public static class NpcRows
{
    extension(NpcDef row)
    {
        /// <summary>What a tap on the NPC opens; `Length` when it is nothing. Allocates nothing.</summary>
        public NpcServices_Type Service
        {
            get
            {
                var numbers = row.m_function.AsSpan();
                int comma = numbers.IndexOf(',');
                return int.TryParse(comma < 0 ? numbers : numbers[..comma], CultureInfo.InvariantCulture, out int service)
                    ? (NpcServices_Type)service
                    : NpcServices_Type.Length;
            }
        }

        /// <summary>Where the NPC stands.</summary>
        public (int Map, Cell Cell)? Place =>
            Cells.Numbers(row.m_des, least: 3) is [[var map, var x, var z, ..], ..] ? (map, new(x, z)) : null;

        /// <summary>The one map to which an `Npc_Transfer` leads; 0 when it has a choice of them.</summary>
        public int Destination => int.TryParse(row.m_sell, out int map) ? map : 0;

        /// <summary>The maps among which the player chooses, in the order of the buttons.</summary>
        public int[] Destinations => [.. Cells.Numbers(row.m_transmission_map).SelectMany(static maps => maps)];

        /// <summary>The row of `GetpathDef` that an `NPC_OpenUI` opens.</summary>
        public int Path => int.TryParse(row.m_sell.Split(';')[0], out int path) ? path : 0;
    }
}

public static class MapRows
{
    extension(MapDef row)
    {
        public Map_Type Kind => (Map_Type)row.m_type;
    }
}
