namespace Willowgate;

/// <summary>One slot of the quick bar: a click uses its item. The cooldown belongs to the slot, not to the item.</summary>
public sealed class PressQuickButton : Component
{
    const float CooldownSeconds = 1.5f;
    const int NotInArenaText = 800015, EmptyText = 10116, NotInTowerText = 70344;
    const int ReturnScroll = 50, RandomScroll = 51, RandomStone = 52;

    public int indexPos;

    [Field] Sprite coldCD = null!;

    double _readyAt;

    [Own] public Item? curItem => ItemManager.instance.GetItem(Helpers.MaxPackage + indexPos);

    ItemCell Cell => Owner.Get<ItemCell>()!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.BagChanged, Draw);
        Cell.Clicked = _ => Button1OnClick();
        Draw();
    }

    protected override void OnFrame()
    {
        if (coldCD.Fill > 0)
            coldCD.Fill = (float)Math.Max(_readyAt - Clock.Time, 0) / CooldownSeconds;
    }

    void Draw() => Cell.Show(curItem is { Number: > 0 } item ? item : null);

    async void Button1OnClick()
    {
        var map = SceneHelper.s_currentMapType;
        if (map == Map_Type.FightLand)
            UIMessageNew.AddString(Helpers.Language(NotInArenaText));
        else if (Clock.Time < _readyAt)
            return;
        else if (curItem is not { } item)
            UIMessageNew.AddString(Helpers.Language(EmptyText));
        else if (item.Number < 1)
            return;
        else if (map is Map_Type.Tower or Map_Type.TeamTower)
            UIMessageNew.AddString(ItemUse.Text(NotInTowerText, item.ColouredName));
        else if ((!ItemActions.LeavesMap(item) || await Travel.ConfirmLeaving())
            && MainCharacter.instance?.controller is { m_info.m_HP: > 0, useBackCityItem: false } hero && !SceneHelper.bIsChangeScene)
            Use(item, hero);
    }

    void Use(Item item, MainCharacterController hero)
    {
        _readyAt = Clock.Time + CooldownSeconds;
        coldCD.Fill = 1;
        if (item.detailtype == (int)ITEM_DETAIL_TYPE.TransferReel)
        {
            UIEventManager.instance.OnEvent(UIEventEnum.ControlKeyEnd);
            if (item.ItemID is RandomScroll or RandomStone)
                hero.CloseAutoFightAndRestore();
            hero.useBackCityItem = item.ItemID == ReturnScroll;
            hero.After(CooldownSeconds, () =>
            {
                hero.useBackCityItem = false;
                hero.SwitchTransferState(false);
            });
            AutoRealize.instance.StopFindWay(false);
            hero.Stop(-1, -1);
            hero.SwitchTransferState(true);
        }
        ItemActions.Use(item);
    }
}
