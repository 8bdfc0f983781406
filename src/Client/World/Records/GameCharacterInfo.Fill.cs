namespace Willowgate;

/// <summary>Fills the record from the server's message and the unit's table row.</summary>
public partial class GameCharacterInfo
{
    const float PlayerHeight = 1.2f, PlayerRadius = 0.3f;

    /// <summary>The entries of a `grade` list, in both messages that have one.</summary>
    static readonly Dictionary<GradeEntry, Action<GameCharacterInfo, int>> s_entries = new()
    {
        [GradeEntry.Rank] = static (info, value) => info.m_jobLev = value,
        [GradeEntry.HasBoughtPack] = static (info, value) => info.isBuyGiftPakage = value > 0,
        [GradeEntry.Rage] = static (info, value) => info.isHaveKuangbaoTitle = value == 1,
        [GradeEntry.RecyclingBonus] = static (info, value) => info.recycleEquipAttr = value,
        [GradeEntry.Companion] = static (info, value) => info.curBuff = value,
        [GradeEntry.RankTitle] = static (info, value) => info.m_rankTitleID = value,
        [GradeEntry.FunctionTitle] = static (info, value) => info.m_funcTitleID = value,
        [GradeEntry.HasDonated] = static (info, value) => info.isDonated = value == 1,
    };

    static readonly Dictionary<GradeEntry, Action<GameCharacterInfo, int>> s_othersEntries = new()
    {
        [GradeEntry.FashionWeapon] = static (info, value) => info.m_fashionWeaponId = value,
        [GradeEntry.RoleAction] = static (info, value) => info.roleActionId = value,
        [GradeEntry.AttackSpeed] = static (info, value) => info.m_attackSpeed_add = value,
    };

    static readonly Dictionary<GradeEntry, Action<GameCharacterInfo, int>> s_ownEntries = new()
    {
        [GradeEntry.ServiceRow] = SetService,
        [GradeEntry.Mount] = static (info, value) => info.m_mount = value,
        [GradeEntry.RiddenMount] = static (info, value) => info.m_mountConfigID = value,
        [GradeEntry.RunningSpeed] = static (info, value) => info.base_speed = value * 0.1f,
        [GradeEntry.BoughtPack] = static (info, value) =>
        {
            info.buyiedGiftPakage.Add(value);
            UIEventManager.instance.OnEvent(UIEventEnum.GiftPackBought);
        },
        [GradeEntry.Blessing] = static (info, value) => info.blessingVal = value,
        [GradeEntry.WorshipsLeft] = static (info, value) => info.restMoBiaTime = value,
        [GradeEntry.CrossServerWorshipsLeft] = static (info, value) => info.restKFMoBiaTime = value,
        [GradeEntry.RefusesFriendRequests] = static (info, value) => info.isRefuseFriendReq = value == 1,
    };

    static void SetService(GameCharacterInfo info, int value)
    {
        if (Attribute_summaryDefManager.GetDataByID(value) is { } row)
            info.npcFuncUpLevFunIds[row.m_tipy] = value;
        else
            Log.Error($"Attribute_summaryDef为空 id === {value}");
    }

    void Apply(List<properity> entries, Dictionary<GradeEntry, Action<GameCharacterInfo, int>> more)
    {
        foreach (var entry in entries)
            if (s_entries.TryGetValue((GradeEntry)entry.id, out var set) || more.TryGetValue((GradeEntry)entry.id, out set))
                set(this, entry.value);
    }

    static Vector3 Place(int x, int y, int z) => Vector3SCChange.S2C(x, y, z);

    /// <summary>Conditions are sent as 32 bits here; the highest is not a sign bit.</summary>
    static long Bits(int state) => (uint)state;

    public virtual void SetInfo(gs2c_look_info_player message)
    {
        m_objType = OBJECT_TYPE.NTYPE_PLAYER;
        m_ID = message.id;
        m_name = message.name;
        m_configID = message.coat;
        m_fashionId = message.fashion;
        m_career = (CommonEnum.Career_Type)(message.value_flags & 3);
        m_sex = message.value_flags >> 2 & 1;
        m_reinLev = message.reinLev;
        Apply(message.grade, s_othersEntries);
        roleActionPLayerId = message.action_other_id;
        (m_leagueName, m_leagueRole) = (message.leaguename, message.leaguerole);
        m_HP = message.hp;
        m_maxHP = message.hpmax;
        m_MP = message.mp;
        m_maxMP = message.mpmax;
        m_speed = message.move_speed * 0.01f;
        if (m_speed > 100)
            m_speed *= 0.01f;
        m_fightIngcapacity = message.fightingcapacity;
        m_vipLevel = message.viplevel;
        m_level = message.level;
        m_pos = Place(message.x, message.y, message.z);
        m_state = message.charstate;
        m_pkValue = message.pk;
        m_camp = message.camp;
        m_titleID = message.titleid;
        m_mountConfigID = message.mount;
        (m_hight, m_radius) = (PlayerHeight, PlayerRadius);
        Wear(m_fashionId != 0 ? m_fashionId : m_configID);
        if (LocallySaveFile.instance.IsOpenSimplePlayer)
            m_modelName = PlayerManager.GetDefaulModelName(m_career);
    }

    /// <summary>An item's model for that sex; rows name one for both, or "male;female". Empty when there is none.</summary>
    public static string ModelOf(int item, int sex)
    {
        string both = ItemDefManager.GetDataByID(item)?.m_equipMesh ?? "";
        string[] models = both.Split(';');
        return models.Length < 2 ? both : models[sex != 0 ? 0 : 1];
    }

    /// <summary>Uses a coat's model; an unknown id changes nothing.</summary>
    public void Wear(int coat)
    {
        if (ModelOf(coat, m_sex) is { Length: > 0 } model)
            m_modelName = m_older_modelName = model;
    }

    /// <summary>The player's own record.</summary>
    public virtual void SetInfo(gs2c_player_property message)
    {
        m_objType = OBJECT_TYPE.NTYPE_PLAYER;
        m_name = message.name;
        m_ID = message.player_id;
        m_level = message.level;
        m_speed = message.speed * 0.01f;
        m_vipLevel = message.vip_level;
        m_totalGold = message.total_gold;
        m_career = (CommonEnum.Career_Type)message.career;
        m_sex = message.sex;
        m_reinLev = message.reinLev;
        npcFuncUpLevFunIds.Clear();
        buyiedGiftPakage.Clear();
        Apply(message.grade, s_ownEntries);
        m_HP = message.hp;
        m_MP = message.mp;
        m_state = Bits(message.state);
        m_fightIngcapacity = message.fight;
        m_honor = message.honor;
        m_pkState = message.pk_state;
        m_pkValue = message.pk;
        m_camp = message.camp_id;
        m_leagueName = message.league_name;
        m_leagueRole = message.league_role;
        (m_titleID, m_roleCreateTime) = (message.title, message.create_time);
        (m_hight, m_radius) = (PlayerHeight, PlayerRadius);
        Wear(m_configID);
    }

    public void SetInfo(gs2c_look_info_monster message, bool is_show_default_monster)
    {
        m_objType = OBJECT_TYPE.NTYPE_MONSTER;
        (m_ID, m_configID) = (message.id, message.monster_data_id);
        m_HP = message.hp;
        m_maxHP = message.hpmax;
        m_MP = message.mp;
        m_maxMP = message.mpmax;
        m_speed = message.move_speed / 100f;
        m_pos = Place(message.x, message.y, message.z);
        m_state = Bits(message.charstate);
        if (MonsterPropertyDefManager.GetDataByID(m_configID) is not { } row)
            return;
        m_deadMusicID = row.m_deadMusicID;
        m_hitMusicID = row.m_hitMusicID;
        m_deadType = row.m_deadType;
        m_deadEffect = row.m_deadEffect;
        m_name = row.m_name;
        m_older_modelName = row.m_body_id;
        m_modelName = is_show_default_monster ? default_monster_name : row.m_body_id;
        m_head = row.m_head;
        m_radius = row.m_radius;
        m_hight = row.m_hight;
        m_nameoffset = row.m_nameOffset;
        m_level = row.m_level;
        m_scale = row.m_scale;
    }

    public void SetInfo(gs2c_look_info_pet message)
    {
        m_objType = OBJECT_TYPE.NTYPE_PET;
        m_ID = message.id;
        m_configID = message.data_id;
        m_name = message.name;
        masterId = message.master_id;
        m_HP = message.hp;
        m_maxHP = message.hp_max;
        m_MP = message.mp;
        m_maxMP = message.mp_max;
        m_level = message.level;
        m_speed = message.move_speed;
        m_pos = Place(message.x, message.y, 0);
        m_state = Bits(message.charstate);
        if (PetDefManager.GetDataByID(m_configID) is not { } row)
            return;
        m_deadMusicID = row.m_deadMusicID;
        m_hitMusicID = row.m_hitMusicID;
        m_modelName = row.m_body_id;
        m_head = row.m_head;
        m_radius = row.m_radius;
        m_hight = row.m_hight;
        m_nameoffset = row.m_nameOffset;
        m_scale = row.m_scale;
    }

    public void SetInfo(gs2c_look_info_npc message)
    {
        m_objType = OBJECT_TYPE.NTYPE_NPC;
        m_ID = message.id;
        m_configID = message.npc_data_id;
        m_pos = Place(message.x, message.y, message.z);
        (m_hight, m_radius) = (PlayerHeight, PlayerRadius);
        if (NpcDefManager.GetDataByID(m_configID) is not { } row)
        {
            Log.Error($"NpcDef has no row {m_configID}");
            return;
        }
        if (row.Service == NpcServices_Type.Npc_Gather)
            (m_hight, m_radius) = (0.5f, 0.35f);
        m_name = row.m_name;
        m_modelName = row.m_body_id;
        m_nameoffset = row.m_nameOffset;
        // A town's keeper shows the names of the town and of the guild that holds it.
        if (message.city_name.Length > 0 && message.league_name.Length > 0)
            (m_name, m_leagueName) = (message.city_name, message.league_name);
    }

    /// <summary>Copies the player's data into another record.</summary>
    public virtual void SetInfo(GamePlayerInfo other)
    {
        m_pos = other.m_pos;
        m_name = other.m_name;
        m_modelName = other.m_modelName;
        m_older_modelName = other.m_older_modelName;
        m_speed = other.m_speed;
        m_state = other.m_state;
        m_vipLevel = other.m_vipLevel;
        m_head = other.m_head;
        m_HP = other.m_HP;
        m_maxHP = other.m_maxHP;
        m_MP = other.m_MP;
        m_maxMP = other.m_maxMP;
        m_ID = other.m_ID;
        m_configID = other.m_configID;
        m_career = other.m_career;
        m_sex = other.m_sex;
        m_reinLev = other.m_reinLev;
        m_jobLev = other.m_jobLev;
        isHaveKuangbaoTitle = other.isHaveKuangbaoTitle;
        m_level = other.m_level;
        m_objType = other.m_objType;
        m_leagueName = other.m_leagueName;
        m_leagueRole = other.m_leagueRole;
        m_fashionWeaponId = other.m_fashionWeaponId;
        m_fightIngcapacity = other.m_fightIngcapacity;
        m_honor = other.m_honor;
        m_pkState = other.m_pkState;
        m_pkValue = other.m_pkValue;
        m_camp = other.m_camp;
        m_titleID = other.m_titleID;
        m_rankTitleID = other.m_rankTitleID;
        curBuff = other.curBuff;
        m_funcTitleID = other.m_funcTitleID;
        m_roleCreateTime = other.m_roleCreateTime;
        isDonated = other.isDonated;
        recycleEquipAttr = other.recycleEquipAttr;
        m_hight = other.m_hight;
        m_radius = other.m_radius;
    }
}

public partial class GamePlayerInfo
{
    const float DefaultAnimationSpeed = 1.5f;

    public override void SetInfo(gs2c_look_info_player message)
    {
        m_weaponConfigID = message.weapon;
        m_weaponStrong = message.weapon_strong;
        m_weaponStart = message.equip_star;
        m_wingValue = message.wing;
        m_attackSpeed = message.attack_speed;
        base.SetInfo(message);
        UpdateAttackSpeed();
    }

    public override void SetInfo(gs2c_player_property message)
    {
        m_wings = message.wing;
        m_wingValue = message.wing_value;
        m_exp = message.exp;
        base.SetInfo(message);
        UpdateAttackSpeed();
        UIEventManager.instance.OnEvent(UIEventEnum.PlayerDataFilled);
    }

    /// <summary>Recomputes the values derived from the attack speed.</summary>
    public void UpdateAttackSpeed()
    {
        m_attackSpeedPer = m_attackSpeed * Helpers.instance.SpDwindleBase;
        m_animationSpeed = DefaultAnimationSpeed;
    }

    public override void SetInfo(GamePlayerInfo other)
    {
        m_weaponConfigID = other.m_weaponConfigID;
        m_exp = other.m_exp;
        m_wings = other.m_wings;
        m_wingValue = other.m_wingValue;
        m_mount = other.m_mount;
        m_mountConfigID = other.m_mountConfigID;
        m_weaponStrong = other.m_weaponStrong;
        m_weaponStart = other.m_weaponStart;
        m_attackSpeed = other.m_attackSpeed;
        m_attackSpeedPer = other.m_attackSpeedPer;
        m_attackSpeed_add = other.m_attackSpeed_add;
        m_animationSpeed = Math.Max(other.m_animationSpeed, DefaultAnimationSpeed);
        base.SetInfo(other);
    }
}
