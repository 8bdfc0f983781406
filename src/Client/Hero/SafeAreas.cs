namespace Willowgate;

/// <summary>Areas in which nobody may be attacked.</summary>
public static class SafeAreas
{
    static IReadOnlyList<SafeAreaInfo>? s_areas;

    /// <summary>Loads the areas of the current map.</summary>
    public static void SetSafeAreaInfo() => s_areas = MapDefManager.GetSafeAreaInfoByID(GameGlobalData.instance.mapData.m_mapID);

    /// <summary>Shows a tip when the hero enters or leaves one. A map without safe areas shows none.</summary>
    public static void Check(MainCharacterController hero)
    {
        bool isInside = Has(hero.At);
        if (isInside == hero.m_info.m_bInSafeArea)
            return;
        hero.m_info.m_bInSafeArea = isInside;
        if (s_areas is not null)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, isInside ? "进入安全区" : "离开安全区");
    }

    public static bool Has(Cell cell)
    {
        if (s_areas is not null)
            foreach (var area in s_areas)
                if (area.Contains(cell.X, cell.Z))
                    return true;
        return false;
    }
}
