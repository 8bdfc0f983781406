namespace Willowgate.PracticeServer;

/// <summary>What a role wears. Its attributes and its look follow; every change is sent to the client.</summary>
public sealed class WornItems : RoleState
{
    public const int CoatPart = (int)EquipPart.Clothe, WeaponPart = (int)EquipPart.Weapon;

    const int FirstSkillAttribute = 61, LastSkillAttribute = 64;

    static readonly EquipPart[] s_suitParts = [EquipPart.hat, EquipPart.Assistant, EquipPart.SurfaceMai, EquipPart.Cloak];

    static readonly int[] s_raisedBySuit = [Progress.MaxHealthId, .. Progress.AttackIds];

    readonly SortedDictionary<int, item_info> _parts = [];

    /// <summary>Something was put on or taken off that part.</summary>
    public event Action<int>? Changed;

    /// <summary>In the order of their parts; an item's `index` is its part.</summary>
    public IEnumerable<item_info> Items => _parts.Values;

    /// <summary>The role has been given its first equipment.</summary>
    internal bool IsFurnished { get; set; }

    public item_info? this[int part] => _parts.GetValueOrDefault(part);

    public item_info? Find(long instanceId) => Items.FirstOrDefault(item => item.id == instanceId);

    /// <summary>Whether the role has the level and career for an item; if not, the player is told.</summary>
    public static bool Suits(Session session, ItemDef row)
    {
        bool isOwnCareer = row.m_usecareer == 0 || row.m_usecareer == session.Of<Role>().Career;
        if (isOwnCareer && session.Of<Progress>().Level >= row.m_uselevel && session.Of<GrowthState>().Rebirth >= row.m_equip_level)
            return true;
        session.Tip(isOwnCareer ? "等级不足" : "职业不符");
        return false;
    }

    public static Equip_starDef? StarsOf(item_info item) => Equip_starDefManager.GetDataByID((int)item.rise_star);

    /// <summary>The row for so many stars on this item; null for 0 and above the top.</summary>
    public static Equip_starDef? StarRow(item_info item, int stars) =>
        Equip_starDefManager.getDataByType(EquipmentDefManager.GetDataByID(item.item_id)?.m_start_type ?? 0, stars);

    public static Equip_starDef? NextStarOf(item_info item) => StarRow(item, (StarsOf(item)?.m_lever ?? 0) + 1);

    /// <summary>Sets `base` to the attributes of the item's row and the rerolled ones.</summary>
    public static void RecountBase(item_info item)
    {
        var all = Attributes(EquipmentDefManager.GetDataByID(item.item_id)?.m_attr ?? "").Concat(item.rand);
        item.@base.Clear();
        item.@base.AddRange(all.GroupBy(entry => (entry.id, Skill: IsOfSkill(entry) ? entry.value : 0))
            .Select(same =>
                IsOfSkill(same.First()) ? same.First() : new properity { id = same.Key.id, value = same.Sum(entry => entry.value) }));
    }

    /// <summary>Puts an item that lies in no bag on its part, in place of what is there. `fromSlot` is where it came from.</summary>
    public void Wear(item_info item, int fromSlot = 0)
    {
        int part = Place(item);
        SendSurely(new gs2c_sync_equip_event
        {
            player_id = Session.Role, is_equip = 1, part = part, index = fromSlot,
            equip_data_id = item.item_id, id = item
        });
        OnChanged(part);
    }

    /// <summary>Returns what was worn there; it lies in no bag yet.</summary>
    public item_info? TakeOff(int part)
    {
        if (!_parts.Remove(part, out var item))
            return null;
        SendSurely(new gs2c_sync_equip_event { player_id = Session.Role, part = part, index = -1 });
        OnChanged(part);
        return item;
    }

    /// <summary>After a worn item has changed, or its attributes or stars.</summary>
    public void Recount()
    {
        Session.Of<Role>().Coat = this[CoatPart]?.item_id ?? 0;
        Session.Of<Role>().Weapon = this[WeaponPart]?.item_id ?? 0;
        var attributes = Items.SelectMany(item => item.@base.Concat(Attributes(StarsOf(item)?.m_rpg_add ?? "")));
        double suit = SuitPercent();
        Session.Of<Progress>().SetBonuses("equipment",
            attributes.Where(entry => !IsOfSkill(entry)).Select(entry => (entry.id, entry.value)),
            s_raisedBySuit.Select(id => (id, suit)));
        var skillDamages = attributes.Where(entry => entry.id == SkillBook.DamageAttribute);
        Session.Of<SkillBook>().SetDamageBonus("equipment", skillDamages.Select(entry => (entry.value, entry.value2)));
    }

    /// <summary>What the four god pieces add together, by the lowest of their levels; 0 while one is missing.</summary>
    double SuitPercent()
    {
        var pieces = s_suitParts.Select(part => ItemDefManager.GetDataByID(this[(int)part]?.item_id ?? 0)).OfType<ItemDef>().ToList();
        int level = pieces.Count < s_suitParts.Length ? 0 : pieces.Min(piece => piece.m_uselevel);
        var steps = Cells.Numbers(GlobalVariableDefManager.GetDataByID(1)?.m_shenqi_taozhuang ?? "", least: 2);
        return (Array.Find(steps, step => step[0] == level)?[1] ?? 0) / 100.0;
    }

    /// <summary>Without telling the client.</summary>
    internal int Place(item_info item)
    {
        item.index = ItemDefManager.GetDataByID(item.item_id)?.m_equipment ?? 0;
        _parts[item.index] = item;
        return item.index;
    }

    void OnChanged(int part)
    {
        Recount();
        Changed?.Invoke(part);
    }

    static bool IsOfSkill(properity entry) => entry.id is >= FirstSkillAttribute and <= LastSkillAttribute;

    static IEnumerable<properity> Attributes(string cell) =>
        Cells.Numbers(cell, least: 2)
            .Select(entry => new properity { id = entry[0], value = entry[1], value2 = entry.ElementAtOrDefault(2) });
}
