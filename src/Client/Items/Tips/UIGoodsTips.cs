namespace Willowgate;

/// <summary>Where the item is whose tip is shown; it decides the buttons.</summary>
public enum ShowGoodTipsType { SHOW_COMPER, SHOW_EQUIP, SHOW_PACKAGE, SHOW_OTHER, SHOW_TRADE, storage }

public sealed record ItemTipRequest(Item Item, ShowGoodTipsType Mode, bool IsOfOtherPlayer, bool ShowsSource, Vector2 Pointer);

/// <summary>The tip of every item in the game. It stands beside the pointer, and a click beside it closes it.</summary>
[Window]
public sealed class UIGoodsTips : UIPanelBase<OtherGoodsTips, UIDataInfoBase>
{
    ItemTipRequest? _request;

    public static void Open(Item item, ShowGoodTipsType mode = ShowGoodTipsType.SHOW_OTHER) =>
        UIManager.instance.OpenUI<UIGoodsTips>().ShowGoodsTips(mode, item);

    public void ShowGoodsTips(ShowGoodTipsType mode, Item item, bool otherPlayerTips = false, bool isJoinPanel = true,
        bool isShowSource = true)
    {
        _request = new(item, mode, otherPlayerTips, isShowSource, Input.Pointer);
        if (m_isMeshSetOver)
            m_meshController!.ShowTips(_request);
    }

    public void ShowGoodsTips(ShowGoodTipsType mode, int itemId, bool otherPlayerTips = false, bool isJoinPanel = true,
        bool isShowSource = true) => ShowGoodsTips(mode, new Item(itemId), otherPlayerTips, isJoinPanel, isShowSource);

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        if (_request is not null)
            m_meshController!.ShowTips(_request);
    }
}

/// <summary>Puts a window's part beside the pointer, inside the screen.</summary>
static class BesidePointer
{
    const float Gap = 48, Margin = 12;

    /// <summary>The upper left corner, in the units of `window`, for something of that size.</summary>
    public static Vector3 Corner(SceneObject window, Vector2 pointer, Vector2 size)
    {
        var at = window.ToLocal(Ui.ToWorld(pointer));
        var low = window.ToLocal(Ui.ToWorld(Vector2.Zero)) + new Vector3(Margin);
        var high = window.ToLocal(Ui.ToWorld(new(Screen.Width, Screen.Height))) - new Vector3(Margin);
        float x = at.X + Gap + size.X <= high.X ? at.X + Gap : at.X - Gap - size.X;
        return new(MathF.Round(Math.Max(x, low.X)), MathF.Round(Math.Min(Math.Max(at.Y + size.Y / 2, low.Y + size.Y), high.Y)), 0);
    }
}

static class ItemTipMessages
{
    const int Found = 0, Gone = 1, GoneText = 760033;

    /// <summary>The answer to a click on an item link.</summary>
    [MessageHandler]
    static void Processergs2c_item_info(gs2c_item_info message)
    {
        if (message is { ret_code: Found, item: { } wire })
            UIGoodsTips.Open(new(wire));
        else if (message.ret_code == Gone)
            UIHelper.ShowHintOnlyOK(Helpers.Language(GoneText));
    }

    [MessageHandler]
    static void Processergs2c_pre_transfer_item(gs2c_pre_transfer_item message) =>
        MapMessages.Go(ChangeMapTypeEnum.Reel_Map, message.map_data_id, message.x, message.y);
}
