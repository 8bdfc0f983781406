namespace Willowgate;

/// The panel shown beside the bag.
public enum PackageLeftMenu { Menu_Character, Menu_Chat, Menu_Auction, Menu_WHouse, Menu_Recost, Menu_TurnItemIn, Menu_Trade }

public enum ChangeSceneState { ChangeStart, ChangeEnd }

/// The PK mode: whom the hero may attack.
public enum MainCharacterPkPattern { PkPattern_Peace = 1, PkPattern_Team, PkPattern_Faction, PkPattern_All, PkPattern_GoodOrEvil }

/// State that features share. It is reset when the role leaves.
public partial class Helpers
{
    public static ChangeSceneState changeSceneState;

    static readonly List<int> s_openActivityUI = [];

    /// Activities whose window the player has seen since the start of the client, with any role.
    public List<int> openActivityUI => s_openActivityUI;

    /// Skills that the player has locked in their slots.
    public readonly List<int> lockedSkill = [];

    public PackageLeftMenu CurrentPackageleft;

    /// The current PK mode.
    public MainCharacterPkPattern MainPkModel { get; set; }

    /// Blocks movement by joystick and keys.
    public bool RsRoleStop = true;
    public bool YgRoleStop = true;
    public bool MIsJoykeyPress;

    public bool IsBeginFight;
    public bool IsRunDead;
    public bool IsApptionDead;
    public bool IsChangeWeapon;

    // Lines: parallel instances of a map over which players are spread.
    public int LinesMax;
    public int CurrentLines;
    public int NextLines;
    public int EnemyLines;
    public Dictionary<int, int> MLineStates = [];

    /// The map of the NPC to which the hero travels.
    public int NpcMapID;

    /// Percent.
    public int BatteryValue;

    public int CurServerLvLimit = 1;
    public int ConvergentRegionsNumber;

    public bool See { get; set; }
    public bool backCityRebirth { get; set; }
    public bool OneFaceLoading { get; set; }
    public bool SkillPush { get; set; }

    /// The mount that the hero rode last.
    public int TempMountId;
}
