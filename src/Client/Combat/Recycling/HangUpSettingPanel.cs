namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>bool: the bag's cells show their ticks for recycling or decomposing.</summary>
    public static readonly UIEvent<bool> ChooseMarksShown = new(60015);
}

/// <summary>Beside the bag: marks equipment for recycling or decomposing, and does it.</summary>
public sealed class HangUpSettingPanel : Component
{
    const int VipText = 90000549;
    const float ClickLockSeconds = 1;
    const string VipWindow = "UIVipPrepaid";

    [Field] Toggle huishouTog = null!;
    [Field] Toggle fenjieTog = null!;
    [Field] Toggle isOpenAutoResyscle = null!;
    [Field] PickupSetting typeSetting = null!;
    [Field] SceneObject recyclePage = null!;
    [Field] SceneObject decomposePage = null!;
    [Field] Label chosenCount = null!;
    [Field] Label bonusLab = null!;

    /// <summary>A `Shared/MoneyLine` for each currency.</summary>
    [Field] List<SceneObject> monneyType = [];

    double _nextClickTime;

    public void OnShow(bool isShown) => Owner.Active = isShown;

    public void OpenHuishou() => InitPanel(SystemSettingManager.Recycle);
    public void OpenFenjie() => InitPanel(SystemSettingManager.Decompose);

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.RecycleAddVal, CalculateMonney);
        ListenLate(UIEventEnum.BagChanged, CalculateMonney);
        this.AskWhileShown(static () => NpcOperations.Send(NpcOperation.AskRecyclingBonus));
    }

    /// <summary>It does not come back with the bag window.</summary>
    protected override void OnDisabled()
    {
        Owner.Active = false;
        UIEventManager.instance.OnEvent(UIEventEnum.ChooseMarksShown, false);
        SystemSettingManager.SaveAll();
    }

    void InitPanel(int settingType)
    {
        bool recycles = settingType == SystemSettingManager.Recycle;
        (recycles ? huishouTog : fenjieTog).SetQuietly(true);
        (recyclePage.Active, decomposePage.Active) = (recycles, !recycles);
        isOpenAutoResyscle.SetQuietly(Recycling.IsAutomatic);
        typeSetting.SetSettingType(settingType);
        CalculateMonney();
        UIEventManager.instance.OnEvent(UIEventEnum.ChooseMarksShown, true);
    }

    void CalculateMonney()
    {
        var lists = SystemSettingManager.instance;
        var items = Recycling.Choose(recyclePage.Active ? lists.dic_autoResyc : lists.dic_autoDeco);
        int bonus = Helpers.PlayerInfo.recycleEquipAttr;
        chosenCount.Text = $"已选 {items.Sum(static item => (long)item.Number)} 件";
        bonusLab.Text = bonus > 0 ? $"回收加成 +{bonus}%" : "";
        var proceeds = items.Count > 0 ? Recycling.Proceeds(items, bonus) : [(Currency_Type.Coin, 0)];
        foreach (var (index, line) in monneyType.Index())
        {
            line.Active = index < proceeds.Count;
            if (!line.Active)
                continue;
            line.Child("icon")!.Get<Sprite>()!.Picture = ItemManager.GetMonneySpriteByType(proceeds[index].Currency);
            line.Child("count")!.Get<Label>()!.Text = $"{proceeds[index].Amount}";
        }
    }

    void OnOpenAutoResyscle()
    {
        if (!isOpenAutoResyscle.Value || Recycling.MayBeAutomatic)
        {
            Recycling.IsAutomatic = isOpenAutoResyscle.Value;
            return;
        }
        isOpenAutoResyscle.SetQuietly(false);
        OfferVip();
    }

    static async void OfferVip()
    {
        if (!await IStage.Current.Confirm(Helpers.Language(VipText)) || UIManager.instance.OpenUI(VipWindow) is null)
            return;
        UIManager.instance.CloseUI<UIPlayerBag>();
        UIManager.instance.PushRelevan(VipWindow, nameof(UIPlayerBag));
    }

    void ClickSells() => Act(Recycling.SellByHand);
    void ClickFenjie() => Act(Recycling.DecomposeByHand);

    void Act(Action action)
    {
        if (Clock.Real < _nextClickTime)
            return;
        _nextClickTime = Clock.Real + ClickLockSeconds;
        SystemSettingManager.instance.SetDecos();
        action();
    }
}

/// <summary>The tick on a bag cell while the player marks equipment. What cannot be marked is grey.</summary>
public sealed class RecycleTick : Component
{
    [Field] Toggle chooseKuangObj = null!;

    ItemCell Cell => Owner.Get<ItemCell>()!;

    /// <summary>After the cell has been filled.</summary>
    public void Draw()
    {
        int mode = PickupSetting.CurSetType, item = Cell.Item?.ItemID ?? 0;
        bool isMarking = mode != SystemSettingManager.NoPickup && item != 0;
        bool canBeMarked = isMarking && SystemSettingManager.TypeOf(item, mode) is not null;
        chooseKuangObj.Owner.Active = canBeMarked;
        chooseKuangObj.SetQuietly(canBeMarked && SystemSettingManager.instance.IsTicked(item, mode));
        Cell.IsGrey = isMarking && !canBeMarked;
    }

    void SetAutoDropClick()
    {
        if (Cell.Item is not { ItemID: var item } || SystemSettingManager.TypeOf(item, PickupSetting.CurSetType) is not { } type)
            return;
        SystemSettingManager.instance.ToggleTick(item, PickupSetting.CurSetType);
        UIEventManager.instance.OnEvent(UIEventEnum.ItemTypeMarked, type);
    }
}
