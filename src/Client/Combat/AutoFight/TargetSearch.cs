namespace Willowgate;

/// <summary>Whom auto-fight attacks.</summary>
static class TargetSearch
{
    /// <summary>The selected enemy, unless he is skipped or protected; else a task's monster, a player whom the mode
    /// allows, or the nearest monster.</summary>
    public static MessageCharacterController? KeepOrFind(MainCharacterController hero, List<long> skipped)
    {
        if (TargetChoice.SelectedEnemy is { } selected && IsFairGame(selected, skipped))
            return selected;
        GameGlobalData.instance.mSeleteCharacter = null;
        var routes = AutoRealize.instance;
        if (routes.TaskSpecies is { } species)
            return MonsterManager.instance.GetNear(hero.Owner.Position, species, skipped);
        var (centre, range) = routes.HuntingPlace is { } place
            ? (new Vector3(place.X, 0, place.Z), AutoRealize.HuntingCells)
            : (hero.m_info.m_pos, routes.MtourRange);
        return NearestPlayer(hero, routes.MtourRange, skipped)
            ?? MonsterManager.instance.GetNear(centre, range, is_auto_fight: false, isContainsLgs: false, skipped);
    }

    static bool IsFairGame(MessageCharacterController unit, List<long> skipped) =>
        !skipped.Contains(unit.m_info.m_ID)
        && (unit is not PlayerBase player || !TargetChoice.IsProtected(player));

    /// <summary>In the mode "all" the range is in world units, else in cells.</summary>
    static MessageCharacterController? NearestPlayer(MainCharacterController hero, float range, List<long> skipped)
    {
        var mode = (MainCharacterPkPattern)hero.m_info.m_pkState;
        if (mode == MainCharacterPkPattern.PkPattern_Peace)
            return null;
        var focus = FocusManager.instance;
        foreach (var player in mode == MainCharacterPkPattern.PkPattern_All
            ? focus.GetPlayerFocusList1(range)
            : focus.GetPlayerFocusList(range, false))
            if (TargetChoice.IsEnemy(player) && IsFairGame(player, skipped))
                return player;
        return null;
    }
}
