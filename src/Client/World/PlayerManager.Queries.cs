using static Willowgate.Protocol.MainCharacterPkPattern;

namespace Willowgate;

/// <summary>Searches for players whom the hero may fight.</summary>
public partial class PlayerManager
{
    /// <summary>The PK value from which a player has a red name, when the global settings give none.</summary>
    const int DefaultRedNamePk = 100;

    static CharacterBase? Hero => IHeroUnit.Current.Unit;

    /// <summary>On night-fight maps the hero's own camp cannot be attacked.</summary>
    public bool IsCanFightByCamp(int camp) => IMapRules.Current.Type != Map_Type.NightFight || camp != Hero?.m_info.m_camp;

    /// <summary>Whether that player can be seen and the hero's PK mode allows attacking him.</summary>
    internal static bool IsAttackable(PlayerBase player) => (MainCharacterPkPattern)Helpers.playerData.m_info.m_pkState switch
    {
        _ when player.mIsInvisible => false,
        PkPattern_Peace or PkPattern_All => true,
        PkPattern_Team => !IsTeammate(player),
        PkPattern_Faction => Hero?.m_info.m_leagueName is not { Length: > 0 } guild || player.m_info.m_leagueName != guild,
        PkPattern_GoodOrEvil =>
            player.m_info.m_pkValue >= (Helpers.instance.PkValueInterval is [_, var redNamePk, ..] ? redNamePk : DefaultRedNamePk),
        _ => false,
    };

    /// <summary>The nearest to the hero within so many world units of a point, whatever the mode.</summary>
    public PlayerBase? GetNear(Vector3 v, float range)
    {
        PlayerBase? nearest = null;
        if (Hero is not { } hero)
            return null;
        float least = float.PositiveInfinity;
        foreach (var player in All)
            if (Targets.IsLive(player) && IsCanFightByCamp(player.m_info.m_camp) && Vector3.Distance(player.Owner.Position, v) <= range
                && Vector3.Distance(player.Owner.Position, hero.Owner.Position) is var distance && distance < least)
                (nearest, least) = (player, distance);
        return nearest;
    }

    /// <summary>All in a square around a cell, with their distances in cells. `isForward`: only those in front of the
    /// hero, except the cell at his side.</summary>
    public void GetNearList(Dictionary<CharacterBase, float> table, Vector3 v, float range, bool isForward)
    {
        if (Hero is not { } hero)
            return;
        var side = Targets.SideCell(v, hero.Owner.Angles.Y);
        foreach (var player in All)
            if (Targets.IsLive(player) && IsCanFightByCamp(player.m_info.m_camp) && Targets.IsInSquare(player.m_info.m_pos, v, range)
                && (!isForward || (!Targets.IsCell(player.m_info.m_pos, side) && Targets.IsInFront(hero.Owner, player.Owner)))
                && IsAttackable(player))
                table[player] = Vector3.Distance(player.m_info.m_pos, v);
    }

    /// <summary>All within so many world units of a point.</summary>
    public void GetNearList1(Dictionary<CharacterBase, float> table, Vector3 v, float range)
    {
        foreach (var player in All)
            if (!player.m_bDead && IsCanFightByCamp(player.m_info.m_camp) && Vector3.Distance(player.Owner.Position, v) is var distance
                && distance <= range && IsAttackable(player))
                table[player] = distance;
    }

    /// <summary>All in a square around a cell, with the number of steps to them.</summary>
    public void GetNearGridList(Dictionary<CharacterBase, float> table, Vector3 v, float range)
    {
        foreach (var player in All)
            if (Targets.IsLive(player) && IsCanFightByCamp(player.m_info.m_camp) && Targets.IsInSquare(player.m_info.m_pos, v, range)
                && IsAttackable(player))
                table[player] = Math.Max(Math.Abs(player.m_info.m_pos.X - v.X), Math.Abs(player.m_info.m_pos.Z - v.Z));
    }

    /// <summary>No living player stands on that cell.</summary>
    public bool IsRangeOfAttack(float distance, Vector3 position)
    {
        if (distance <= 0)
            return true;
        foreach (var player in All)
            if (player.m_info.m_HP >= 1 && Maths.Same(player.m_info.m_pos, position))
                return false;
        return true;
    }

    public void GetPlayerPos(float distance, List<MiniPosInfo> into)
    {
        if (Hero is not { } hero)
            return;
        foreach (var player in All)
            if (player is { mIsInvisible: false, m_info.m_HP: > 0 }
                && Vector3.Distance(player.Owner.Position, hero.Owner.Position) < distance)
                into.Add(MiniPosInfo.At(player.m_info.m_pos, 1));
    }
}
