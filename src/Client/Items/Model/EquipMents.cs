namespace Willowgate;

/// <summary>One slot of worn equipment.</summary>
public sealed class EquipMent
{
    public Item? m_Item { get; internal set; }

    /// <summary>The player himself has taken off what was worn here last.</summary>
    public bool IsTakenOff { get; internal set; }

    /// <summary>An offer may put that piece on here without the player's consent. Offers compare pieces without stars and rerolled
    /// attributes, which may make the worn one the stronger.</summary>
    public bool MayChangeByItself(Item offered) =>
        m_Item is null ? !IsTakenOff : m_Item.Fighting + m_Item.AddedFighting < offered.Fighting;

    /// <summary>There is a next star, and the role has what it costs.</summary>
    public bool IsCanStartUp =>
        m_Item?.StarRow is { m_next_id: not 0 } row && SynthesisDefManager.IsMatEnough(row.m_cost_item1, notify: false);

    public static int Sort(EquipMent first, EquipMent second) => (first.m_Item?.Param5 ?? 0).CompareTo(second.m_Item?.Param5 ?? 0);
}

/// <summary>What the hero wears, and the body and weapon that he shows for it.</summary>
public sealed class EquipMents : RoleStore<EquipMents>
{
    const int PutOn = 1;

    readonly EquipMent[] _slots = [.. Enumerable.Range(0, (int)EquipPart.Length).Select(_ => new EquipMent())];

    public IReadOnlyList<EquipMent> m_equips => _slots;

    /// <summary>In the order of their parts.</summary>
    public IEnumerable<Item> Worn => _slots.Select(slot => slot.m_Item).OfType<Item>();

    /// <summary>The zodiac slot whose tip was opened last.</summary>
    public EquipPart m_CurrentPart { get; set; }

    static GamePlayerInfo Hero => Helpers.PlayerInfo;

    public static string GetDefaltModle(CommonEnum.Career_Type career, int sex) =>
        career is >= CommonEnum.Career_Type.Warrior and <= CommonEnum.Career_Type.Taoist ? CharacterBase.BareBody(sex) : "";

    public EquipMent? GetEquipMent(EquipPart part) => (uint)part < _slots.Length ? _slots[(int)part] : null;
    public Item? GetEquipMentItem(EquipPart part) => GetEquipMent(part)?.m_Item;
    public Item? GetEquipMentItem(int part) => GetEquipMentItem((EquipPart)part);
    public Item? GetEquipMentItemByID(long instanceId) => Worn.FirstOrDefault(item => item.ID == instanceId);

    /// <summary>The worn item with that instance id, else the one in a bag.</summary>
    public Item? FindWornOrCarried(long instanceId) =>
        GetEquipMentItemByID(instanceId) ?? ItemManager.instance.GetPackageItemByID(instanceId);

    public void Init(gs2c_player_property message)
    {
        foreach (var wire in message.equips)
            SlotFromServer(wire.index)?.m_Item = new(wire);
        NoteBody();
        NoteWeapon();
    }

    public void SetEquipMent(gs2c_sync_equip_event message)
    {
        if (message.is_equip is >= -1 and <= PutOn && SlotFromServer(message.part) is { } slot)
        {
            slot.IsTakenOff &= message.is_equip != PutOn;
            if (message.is_equip != PutOn)
                slot.m_Item = null;
            else if (ItemDefManager.GetDataByID(message.equip_data_id)?.m_detailtype == (int)ITEM_DETAIL_TYPE.FashionItem)
                slot.m_Item = new(message.equip_data_id);
            else if (message is { index: >= 0, id: { } wire })
                slot.m_Item = new(wire);
            UIEventManager.instance.OnEvent(UIEventEnum.EquipmentChanged, message.part);
            CheakIsNeedChangeModel(message.part);
        }
        ItemManager.instance.CheckEquip();
    }

    /// <summary>Reloads the hero's body or weapon if that part decides it. Also for a change of whether fashion is shown.</summary>
    public void CheakIsNeedChangeModel(int part)
    {
        if ((EquipPart)part is EquipPart.Clothe or EquipPart.Fashion)
        {
            NoteBody();
            UIEventManager.instance.OnEvent(UIEventEnum.HeroFigureChanged);
        }
        else if ((EquipPart)part is EquipPart.Weapon or EquipPart.fashionWeapon)
        {
            NoteWeapon();
            UIEventManager.instance.OnEvent(UIEventEnum.HeroWeaponItemChanged);
        }
    }

    internal void ShowWeaponStars()
    {
        NoteWeapon();
        MainCharacter.instance?.controller.MeshController?.ChangeWeaponTexture();
        UIEventManager.instance.OnEvent(UIEventEnum.WeaponStarsChanged);
    }

    EquipMent? SlotFromServer(int part)
    {
        var slot = GetEquipMent((EquipPart)part);
        if (slot is null)
            Log.Warn($"There is no equipment part {part}");
        return slot;
    }

    void NoteBody()
    {
        var fashion = GetEquipMentItem(EquipPart.Fashion);
        var shown = (Hero.m_showFashion ? fashion : null) ?? GetEquipMentItem(EquipPart.Clothe);
        string model = GameCharacterInfo.ModelOf(shown?.ItemID ?? 0, Hero.m_sex);
        Hero.m_fashionId = fashion?.ItemID ?? 0;
        Hero.m_configID = model.Length > 0 ? shown!.ItemID : 0;
        Hero.m_modelName = Hero.m_older_modelName = model.Length > 0 ? model : GetDefaltModle(Hero.m_career, Hero.m_sex);
    }

    void NoteWeapon()
    {
        var weapon = GetEquipMentItem(EquipPart.Weapon);
        var fashion = Hero.m_showFashionWeapon ? GetEquipMentItem(EquipPart.fashionWeapon) : null;
        (Hero.m_weaponConfigID, Hero.m_fashionWeaponId) = (weapon?.ItemID ?? 0, fashion?.ItemID ?? 0);
        // The weapon that is seen glows by its own stars.
        Hero.m_weaponStrong = Hero.m_weaponStart = (fashion ?? weapon)?.EquipStart ?? 0;
    }
}

public sealed partial class PlayerData
{
    public ItemManager m_items => ItemManager.instance;
    public EquipMents m_equips => EquipMents.instance;
    public Item? cur_fashion_id => m_equips.GetEquipMentItem(EquipPart.Fashion);
    public Item? cur_fashionWeapon_id => m_equips.GetEquipMentItem(EquipPart.fashionWeapon);
}
