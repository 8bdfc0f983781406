namespace Willowgate;

/// <summary>The player picks from the bag what a task asks for, and confirms it.</summary>
public sealed class TurnInPanel : Component
{
    const int NothingPickedText = 920304, WrongItemText = 920305, QuestionText = 920522;

    [Field] ItemCell m_turnInItem = null!;
    [Field] Label itemName = null!;
    [Field] ItemCell cell = null!;
    [Field] ScrollView scroll = null!;

    int _wantedId;
    Item? _picked;
    bool _isConfirmed;
    Action? _changed;

    /// <summary>Null until the right item is picked and confirmed, and again when it has left the bag.</summary>
    [Own] public Item? ConfirmedItem => _isConfirmed && ItemManager.instance.GetPackageItemByID(_picked!.ID) is { } item ? item : null;

    public void Open(int wantedId, Action changed)
    {
        (_wantedId, _changed) = (wantedId, changed);
        Owner.Active = true;
        scroll.ToStart();
        DrawBag();
    }

    public void Close() => Owner.Active = false;

    public void Reset()
    {
        (_picked, _isConfirmed) = (null, false);
        Close();
    }

    protected override void OnEnabled() => Listen(UIEventEnum.BagChanged, DrawBag);

    void DrawBag()
    {
        var bags = ItemManager.instance;
        List<Item> items = [.. bags.Materials.Items.Concat(bags.Equipment.Items).OrderBy(item => item.ItemID != _wantedId)];
        Rows.Fill(cell, items, (cell, item) =>
        {
            cell.Show(item);
            cell.Clicked = _ => TurnItemInSelect(item);
        });
        TurnItemInSelect(items.Find(item => item.ID == _picked?.ID));
    }

    void TurnItemInSelect(Item? item)
    {
        (_picked, _isConfirmed) = (item, false);
        m_turnInItem.Show(item);
        itemName.Text = item?.Name ?? "";
        _changed?.Invoke();
    }

    async void SureTurnItemIn()
    {
        if (_picked is not { } item)
            Helpers.SendMessage(NothingPickedText);
        else if (item.ItemID != _wantedId)
            Helpers.SendMessage(WrongItemText);
        else if (await IStage.Current.Confirm(Helpers.Language(QuestionText)) && IsAlive && _picked?.ID == item.ID)
        {
            _isConfirmed = true;
            Close();
            _changed?.Invoke();
        }
    }
}
