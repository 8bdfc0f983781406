namespace Willowgate;

[Window(Band = WindowBand.Notice, Keep = true)]
public sealed class UIEquipmentTips : UIPanelBase<EquipmentOfferCard, UIDataInfoBase>;

[Window(Band = WindowBand.Notice, Keep = true)]
public sealed class UISkillTips : UIPanelBase<UseOfferCard, UIDataInfoBase>;

/// <summary>A small card that offers the first item of a queue for ten seconds, and closes when the queue is empty.</summary>
public abstract class OfferCard : UIPanelControl
{
    const int Seconds = 10;

    [Field] SceneObject card = null!;
    [Field] ItemCell cell = null!;
    [Field] Label itemName = null!;
    [Field] Label timeCount = null!;

    Countdown? _countdown;
    long _shownId;

    /// <summary>When this item has come by itself, maybe in the place of the last one or where the
    /// player was about to press the ground.</summary>
    double _cameAt;

    protected abstract OfferQueue Queue { get; }

    protected bool IsLatePress => Ui.IsLatePress(_cameAt);

    /// <summary>The item on show, as it is now; null when it has left the bag.</summary>
    protected Item? Shown => ItemManager.instance.GetPackageItemByID(_shownId);

    protected virtual bool ShowsTime => true;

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
        _shownId = 0;
        _countdown?.Begin(0);
    }

    /// <summary>It would cover an item's tip or the contents of a chest, which the player has asked for.
    /// Afterwards its time begins anew.</summary>
    protected override void OnFrame()
    {
        bool isCovered = UIManager.instance.IsShown(nameof(UIGoodsTips)) || UIManager.instance.IsShown(nameof(UIBaoxiangInfo));
        if (card.Active != isCovered)
            return;
        card.Active = !isCovered;
        if (!isCovered)
            _countdown?.Begin(Seconds);
    }

    void TimeOut()
    {
        // Nobody sees it behind the tip, and nothing can be sent while the connection is being restored.
        if (ClientSession.IsRestoring || !card.Active)
        {
            _countdown!.Begin(Seconds);
            return;
        }
        OnTimeout();
    }

    protected void Accept()
    {
        if (IsLatePress || Shown is not { } item)
            return;
        Take(item);
        Next();
    }

    protected void Next()
    {
        if (!Queue.IsEmpty)
            Queue.DropFirst();
        Draw();
    }

    void Draw()
    {
        if (Queue.First(IsStillOffered) is not { } item)
        {
            CloseUI();
            return;
        }
        cell.Show(item);
        itemName.Text = item.ColouredName;
        if (item.ID == _shownId)
            return;
        Owner.Subject = _shownId = item.ID;
        _cameAt = Ui.IsClicking ? double.NegativeInfinity : Clock.Real;
        _countdown ??= new(this, left => timeCount.Text = ShowsTime ? $"({left})" : "", TimeOut);
        _countdown.Begin(Seconds);
    }
}

/// <summary>Better equipment. When the time is up it is worn where the slot may change by itself, and refused elsewhere, where no time is
/// shown. Closing refuses it and goes on to the next part.</summary>
public sealed class EquipmentOfferCard : OfferCard
{
    protected override OfferQueue Queue => Offers.instance.Equipment;
    protected override bool ShowsTime =>
        Shown is { } item && EquipMents.instance.GetEquipMent((EquipPart)item.Equipment)?.MayChangeByItself(item) == true;

    public static bool IsBetter(Item item) => ItemManager.instance.CheckEquipByItem(item) == ItemManager.Better;

    protected override bool IsStillOffered(Item item) => IsBetter(item);
    protected override void Take(Item item) => ItemActions.Equip(item);

    protected override void OnTimeout()
    {
        if (ShowsTime)
            Accept();
        else
            OnClose();
    }

    void OnAccept() => Accept();

    void OnClose()
    {
        if (IsLatePress)
            return;
        if (Shown is { } item)
            Offers.instance.Refuse(item);
        Next();
    }
}

/// <summary>A new item to use: it is passed over when the time is up, and closing drops all that wait.</summary>
public sealed class UseOfferCard : OfferCard
{
    protected override OfferQueue Queue => Offers.instance.Usable;

    protected override bool IsStillOffered(Item item) => ItemOffers.IsOffered(item);
    protected override void Take(Item item) => ItemActions.Use(item, Offers.IsUsedSingly(item) ? 1 : item.Number);
    protected override void OnTimeout() => Next();

    void OnAccept() => Accept();

    void OnClose()
    {
        if (IsLatePress)
            return;
        Queue.Clear();
        Next();
    }
}
