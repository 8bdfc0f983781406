namespace Willowgate;

/// Where nobody may be attacked.
public static class SafeAreas
{
    static IReadOnlyList<SafeAreaInfo>? s_areas;

    /// Those of the present map.
    public static void SetSafeAreaInfo() => s_areas = MapDefManager.GetSafeAreaInfoByID(GameGlobalData.instance.mapData.m_mapID);

    /// Tells the player when the hero has come into one, or has left it. A map without any says nothing.
    public static void Check(MainCharacterController hero)
    {
        bool isInside = Has(hero.At);
        if (isInside == hero.m_info.m_bInSafeArea)
            return;
        hero.m_info.m_bInSafeArea = isInside;
        if (s_areas is not null)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, isInside ? "进入安全区" : "离开安全区");
    }

    static bool Has(Cell cell)
    {
        if (s_areas is not null)
            foreach (var area in s_areas)
                if (area.Contains(cell.X, cell.Z))
                    return true;
        return false;
    }
}
