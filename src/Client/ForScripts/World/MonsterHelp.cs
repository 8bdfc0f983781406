namespace Willowgate;

/// Monsters by their species.
public static class MonsterHelp
{
    public static List<MonsterPropertyDef> GetMonstersBySpecies(int species) =>
        [.. MonsterPropertyDefManager.data.Values.Where(row => row.m_species_type == species)];

    /// The name of the first of them; empty when there is none.
    public static string MonsterSpeciesName(int species) =>
        MonsterPropertyDefManager.data.Values.FirstOrDefault(row => row.m_species_type == species)?.m_name ?? "";
}
