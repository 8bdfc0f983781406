namespace Willowgate;

/// <summary>What the current map allows.</summary>
public partial class Helpers
{
    const int WithoutPets = 2, WithoutMounts = 3, RevivedOnTheSpot = 4, OneFightingMode = 8, WithoutSkills = 9, WithoutGuildNames = 12,
        WithoutShadows = 14;

    static int Map => GameGlobalData.instance.mapData.m_mapID;

    /// <summary>Guild names are shown.</summary>
    public bool ShowFacNameMap => !IsListed(WithoutGuildNames);

    public bool CannotShowPlayerShadowMap => IsListed(WithoutShadows) || LocallySaveFile.instance.IsCloseOtherPlayerShadow;
    public bool CannotShowPetMap => IsListed(WithoutPets);
    public bool CannotUseMountByMap => IsListed(WithoutMounts);
    public bool ReliveNowMap => IsListed(RevivedOnTheSpot);

    public bool CanUseSkillByMap(int skill)
    {
        foreach (int[] entry in Cells.Numbers(Condition(WithoutSkills)))
            if (entry[0] == Map && Array.IndexOf(entry, skill, 1) > 0)
                return false;
        return true;
    }

    /// <summary>Where the map fixes the PK mode, a tip names that mode.</summary>
    public bool IsCanChangeModle(int mode)
    {
        foreach (int[] entry in Cells.Numbers(Condition(OneFightingMode), least: 2))
            if (entry[0] == Map)
            {
                Tip(string.Format(null, Language(940616), GetPkNameString(entry[1])));
                return false;
            }
        return true;
    }

    static bool IsListed(int row)
    {
        foreach (int[] entry in Cells.Numbers(Condition(row)))
            if (entry[0] == Map)
                return true;
        return false;
    }
}
