namespace Willowgate;

/// What the server has told of a character, and what the tables add. Places are cells, with the height in Y.
public partial class GameCharacterInfo : GameUnitBaseInfo
{
    /// Stands in for every monster while their own figures are switched off, and for those without one.
    public const string default_monster_name = "Monster_103_DaoCaoRen";

    /// The server's id, by which everybody finds the unit.
    public long m_ID;
    public OBJECT_TYPE m_objType;

    /// The row behind the unit: a monster's, an NPC's or a pet's own; of players the coat they wear.
    public int m_configID;

    public string m_name = "", m_head = "";
    public CommonEnum.Career_Type m_career;
    public int m_sex, m_level, m_reinLev, m_jobLev, m_vipLevel;

    public int m_HP, m_maxHP, m_MP, m_maxMP;

    /// World units a second.
    public float m_speed;

    /// Bits of `GameDefaultSet`.
    public long m_state;

    /// Where it stands; where its present move ends; where the hero will say that his next one ends.
    public Vector3 m_pos, m_next_pos, m_will_server_next_pos;

    /// The way that it went last.
    public Vector3 m_dir;

    // The figure
    public string m_modelName = "";

    /// The figure that belongs to it while another one stands in.
    public string m_older_modelName = "";
    public float m_scale = 1, m_radius = 0.2f, m_hight = 0.4f, m_nameoffset;
    public int m_fashionId, m_fashionWeaponId, m_mount, m_mountConfigID;
    public bool m_showFashion = true, m_showFashionWeapon = true;
    public ChibangDef? chi_bang_mount;

    // Death and blows
    public int m_deadMusicID, m_hitMusicID;
    public string m_deadEffect = "";

    /// 0: the body stays; else it gives way to the effect.
    public int m_deadType;

    /// Ten-thousandths by which another player's casts are shorter.
    public int m_attackSpeed_add;

    // Who it belongs to
    public int m_camp, m_pkState, m_pkValue, m_leagueRole;
    public string m_leagueName = "", petOwnerName = "";
    public long masterId;

    // Honours
    public int m_titleID, m_rankTitleID, m_funcTitleID, m_honor, m_fightIngcapacity;
    public bool isHaveKuangbaoTitle, isDonated;

    /// The buff that is the player's companion; 0 = none.
    public float curBuff;

    // What they do with others
    public int roleActionId;
    public long roleActionPLayerId;

    // Told of the hero alone
    public float base_speed;
    public int blessingVal, m_totalGold, recycleEquipAttr, restKFMoBiaTime, restMoBiaTime;
    public long m_roleCreateTime;
    public bool isBuyGiftPakage, isRefuseFriendReq;
    public readonly List<int> buyiedGiftPakage = [];

    /// The level of each service of the NPCs.
    public readonly Dictionary<int, int> npcFuncUpLevFunIds = [];

    /// The loot that is being fetched.
    public Vector3 m_pick_pos;
}

/// The record that every character has.
public sealed partial class GamePlayerInfo : GameCharacterInfo
{
    public long m_exp;
    public int m_weaponConfigID, m_weaponStrong, m_weaponStart, m_wings, m_wingValue;

    /// Speed of attack as the server counts it; what it takes from a cast, in milliseconds; how fast the clips run.
    public int m_attackSpeed;
    public float m_attackSpeedPer = 1, m_animationSpeed = 1;

    public bool m_bInSafeArea;
    public int m_killBossCount;

    /// -1 = without limit.
    public long m_restReliveTime = -1;
}
