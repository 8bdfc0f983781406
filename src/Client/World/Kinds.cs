namespace Willowgate;

/// <summary>What kind of unit a record belongs to.</summary>
public enum OBJECT_TYPE { None, NTYPE_PLAYER, NTYPE_MONSTER, NTYPE_NPC, NTYPE_PET, ACCOMPANY }

/// <summary>The gait of a move.</summary>
public enum MoveOrWalkState { None, Walk, Run, ZuoJiWalk, ZuoJiRun }

public static partial class CommonEnum
{
    public enum Career_Type { None, Warrior, Master, Taoist, Assassin, Ranger, Swordman, Runemage, Firemage, Spear, Axe, Fan, Berserker }

    public enum Sex_Type { Female, Male }
}
