using System.Globalization;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Items were added to those that are left on the ground, or "pick up all" was switched on.</summary>
    public static readonly UIEvent addNoPickUpItem = new(60017);

    /// <summary>Items were taken from those that are left on the ground, or the player has switched "pick up all" off.</summary>
    public static readonly UIEvent removeNoPickUpItem = new(60018);

    /// <summary>The list of items to decompose or to recycle has changed. It is the event that also tells of a removed bag item.</summary>
    public static UIEvent RecycleAddVal => BagItemRemoved;
}

/// <summary>Four lists of item ids for each role of the account: left on the ground, named in red, decomposed, recycled. Changes stay in
/// memory until `SetPicks`, `SetDecos` or `SaveAll`.</summary>
public sealed class SystemSettingManager : RoleStore<SystemSettingManager>
{
    /// <summary>The setting types.</summary>
    public const int NoPickup = 1, Decompose = 2, Recycle = 3;

    readonly Dictionary<long, List<int>> dic_noAutoPickupPlayers = [], dic_redNameItemPlayers = [], dic_autoDecoPlayers = [],
        dic_autoResycPlayers = [];

    public SystemSettingManager()
    {
        GetPicks();
        GetDecos();
    }

    public long curRoleID => Helpers.PlayerInfo.m_ID;

    public List<int> dic_noAutoPickup => OfRole(dic_noAutoPickupPlayers);
    public List<int> dic_redNameItem => OfRole(dic_redNameItemPlayers);
    public List<int> dic_autoDeco => OfRole(dic_autoDecoPlayers);
    public List<int> dic_autoResyc => OfRole(dic_autoResycPlayers);

    static LocallySaveFile Saved => LocallySaveFile.instance;

    /// <summary>Nothing when the role has left: the lists may be another account's by then.</summary>
    public static void SaveAll()
    {
        Existing?.SetPicks();
        Existing?.SetDecos();
    }

    public void GetPicks()
    {
        GetData(Saved.PickStr, dic_noAutoPickupPlayers);
        GetData(Saved.NameRedItemStr, dic_redNameItemPlayers);
    }

    public void GetDecos()
    {
        GetData(Saved.DecoItemStr, dic_autoDecoPlayers);
        GetData(Saved.ResycItemStr, dic_autoResycPlayers);
    }

    public void SetPicks()
    {
        Saved.PickStr = SaveData(dic_noAutoPickupPlayers);
        Saved.NameRedItemStr = SaveData(dic_redNameItemPlayers);
        Saved.Save();
    }

    public void SetDecos()
    {
        Saved.DecoItemStr = SaveData(dic_autoDecoPlayers);
        Saved.ResycItemStr = SaveData(dic_autoResycPlayers);
        Saved.Save();
    }

    public void AddItemInNoPick(int item, int settingType)
    {
        if (ListOf(settingType) is not { } list)
            return;
        bool isNew = AddOnce(list, item);
        if (settingType == NoPickup)
            SetPickupAll(false);
        else if (isNew)
            UIEventManager.instance.OnEvent(UIEventEnum.RecycleAddVal);
    }

    public void RemoveItemInNoPick(int item, int settingType)
    {
        if (ListOf(settingType) is not { } list)
            return;
        if (list.Remove(item))
            UIEventManager.instance.OnEvent(settingType == NoPickup ? UIEventEnum.removeNoPickUpItem : UIEventEnum.RecycleAddVal);
        if (settingType == NoPickup && list.Count == 0)
            SetPickupAll(true);
    }

    public void AddItemsInNoPickByType(int category, int settingType)
    {
        if (ItemsOf(category, settingType) is not { } items)
            return;
        foreach (int item in items)
            AddItemInNoPick(item, settingType);
        SetPickupAll(false);
    }

    public void RemoveItemsInNoPickByType(int category, int settingType)
    {
        if (ItemsOf(category, settingType) is not { } items)
            return;
        foreach (int item in items)
            RemoveItemInNoPick(item, settingType);
        UIEventManager.instance.OnEvent(UIEventEnum.removeNoPickUpItem);
    }

    /// <summary>A ticked item is picked up, decomposed or recycled.</summary>
    public bool IsTicked(int item, int settingType) => ListOf(settingType)?.Contains(item) == (settingType != NoPickup);

    public void ToggleTick(int item, int settingType)
    {
        if (ListOf(settingType)?.Contains(item) == true)
            RemoveItemInNoPick(item, settingType);
        else
            AddItemInNoPick(item, settingType);
    }

    /// <summary>The item's category in the table of that list; null when the table does not have it.</summary>
    public static int? TypeOf(int item, int settingType) =>
        settingType == NoPickup ? RecoveryDefManager.GetDataByID(item)?.m_type : Equip_recoverDefManager.GetDataByID(item)?.m_type1;

    public static IEnumerable<int> TypesOf(int settingType) =>
        settingType == NoPickup ? RecoveryDefManager.itemDropItem.Keys : Equip_recoverDefManager.itemDropItem.Keys;

    public void AddItemRedName(int item) => AddOnce(dic_redNameItem, item);
    public void RemoveItemRedName(int item) => dic_redNameItem.Remove(item);

    public void AddItemsRedNameByType(int category)
    {
        foreach (int item in ItemsOf(category, NoPickup) ?? [])
            AddItemRedName(item);
    }

    public void RemoveItemsRedNameByType(int category)
    {
        foreach (int item in ItemsOf(category, NoPickup) ?? [])
            RemoveItemRedName(item);
    }

    // An unknown category answers false.
    public bool IsAutoPickType(int category) => ItemsOf(category, NoPickup)?.All(dic_noAutoPickup.Contains) == false;
    public bool IsRedNameByType(int category) => ItemsOf(category, NoPickup)?.All(dic_redNameItem.Contains) == true;
    public bool IsAutoDescoType(int category) => ItemsOf(category, Decompose)?.Any(dic_autoDeco.Contains) == true;
    public bool IsAutoRecycType(int category) => ItemsOf(category, Recycle)?.Any(dic_autoResyc.Contains) == true;

    /// <summary>Reads "7,3;5;|9,11;": role, comma, items. Of two entries for one role the later counts; a damaged one is skipped.</summary>
    public static void GetData(string text, Dictionary<long, List<int>> lists)
    {
        foreach (string entry in text.Split('|', StringSplitOptions.RemoveEmptyEntries))
        {
            if (entry.Split(',') is [var first, var second] && long.TryParse(first, CultureInfo.InvariantCulture, out long role)
                && ReadItems(second) is { } items)
                lists[role] = items;
            else
                Log.Warn($"A stored item list is damaged and is skipped: \"{entry}\"");
        }
    }

    public static string SaveData(Dictionary<long, List<int>> lists) =>
        string.Join('|',
            lists.Where(static role => role.Value.Count > 0).Select(static role => $"{role.Key},{string.Join(';', role.Value)};"));

    static List<int>? ReadItems(string text)
    {
        List<int> items = [];
        foreach (string piece in text.Split(';', StringSplitOptions.RemoveEmptyEntries))
        {
            if (!int.TryParse(piece, CultureInfo.InvariantCulture, out int item))
                return null;
            AddOnce(items, item);
        }
        return items;
    }

    List<int> OfRole(Dictionary<long, List<int>> lists) => lists.TryGetValue(curRoleID, out var list) ? list : lists[curRoleID] = [];

    List<int>? ListOf(int settingType) => settingType switch
    {
        NoPickup => dic_noAutoPickup,
        Decompose => dic_autoDeco,
        Recycle => dic_autoResyc,
        _ => null,
    };

    public static IReadOnlyList<int>? ItemsOf(int category, int settingType) =>
        (settingType == NoPickup ? RecoveryDefManager.itemDropItem : Equip_recoverDefManager.itemDropItem).GetValueOrDefault(category);

    static bool AddOnce(List<int> list, int item)
    {
        if (list.Contains(item))
            return false;
        list.Add(item);
        return true;
    }

    static void SetPickupAll(bool on)
    {
        Saved.PickupAll = on;
        UIEventManager.instance.OnEvent(UIEventEnum.addNoPickUpItem);
    }
}
