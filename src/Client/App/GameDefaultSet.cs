namespace Willowgate;

/// <summary>Fixed defaults, and the bits of a character's conditions.</summary>
public static partial class GameDefaultSet
{
    public static readonly Vector3 s_cameraDir = new(1, 1, -1);

    /// <summary>How much later than on the server other units are shown, in milliseconds.</summary>
    public const long s_delayTime = WinMain.Delay;
    public const int s_skillSlotNumber = 10;

    public const long
        PARALYSIS_STATE = 1L << 1, RAGING_FIRE_STATE = 1L << 2, VIP_STATE = 1L << 3, greenPosion = 1L << 4, TEAMLEADER_STATE = 1L << 5,
        ATTACK_COLORCHANGE_STATE = 1L << 6, DEAD_STATE = 1L << 7, INVISIBLE_STATE = 1L << 8, PK_STATE = 1L << 10, SHIELD_STATE = 1L << 11,
        SKILL_CRAZY = 1L << 13, IMMOBILIZED = 1L << 14, SILENCE = 1L << 15, cutting = 1L << 16, fear = 1L << 17, repel = 1L << 18,
        treatment = 1L << 19, sarcasm = 1L << 20, invincible = 1L << 21, notUseItem = 1L << 22, redPosion = 1L << 23, fireBorn = 1L << 24,
        posion = 1L << 25, frozon = 1L << 26, dizziness = 1L << 27, slowDown = 1L << 28, disarm = 1L << 29, weakness = 1L << 30,
        seriouslyInjured = 1L << 31, Lucency_STATE = 1L << 32;
}

/// <summary>Hard-coded names.</summary>
public static class CONST
{
    public const string COMMON_WEAPON = "WQ_LV01_MuJian";

    // Bodies without clothes of their own; all professions share them.
    public const string ZSINIT_MODEL_MEN = "L01_ZS_M_LuoMo";
    public const string ZSINIT_MODEL_WOMEN = "L01_ZS_G_LuoMo";
    public const string FSINIT_MODEL = ZSINIT_MODEL_MEN, FSINIT_MODEL_WOMEN = ZSINIT_MODEL_WOMEN;
    public const string DSINIT_MODEL = ZSINIT_MODEL_MEN, DSINIT_MODEL_WOMEN = ZSINIT_MODEL_WOMEN;

    public const int SponsorshipPackageId = 320;
    public const int BuyDirectionId = 161;
}

/// <summary>Layers of scene objects.</summary>
public static class LayerDefault
{
    public const int UILayer = 5, CharacterLayer = 8, TerrainLayer = 9, RoleLayer = 17, RolePlayerLayer = 18, NpcLayer = 22, PetLayer = 23,
        SkillLayer = 30;
}
