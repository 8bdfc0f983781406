namespace Willowgate;

[Window(Band = WindowBand.Notice, Keep = true)]
public sealed class UIEquipmentTips : UIPanelBase<EquipmentOfferCard, UIDataInfoBase>;

[Window(Band = WindowBand.Notice, Keep = true)]
public sealed class UISkillTips : UIPanelBase<UseOfferCard, UIDataInfoBase>;

/// A small card that offers the first item of a queue for ten seconds, and closes when the queue is empty.
public abstract class OfferCard : UIPanelControl
{
    const int Seconds = 10;

    [Field] ItemCell cell = null!;
    [Field] Label itemName = null!;
    [Field] Label timeCount = null!;

    Countdown? _countdown;
    Item? _shown;

    protected abstract OfferQueue Queue { get; }

    public override void Show() => Draw();

    protected abstract bool IsStillOffered(Item item);
    protected abstract void Take(Item item);
    protected abstract void OnTimeout();

    protected override void OnEnabled()
    {
        var queue = Queue;
        Listen(() => ref queue.Changed, Draw);
        Listen(UIEventEnum.BagChanged, Draw);
        Listen(UIEventEnum.EquipmentChanged, Draw);
        Listen(UIEventEnum.HeroFigureChanged, Draw);
    }

    protected override void OnDisabled()
    {
        _shown = null;
        _countdown?.Begin(0);
    }

    protected void Accept()
    {
        if (_shown is null)
            return;
        Take(_shown);
        Next();
    }

    protected void Next()
    {
        if (Queue.First is not null)
            Queue.DropFirst();
        Draw();
    }

    void Draw()
    {
        while (Queue.First is { } stale && (ItemManager.instance.GetPackageItemByID(stale.ID) is null || !IsStillOffered(stale)))
            Queue.DropFirst();
        if (Queue.First is not { } item)
        {
            CloseUI();
            return;
        }
        cell.Show(item);
        if (item == _shown)
            return;
        Owner.Subject = _shown = item;
        itemName.Text = item.ColouredName;
        _countdown ??= new(this, left => timeCount.Text = $"({left})", OnTimeout);
        _countdown.Begin(Seconds);
    }
}

/// Better equipment: it is worn when the time is up, and closing goes on to the next part.
public sealed class EquipmentOfferCard : OfferCard
{
    protected override OfferQueue Queue => Offers.instance.Equipment;

    public static bool IsBetter(Item item) => ItemManager.instance.CheckEquipByItem(item) == ItemManager.Better;

    protected override bool IsStillOffered(Item item) => IsBetter(item);
    protected override void Take(Item item) => ItemActions.Equip(item);
    protected override void OnTimeout() => Accept();

    void OnAccept() => Accept();
    void OnClose() => Next();
}

/// A new item to use: it is passed over when the time is up, and closing drops all that wait.
public sealed class UseOfferCard : OfferCard
{
    protected override OfferQueue Queue => Offers.instance.Usable;

    protected override bool IsStillOffered(Item item) => true;
    protected override void Take(Item item) => ItemActions.Use(item, Offers.IsUsedSingly(item) ? 1 : item.Number);
    protected override void OnTimeout() => Next();

    void OnAccept() => Accept();

    void OnClose()
    {
        Queue.Clear();
        Next();
    }
}
