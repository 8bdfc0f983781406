namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The server has switched automatic picking up on or off.</summary>
    public static readonly UIEvent AutoPickChanged = new(13020);
}

/// <summary>The loot on the ground, and picking it up.</summary>
public sealed class DropItemManager : RoleStore<DropItemManager>
{
    const int RangeAttribute = (int)Attribute_Type.Pick_Radius, RangeAttributeOffset = 2, DefaultRange = 1;
    const float StandSeconds = 0.2f, DoubleTapSeconds = 1;

    readonly int[] noautoPickMapId =
        [.. Cells.Numbers(GlobalVariableDefManager.GetDataByID(1)?.m_pet_not_pick_radius_mapid ?? "").SelectMany(static entry => entry)];
    readonly List<DropItem> _chosen = [];
    readonly HashSet<int> _reportedItems = [];

    DropRoot? _root;
    (long Role, bool IsOn)? _switch;
    (int Attribute, float Cells)? _rangeSet;
    (DropItem? Piece, double Time) _lastTap;
    Cell _checkedCell;
    float _checkedRange, _standSeconds;
    bool _isCheckDue, _haveListsChanged;

    public DropItemManager()
    {
        Listen(UIEventEnum.addNoPickUpItem, OnListsChanged);
        Listen(UIEventEnum.removeNoPickUpItem, OnListsChanged);
        Listen(UIEventEnum.ItemTypeMarked, OnListsChanged);
        Listen(UIEventEnum.BagChanged, RequestCheck);
        Listen(UIEventEnum.LootTapped, OnTapped);
        Listen(UIEventEnum.FightingPower, _ => ForgetOldRange());
    }

    /// <summary>By server id.</summary>
    public Dictionary<long, DropItem> Dic { get; } = [];

    /// <summary>Counts up whenever loot has come or has become free to take.</summary>
    internal int Arrivals { get; private set; }

    /// <summary>The player's switch for picking up. The preference under the role's id is 0 for on.</summary>
    public bool AutoPick
    {
        get
        {
            long role = Helpers.PlayerInfo.m_ID;
            if (_switch?.Role != role)
                _switch = (role, Prefs.Int($"{role}") is 0 or -1);
            return _switch.Value.IsOn;
        }
        set
        {
            _switch = (Helpers.PlayerInfo.m_ID, value);
            Prefs.Set($"{Helpers.PlayerInfo.m_ID}", value ? 0 : 1);
            RequestCheck();
        }
    }

    /// <summary>The pick-up range in cells. A value that is set holds until the hero's attribute changes.</summary>
    public float pickUpVal
    {
        get => _rangeSet?.Cells ?? Math.Max(Attribute - RangeAttributeOffset, 0);
        set => _rangeSet = (Attribute, value);
    }

    public bool IsAutoPickRange => Array.IndexOf(noautoPickMapId, GameGlobalData.instance.mapData.m_mapID) < 0;

    /// <summary>The range on this map.</summary>
    public float curPickVal => IsAutoPickRange && !Helpers.instance.CannotShowPetMap ? pickUpVal : 0;

    /// <summary>The hero owns a companion.</summary>
    public bool IsPickDelay => GraceBaseInfo.All.Any(static kind => MainCharacterBuffs.instance.HaveBuff(kind.id));

    /// <summary>A server need not send it.</summary>
    static int Attribute => Helpers.playerData.baseAttr.GetValueOrDefault(RangeAttribute, DefaultRange + RangeAttributeOffset);

    public DropItem? Get(long id) => Dic.GetValueOrDefault(id);

    public void Add(long id, Cell cell, int itemId, long ownerId, int protectionSeconds)
    {
        if (Dic.ContainsKey(id))
            return;
        var piece = Dic[id] =
            new(id, cell, itemId, ownerId) { IsExcluded = SystemSettingManager.instance.dic_noAutoPickup.Contains(itemId) };
        if (piece.itemDef is null)
        {
            if (_reportedItems.Add(itemId))
                Log.Warn($"The loot {itemId} has no item row.");
            return;
        }
        if (!piece.CanPickInfo && protectionSeconds > 0)
            piece.Protection = TimeTaskManager.instance.AddTask(_ => EndProtection(piece), protectionSeconds, null);
        _root = _root.Live() ?? new SceneObject(nameof(DropRoot)).Add<DropRoot>();
        _root.Show(piece);
        OnArrival();
    }

    public void Del(long id)
    {
        if (!Dic.Remove(id, out var piece))
            return;
        TimeTaskManager.instance.RemoveTask(piece.Protection);
        _root.Live()?.Hide(piece);
    }

    public void Clear()
    {
        foreach (var piece in Dic.Values)
            TimeTaskManager.instance.RemoveTask(piece.Protection);
        Dic.Clear();
        _root.Live()?.Owner.Destroy();
        _root = null;
    }

    /// <summary>Asks for all that the hero may take where he stands.</summary>
    public void ClinetCheckPickItems()
    {
        if (MainCharacter.instance?.controller is not { } hero)
            return;
        (_checkedCell, _checkedRange) = (hero.At, pickUpVal);
        _isCheckDue = false;
        float range = curPickVal;
        PickUp.Choose(Dic, hero.At, range, PickUp.InBag, _chosen);
        Request(_chosen);
        if (range == 0 && !AutoRealize.instance.AutoPickup)
            TellOfProtection(hero.At);
    }

    /// <summary>Each frame: a hero who has stood for a moment picks up, and again only when something has changed.</summary>
    internal void Tick(MainCharacterController hero)
    {
        if (_haveListsChanged)
            ApplyLists();
        _standSeconds = hero.Next is null && !hero.mDead ? _standSeconds + Clock.Delta : 0;
        if (Dic.Count > 0 && _standSeconds > StandSeconds && (_isCheckDue || hero.At != _checkedCell || pickUpVal != _checkedRange)
            && AutoPick)
            ClinetCheckPickItems();
    }

    protected override void OnDropped() => Clear();

    /// <summary>The pieces vanish at once, whatever the server decides, so none is asked for twice.</summary>
    void Request(List<DropItem> pieces)
    {
        if (pieces.Count == 0)
            return;
        var request = new c2gs_pick_up_item();
        foreach (var piece in pieces)
        {
            request.item_id.Add(piece.m_serverID);
            Del(piece.m_serverID);
        }
        GatewayClient.Inst.Send(request);
    }

    void TellOfProtection(Cell cell)
    {
        foreach (var piece in Dic.Values)
            if (piece is { isCanPickUp: false, isShowedTip: false, IsExcluded: false } && piece.Pos == cell)
            {
                piece.isShowedTip = true;
                UIMessageNew.AddString("此物品在保护期内，无法拾取!");
            }
    }

    /// <summary>A double tap takes an excluded piece from under the hero's feet. It lies there until the server takes it away.</summary>
    void OnTapped(SceneObject icon)
    {
        var piece = Dic.Values.FirstOrDefault(piece => piece.View?.IsIcon(icon) == true);
        bool isSecond = piece == _lastTap.Piece && Clock.Real - _lastTap.Time <= DoubleTapSeconds;
        _lastTap = (piece, Clock.Real);
        if (isSecond && piece is { isCanPickUp: true, itemDef: { } row } && piece.Pos == MainCharacter.instance?.controller.At
            && !Helpers.TypeBagIsFull(row.m_id, 1, (ITEM_TYPE)row.m_type, tip: true))
        {
            _lastTap = default;
            GatewayClient.Inst.Send(new c2gs_pick_up_item { item_id = { piece.m_serverID } });
        }
    }

    void ForgetOldRange()
    {
        if (_rangeSet?.Attribute != Attribute)
            _rangeSet = null;
    }

    void EndProtection(DropItem piece)
    {
        piece.Protection = null;
        OnArrival();
    }

    void OnArrival()
    {
        Arrivals++;
        RequestCheck();
    }

    void RequestCheck() => _isCheckDue = true;

    /// <summary>A whole type raises one event for each of its items.</summary>
    void OnListsChanged() => _haveListsChanged = true;

    void ApplyLists()
    {
        _haveListsChanged = false;
        foreach (var piece in Dic.Values)
            piece.IsExcluded = SystemSettingManager.instance.dic_noAutoPickup.Contains(piece.ItemID);
        _root.Live()?.Refresh();
        OnArrival();
    }

    /// <summary>A refused piece stays hidden, but for one that he has tapped.</summary>
    [MessageHandler]
    static void Processergs2c_pick_up_item(gs2c_pick_up_item message) { }
}

sealed class CombatLootFeature : IFeature
{
    public void Register()
    {
        WorldMessages.LootSeen += static message =>
        {
            var place = Vector3SCChange.S2C(message.x, message.y, 0);
            DropItemManager.instance.Add(message.id, new((int)place.X, (int)place.Z), message.item_data_id, message.owner_id,
                message.number);
        };
        WorldMessages.LootGone += static id => DropItemManager.instance.Del(id);
        SceneHelper.At(Stage.Clear, static () => DropItemManager.instance.Clear());
        WorldReset.Register(ResetStep.Units, static () => DropItemManager.instance.Clear());
        AutoSteps.instance.Upkeep += static () => DropItemManager.instance.Tick(MainCharacter.instance!.controller);
    }
}
