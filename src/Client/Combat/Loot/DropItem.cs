namespace Willowgate;

/// <summary>One piece of loot on the ground.</summary>
public sealed class DropItem(long serverId, Cell cell, int itemId, long ownerId)
{
    const string RedTag = "[DC143C]";

    static readonly string[] s_colourTags = ["[E2E2E2]", "[E2E2E2]", "[09E127]", "[0F89E8]", "[B845E3]", "[E8DB0F]", "[EFAE23]"];

    public long m_serverID => serverId;
    public long m_ownerId => ownerId;
    public int ItemID => itemId;
    public Cell Pos => cell;
    public ItemDef? itemDef { get; } = ItemDefManager.GetDataByID(itemId);

    /// <summary>Runs while the piece is reserved for its owner.</summary>
    internal TimeTask? Protection { get; set; }

    public bool isCanPickUp => Protection is null;

    /// <summary>The player has been told that it is protected.</summary>
    internal bool isShowedTip { get; set; }

    /// <summary>The player leaves items of this kind lying.</summary>
    public bool IsExcluded { get; internal set; }

    /// <summary>Null without a row or a template.</summary>
    internal DropItemMeshController? View { get; set; }

    /// <summary>It belongs to nobody, to the hero or to his team.</summary>
    public bool CanPickInfo => ownerId == 0 || ownerId == Helpers.PlayerInfo.m_ID || Relations.instance.Team().Contains(ownerId);

    public string ColouredName => itemDef is not { } row ? ""
        : SystemSettingManager.instance.dic_redNameItem.Contains(itemId) ? $"{RedTag}{row.m_name}[-]"
        : Helpers.instance.GetStringByQuality(row.m_name, row.m_quality, 0, 0);

    public static string SwitchColorIndex(int index) => s_colourTags.ElementAtOrDefault(index) ?? "[F63939]";
}
