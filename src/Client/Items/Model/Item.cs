namespace Willowgate;

/// <summary>One item: its table row, and what the server says about this copy. Without a row it keeps the
/// server's values and is empty otherwise.</summary>
public sealed partial class Item : IComparable<Item>
{
    const int StoredValueDetail = 13;

    static readonly ItemDef s_noRow = new();

    readonly ItemDef _row;

    /// <summary>An item that the player does not own, to show in a reward, a shop or a tip.</summary>
    public Item(int id, int number = 0)
    {
        ItemID = id;
        Count = new(number);
        info = ItemDefManager.GetDataByID(id);
        if (info is null)
            Log.Error($"物品配置表错误:{id}");
        _row = info ?? s_noRow;
        GetItemType = (ITEM_TYPE)_row.m_type;
        Param1 = _row.m_param1;
        Param2 = _row.m_param2;
        Param3 = _row.m_param3;
        Param4 = _row.m_param4;
        Param5 = _row.m_param5;
        if (IsEquipment)
            ReadRowAttributes();
    }

    public Item(item_info wire) : this(wire.item_id, wire.count)
    {
        if (info is null)
            GetItemType = (ITEM_TYPE)wire.type;
        ID = wire.id;
        PackagePos = wire.index;
        Bind = wire.bind;
        mapId = wire.map_id;
        source = wire.source;
        roleName = wire.player_name;
        createTime = wire.time;
        m_strongLevel = wire.strong_level;
        Endure = wire.endure;
        LuckValue = wire.lucky;
        ExpireTime = wire.expire_time;
        if (!IsEquipment)
            return;
        AnalysisItemAttributeByMsg(wire);
        SetStars(wire.rise_star);
    }

    /// <summary>The server's instance id; 0 for an item that is only shown.</summary>
    public long ID { get; private set; }
    public int ItemID { get; }
    public ItemDef? info { get; }
    public ITEM_TYPE GetItemType { get; }
    public bool IsEquipment => GetItemType == ITEM_TYPE.EQUIP_ITEM;

    /// <summary>It fills up: `LuckValue` is what it holds, `Param1` what it needs.</summary>
    public bool IsStoredValue => GetItemType == ITEM_TYPE.EXPEND_ITEM && detailtype == StoredValueDetail;

    public Counter Count { get; set; }
    public int Number => Count.number;
    public int PackagePos { get; set; }

    /// <summary>1 when it cannot be traded.</summary>
    public int Bind { get; set; }
    public int LuckValue { get; set; }
    public int Endure { get; }
    public int ExpireTime { get; }
    public int m_strongLevel { get; private set; }

    /// <summary>The map on which it was made.</summary>
    public long mapId { get; }

    /// <summary>How it was made: 1 system, 2 synthesis, 3 drop.</summary>
    public long source { get; }

    /// <summary>By whom it was made.</summary>
    public string roleName { get; } = "";

    /// <summary>When it was made.</summary>
    public long createTime { get; }

    public string Name => _row.m_name;
    public string Icon => _row.m_bagicon;
    public int Quality => _row.m_quality;
    public int detailtype => _row.m_detailtype;
    public int IfUse => _row.m_ifuse;
    public int UseType => _row.m_usetype;
    public int UseLevel => _row.m_uselevel;

    /// <summary>The rebirth level that it needs; 0 for none.</summary>
    public int EquipLevel => _row.m_equip_level;
    public int UseCareer => _row.m_usecareer;

    /// <summary>0 for either, else the sex plus 1.</summary>
    public int Sex => _row.m_sex;

    /// <summary>The `EquipPart` on which it is worn.</summary>
    public int Equipment => _row.m_equipment;
    public string EquipMesh => _row.m_equipMesh;
    public int Overlaycnt => _row.m_overlaycnt;
    public int CanQuickUse => _row.m_canquickuse;
    public int Autodrink => _row.m_drink_medicine;
    public int Inlaylevel => _row.m_inlay_level;
    public int CanSele => _row.m_cansale;
    public int CanShow => _row.m_canShow;
    public int SellType => _row.m_selltype;
    public int SellValue => _row.m_sellprice;
    public int BuyType => _row.m_buytype;
    public int BuyValue => _row.m_buyprice;
    public int Param1 { get; set; }
    public int Param2 { get; set; }
    public int Param3 { get; set; }
    public int Param4 { get; set; }
    public int Param5 { get; set; }

    public List<Stone_Item_Info> GetStone_Item_Info { get; } = [];
    public bool CanBeAuctioned => Bind != 1 && CanSele != 0 && AuctionDefManager.GetDataByID(ItemID) is not null;

    public bool IsFashion => detailtype == (int)ITEM_DETAIL_TYPE.FashionItem;

    /// <summary>Kinds that have no tip of their own get that of equipment, with its buttons.</summary>
    public bool HasEquipmentTip => IsEquipment || GetItemType is ITEM_TYPE.NONE or ITEM_TYPE.HONOR_ITEM or ITEM_TYPE.ALL_ITEM;

    public bool CanComponentGem => Number > 2;

    /// <summary>The name in the colour of its quality, with its marks.</summary>
    public string ColouredName => Helpers.instance.GetStringByQuality(Name, Quality, RandomAttribute.Count, EquipStart);

    /// <summary>A gem has one description for each career.</summary>
    public string Description
    {
        get
        {
            string text = _row.m_description.Replace("/n", "\n", StringComparison.Ordinal);
            return GetItemType == ITEM_TYPE.GEM_ITEM
                ? text.Split(';').ElementAtOrDefault((int)Helpers.PlayerInfo.m_career - 1) ?? text
                : text;
        }
    }

    public static bool IsLevOK(Item item) =>
        item.EquipLevel < 1 ? Helpers.level >= item.UseLevel : Helpers.PlayerInfo.m_reinLev >= item.EquipLevel;

    /// <summary>Returns by how much the count has changed.</summary>
    public int ItemChangeValue(change_value change)
    {
        if ((ItemChange)change.type is not (ItemChange.Count or ItemChange.QuietCount))
            return 0;
        int before = Number;
        Count = new((int)Math.Clamp(change.value, 0, int.MaxValue));
        return Number - before;
    }

    public void ItemLuckChangeValue(gs2c_item_lucky message)
    {
        LuckValue = message.lucky;
        UIEventManager.instance.OnEvent(UIEventEnum.ItemLuckChanged);
    }

    public void SetStrongLevel(int level) => m_strongLevel = level;
    public void ResetID(long id) => ID = id;

    /// <summary>Empties a socket.</summary>
    public void RecastItemStone(int hole, int type)
    {
        for (int i = 0; i < GetStone_Item_Info.Count; i++)
            if (GetStone_Item_Info[i].hole_id == hole)
                GetStone_Item_Info[i] = new(hole, type, 0, 0);
    }

    /// <summary>The higher item id first.</summary>
    public int CompareTo(Item? other) => other?.ItemID.CompareTo(ItemID) ?? -1;
}
