namespace Willowgate;

/// <summary>A character's data from the server and the tables. Positions are cells, with the height in Y.</summary>
public partial class GameCharacterInfo : GameUnitBaseInfo
{
    /// <summary>The model of monsters without one, and of all monsters under the simple-monster setting.</summary>
    public const string default_monster_name = "Monster_103_DaoCaoRen";

    /// <summary>The server's id of the unit.</summary>
    public long m_ID;
    public OBJECT_TYPE m_objType;

    /// <summary>The row id of a monster, NPC or pet; for players the item id of their coat.</summary>
    public int m_configID;

    public string m_name = "", m_head = "";
    public CommonEnum.Career_Type m_career;
    public int m_sex, m_level, m_reinLev, m_jobLev, m_vipLevel;

    public int m_HP, m_maxHP, m_MP, m_maxMP;

    /// <summary>World units a second.</summary>
    public float m_speed;

    /// <summary>Bits of `GameDefaultSet`.</summary>
    public long m_state;

    /// <summary>The current cell, the target of the current move, and the target of the hero's last sent step.</summary>
    public Vector3 m_pos, m_next_pos, m_will_server_next_pos;

    /// <summary>The direction of the last movement.</summary>
    public Vector3 m_dir;

    // Model
    public string m_modelName = "";

    /// <summary>The unit's own model while a substitute is shown.</summary>
    public string m_older_modelName = "";
    public float m_scale = 1, m_radius = 0.2f, m_hight = 0.4f, m_nameoffset;
    public int m_fashionId, m_fashionWeaponId, m_mount, m_mountConfigID;
    public bool m_showFashion = true, m_showFashionWeapon = true;

    // Death and hits
    public int m_deadMusicID, m_hitMusicID;
    public string m_deadEffect = "";

    /// <summary>0: the corpse stays; otherwise the death effect replaces it.</summary>
    public int m_deadType;

    /// <summary>Ten-thousandths by which another player's casts are shorter.</summary>
    public int m_attackSpeed_add;

    // Camp, guild and owner
    public int m_camp, m_pkState, m_pkValue, m_leagueRole;
    public string m_leagueName = "", petOwnerName = "";
    public long masterId;

    // Titles and scores
    public int m_titleID, m_rankTitleID, m_funcTitleID, m_honor, m_fightIngcapacity;
    public bool isHaveKuangbaoTitle, isDonated;

    /// <summary>The buff that is the player's companion; 0 = none.</summary>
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

    /// <summary>The row of `Attribute_summaryDef` that the hero has reached, by growth line.</summary>
    public readonly Dictionary<int, int> npcFuncUpLevFunIds = [];

    /// <summary>The loot that is being picked up.</summary>
    public Vector3 m_pick_pos;
}

/// <summary>The record that every character has.</summary>
public sealed partial class GamePlayerInfo : GameCharacterInfo
{
    public long m_exp;
    public int m_weaponConfigID, m_weaponStrong, m_weaponStart, m_wings, m_wingValue;

    /// <summary>The server's attack speed.</summary>
    public int m_attackSpeed;

    /// <summary>The milliseconds that the attack speed takes off a cast, and the animation speed.</summary>
    public float m_attackSpeedPer = 1, m_animationSpeed = 1;

    public bool m_bInSafeArea;
    public int m_killBossCount;

    /// <summary>-1 = without limit.</summary>
    public long m_restReliveTime = -1;
}
