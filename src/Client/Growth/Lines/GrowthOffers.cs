namespace Willowgate;

/// <summary>What growth pages offer of activities, which come later in the order of the folders and set these.</summary>
public sealed class GrowthOffers : SingleInstance<GrowthOffers>
{
    /// <summary>The seconds left of the reward hall's discount; null while there is none.</summary>
    public Func<long?> DiscountSecondsLeft { get; set; } = static () => null;

    /// <summary>Opens the reward hall at its discount.</summary>
    public Action? OpenDiscount { get; set; }

    /// <summary>Whether the sponsorship package is on sale.</summary>
    public Func<bool> IsPackageOnSale { get; set; } = static () => false;

    /// <summary>Opens the window of the sponsorship package.</summary>
    public Action? OpenPackage { get; set; }
}

/// <summary>A button that shows while the discount, or the sponsorship package, is on offer.</summary>
public sealed class DiscountShortcut : Component
{
    [Field] bool isPackage = false;
    [Field] SceneObject button = null!;
    [Field] Label timeLeft = null!;

    DelayedCall? _clock;

    static GrowthOffers Offers => GrowthOffers.instance;

    protected override void OnEnabled()
    {
        _clock = Every(1, 1, Draw, real: true);
        Draw();
    }

    protected override void OnDisabled() => _clock?.Cancel();

    void Draw()
    {
        long? seconds = isPackage ? null : Offers.DiscountSecondsLeft();
        button.Active = !LookedAtPlayer.IsShown && (isPackage ? Offers.IsPackageOnSale() : seconds is not null);
        timeLeft.Text = seconds is null
            ? ""
            : TimeSpan.FromSeconds(seconds.Value) is var left && left.Days > 0 ? $"剩余{left.Days}天" : $@"{left:hh\:mm\:ss}";
    }

    void ActivityBtnClick()
    {
        if ((isPackage ? Offers.OpenPackage : Offers.OpenDiscount) is { } open)
            UIManager.instance.OpenFromHere(open);
    }
}
