namespace Willowgate;

/// What kind of unit a record belongs to.
public enum OBJECT_TYPE { None, NTYPE_PLAYER, NTYPE_MONSTER, NTYPE_NPC, NTYPE_PET, ACCOMPANY }

/// The gait of a move.
public enum MoveOrWalkState { None, Walk, Run, ZuoJiWalk, ZuoJiRun }

public static partial class CommonEnum
{
    public enum Career_Type { None, Warrior, Master, Taoist, Assassin, Ranger, Swordman, Runemage, Firemage, Spear, Axe, Fan, Berserker }

    public enum Sex_Type { Female, Male }

    /// What a map is for. Other numbers are plain maps.
    public enum Map_Type
    {
        None = 0, Tower = 6, FightLand = 7, Feast = 8, Fam = 9, KungFu = 10, SandCityWar = 11, ExorciseDemons = 12, BraveTrials = 13, FamTreasure = 14,
        TeamTower = 15, AreaFight = 23, NightFight = 24, RewardMap = 25, Duchuangtianya = 26, KFBoss = 27, TaoTuoShilian = 28, Castle = 29, WorldBoss = 31,
    }
}
