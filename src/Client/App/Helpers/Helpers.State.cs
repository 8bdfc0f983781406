namespace Willowgate;

/// What stands beside the bag.
public enum PackageLeftMenu { Menu_Character, Menu_Chat, Menu_Auction, Menu_WHouse, Menu_Recost, Menu_TurnItemIn, Menu_Trade }

public enum ChangeSceneState { ChangeStart, ChangeEnd }

/// Whom the hero may fight.
public enum MainCharacterPkPattern { PkPattern_Peace = 1, PkPattern_Team, PkPattern_Faction, PkPattern_All, PkPattern_GoodOrEvil }

/// State that features share. All of it ends with the role.
public partial class Helpers
{
    public static ChangeSceneState changeSceneState;

    /// Activities whose window the player has seen.
    public readonly List<int> openActivityUI = [];

    /// Skills that the player has locked in their places.
    public readonly List<int> lockedSkill = [];

    public PackageLeftMenu CurrentPackageleft;

    /// Whom the hero may fight now.
    public MainCharacterPkPattern MainPkModel { get; set; }

    /// Neither stick nor keys move the hero.
    public bool RsRoleStop = true;
    public bool YgRoleStop = true;
    public bool MIsJoykeyPress;

    public bool IsBeginFight;
    public bool IsRunDead;
    public bool IsApptionDead;
    public bool IsChangeWeapon;

    // Lines: copies of a map that share the crowd.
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

    /// What the hero rode last.
    public int TempMountId;
}
