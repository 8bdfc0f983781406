namespace Willowgate;

/// <summary>The player's own state. Items, equipment and skills are added by the folders that own them.</summary>
public sealed partial class PlayerData
{
    const int MaxHealthId = (int)Attribute_Type.Max_Health, MaxManaId = (int)Attribute_Type.Max_Mana;
    const int AttackSpeedId = (int)Attribute_Type.Attack_Speed, PetLimitId = (int)Attribute_Type.Pet_Limit;

    /// <summary>Attributes by the ids of `AttributeDef`.</summary>
    public readonly Dictionary<int, int> baseAttr = [];
    public readonly GamePlayerInfo m_info = new();

    public int m_coin, m_gold, m_yinliang;
    public int m_totalGold, m_vipLevel, m_honor, m_pkState, m_pkValue;
    public string m_leagueName = "";

    /// <summary>How many pets may be out at once.</summary>
    public int dogzCount;

    /// <summary>The last gain from recycling, and the bonus in it.</summary>
    public long changeCount, jiachengVal;

    /// <summary>The countdown of a duel is over.</summary>
    public bool IsDuelOn { get; internal set; }

    /// <summary>The hero was dead already when he came to his map.</summary>
    internal bool HasArrivedDead { get; set; }

    /// <summary>The hero's conditions have changed since the window had the focus last.</summary>
    internal bool HasNewConditions { get; set; }

    /// <summary>A bit for each recharge option whose first bonus is used up.</summary>
    public int DoubleSingle { get; set; }

    /// <summary>Raised on entering the world, for skills, equipment and the rest of the message. The record is filled before the
    /// listeners run, and again after them.</summary>
    public static event Action<PlayerData, gs2c_player_property>? Entering;

    /// <summary>A property of the hero has changed: its code and value.</summary>
    public static event Action<int, long>? HeroPropertyChanged;

    public int GetByBaseDataId(int id) => baseAttr.GetValueOrDefault(id);

    public void Init(gs2c_player_property message)
    {
        foreach (var entry in message.base_properity)
            baseAttr.SetBounded(entry.id, entry.value);
        dogzCount = GetByBaseDataId(PetLimitId);
        ApplyAttributes();
        m_info.SetInfo(message);
        Entering?.Invoke(this, message);
        m_info.SetInfo(message);
        (m_gold, m_yinliang, m_coin) = (message.gold, message.diamond, message.coin);
        (m_vipLevel, m_totalGold, m_leagueName) = (message.vip_level, message.total_gold, message.league_name);
        (m_pkState, m_pkValue, m_honor) = (message.pk_state, message.pk, message.honor);
        UIEventManager.instance.OnEvent(UIEventEnum.FightingPower, m_info.m_fightIngcapacity);
        SceneEventManager.instance.OnEvent(SceneEventEnum.ShowPlayerTypeChange);
    }

    /// <summary>Copies the attributes that the record mirrors.</summary>
    void ApplyAttributes()
    {
        (m_info.m_maxHP, m_info.m_maxMP, m_info.m_attackSpeed) =
            (GetByBaseDataId(MaxHealthId), GetByBaseDataId(MaxManaId), GetByBaseDataId(AttackSpeedId));
        m_info.UpdateAttackSpeed();
    }

    public void ExpChange(long value, long addVal, int reason)
    {
        m_info.m_exp = value;
        UIEventManager.instance.OnEvent(UIEventEnum.ExperienceChanged, value, addVal, reason);
    }

    internal void RaisePropertyChanged(int code, long value, bool isQuiet)
    {
        switch ((Property_Type)code)
        {
            case Property_Type.TotalTreasure: m_totalGold = (int)value; break;
            case Property_Type.VipLevel: m_vipLevel = (int)value; break;
        }
        HeroPropertyChanged?.Invoke(code, value);
        if (!isQuiet)
            EventDeleManager.instance.playerDataEvent?.Invoke(this);
    }
}

public partial class GameGlobalData
{
    MessageCharacterController? _selected;

    public PlayerData playerData { get; } = new();

    partial void OnHeroPlaced(Vector3 cell) => playerData.m_info.m_pos = cell;

    /// <summary>The hero's target.</summary>
    public MessageCharacterController? seleteCharacter => _selected.Live();

    /// <summary>The target of the hero's pet.</summary>
    public MessageCharacterController? m_pet_seleteChatacter;

    /// <summary>The partner of a paired gesture, to whom the hero walks or with whom he plays it.</summary>
    public MessageCharacterController? m_intimate_contact_target;

    /// <summary>Setting another target raises `characterControllerEvent`. An invisible player is not selected:
    /// frame and ring would betray him.</summary>
    public MessageCharacterController? mSeleteCharacter
    {
        get => seleteCharacter;
        set
        {
            if (value is PlayerBase { mIsInvisible: true })
                return;
            bool isSame = value?.m_info.m_ID == _selected?.m_info.m_ID;
            _selected = value;
            if (!isSame)
                EventDeleManager.instance.characterControllerEvent?.Invoke(value);
        }
    }
}

public partial class Helpers
{
    public static PlayerData playerData => GameGlobalData.instance.playerData;

    /// <summary>The hero's record; it exists before the hero unit does.</summary>
    public static GamePlayerInfo PlayerInfo => playerData.m_info;
    public static int level => PlayerInfo.m_level;
    public int LuaPlayerCareer() => (int)PlayerInfo.m_career;
}

public partial class EventDeleManager
{
    /// <summary>The hero's target has changed; null for none.</summary>
    public Action<MessageCharacterController?>? characterControllerEvent;

    /// <summary>The player's properties have changed; the player's money has changed.</summary>
    public Action<PlayerData>? playerDataEvent, player_data;

    /// <summary>A player starts or ends a gesture.</summary>
    public Action<gs2c_player_action_play>? gs2CPlayerActionPlayEvent;

    /// <summary>Shows a progress bar and runs the action when it is full.</summary>
    public Action<Action>? progressPlay;
}
