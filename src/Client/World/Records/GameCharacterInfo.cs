namespace Willowgate;

/// A character's data from the server and the tables. Positions are cells, with the height in Y.
public partial class GameCharacterInfo : GameUnitBaseInfo
{
    /// The model of monsters without one, and of all monsters under the simple-monster setting.
    public const string default_monster_name = "Monster_103_DaoCaoRen";

    /// The server's id of the unit.
    public long m_ID;
    public OBJECT_TYPE m_objType;

    /// The row id of a monster, NPC or pet; for players the item id of their coat.
    public int m_configID;

    public string m_name = "", m_head = "";
    public CommonEnum.Career_Type m_career;
    public int m_sex, m_level, m_reinLev, m_jobLev, m_vipLevel;

    public int m_HP, m_maxHP, m_MP, m_maxMP;

    /// World units a second.
    public float m_speed;

    /// Bits of `GameDefaultSet`.
    public long m_state;

    /// The current cell, the target of the current move, and the target of the hero's last sent step.
    public Vector3 m_pos, m_next_pos, m_will_server_next_pos;

    /// The direction of the last movement.
    public Vector3 m_dir;

    // Model
    public string m_modelName = "";

    /// The unit's own model while a substitute is shown.
    public string m_older_modelName = "";
    public float m_scale = 1, m_radius = 0.2f, m_hight = 0.4f, m_nameoffset;
    public int m_fashionId, m_fashionWeaponId, m_mount, m_mountConfigID;
    public bool m_showFashion = true, m_showFashionWeapon = true;

    // Death and hits
    public int m_deadMusicID, m_hitMusicID;
    public string m_deadEffect = "";

    /// 0: the corpse stays; otherwise the death effect replaces it.
    public int m_deadType;

    /// Ten-thousandths by which another player's casts are shorter.
    public int m_attackSpeed_add;

    // Camp, guild and owner
    public int m_camp, m_pkState, m_pkValue, m_leagueRole;
    public string m_leagueName = "", petOwnerName = "";
    public long masterId;

    // Titles and scores
    public int m_titleID, m_rankTitleID, m_funcTitleID, m_honor, m_fightIngcapacity;
    public bool isHaveKuangbaoTitle, isDonated;

    /// The buff that is the player's companion; 0 = none.
    public float curBuff;

    // Gestures
    public int roleActionId;
    public long roleActionPLayerId;

    // Used for the hero only
    public float base_speed;
    public int blessingVal, m_totalGold, recycleEquipAttr, restKFMoBiaTime, restMoBiaTime;
    public long m_roleCreateTime;
    public bool isBuyGiftPakage, isRefuseFriendReq;
    public readonly List<int> buyiedGiftPakage = [];

    /// The row of `Attribute_summaryDef` that the hero has reached, by growth line.
    public readonly Dictionary<int, int> npcFuncUpLevFunIds = [];

    /// The loot that is being picked up.
    public Vector3 m_pick_pos;
}

/// The record that every character has.
public sealed partial class GamePlayerInfo : GameCharacterInfo
{
    public long m_exp;
    public int m_weaponConfigID, m_weaponStrong, m_weaponStart, m_wings, m_wingValue;

    /// The server's attack speed, the milliseconds that it takes off a cast, and the animation speed.
    public int m_attackSpeed;
    public float m_attackSpeedPer = 1, m_animationSpeed = 1;

    public bool m_bInSafeArea;
    public int m_killBossCount;

    /// -1 = without limit.
    public long m_restReliveTime = -1;
}
