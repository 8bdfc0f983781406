namespace Willowgate;

/// The player's own state. Items, equipment and skills are added by the folders that own them.
public sealed partial class PlayerData
{
    /// Attributes by the ids of `AttributeDef`.
    public readonly Dictionary<int, int> baseAttr = [];
    public readonly GamePlayerInfo m_info = new();

    public int m_coin, m_gold, m_yinliang;
    public int m_totalGold, m_vipLevel, m_honor, m_pkState, m_pkValue;
    public string m_leagueName = "";

    /// How many pets may be out at once.
    public int dogzCount;

    /// The last gain from recycling, and the bonus in it.
    public long changeCount, jiachengVal;

    /// The bonus of the first recharge.
    public int DoubleSingle { get; set; }

    public int GetByBaseDataId(int id) => baseAttr.GetValueOrDefault(id);
}

public partial class GameGlobalData
{
    MessageCharacterController? _selected;

    public PlayerData playerData { get; } = new();

    /// The hero's target, and his pet's.
    public MessageCharacterController? seleteCharacter => _selected.Live();
    public MessageCharacterController? m_pet_seleteChatacter;

    /// Tells those who follow the target when it is another one.
    public MessageCharacterController? mSeleteCharacter
    {
        get => seleteCharacter;
        set
        {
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
}

public partial class EventDeleManager
{
    /// The hero's target is another one, or none.
    public Action<MessageCharacterController?>? characterControllerEvent;

    /// The player's properties have changed; his money has.
    public Action<PlayerData>? playerDataEvent, player_data;

    /// Somebody plays a gesture, or ends one.
    public Action<gs2c_player_action_play>? gs2CPlayerActionPlayEvent;

    /// Something takes a moment: the bar fills, then this comes.
    public Action<Action>? progressPlay;
}
