namespace Willowgate;

/// <summary>Monsters by their species.</summary>
public static class MonsterHelp
{
    public static List<MonsterPropertyDef> GetMonstersBySpecies(int species) =>
        [.. MonsterPropertyDefManager.data.Values.Where(row => row.m_species_type == species)];

    /// <summary>The name of the first of them; empty when there is none.</summary>
    public static string MonsterSpeciesName(int species) =>
        MonsterPropertyDefManager.data.Values.FirstOrDefault(row => row.m_species_type == species)?.m_name ?? "";
}
