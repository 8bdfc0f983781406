namespace Willowgate;

public partial class PetManager
{
    public int HavePetListTotal() => m_list.Count;

    /// <summary>The first living one within so many cells; not the nearest.</summary>
    public PetBase? GetNear(Vector3 cell, float range) =>
        All.FirstOrDefault(pet => !pet.m_bDead && Vector3.Distance(pet.m_info.m_pos, cell) <= range);
}

public partial class GameGlobalData
{
    public PetData petData => PetData.instance;
}
