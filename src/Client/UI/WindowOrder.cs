namespace Willowgate;

/// <summary>Gives each window that is shown the highest draw order in its band.</summary>
sealed class WindowOrder
{
    /// <summary>The number of order values in each band; 1 for a band that is not listed.</summary>
    static readonly Dictionary<WindowBand, int> s_places = new()
    {
        [WindowBand.Window] = 4000, [WindowBand.Notice] = 1000, [WindowBand.Banner] = 1000, [WindowBand.Loading] = 1000,
        [WindowBand.Dialog] = 100,
    };

    readonly Dictionary<WindowBand, int> _taken = [];

    public void Raise(WindowEntry window, IEnumerable<WindowEntry> all)
    {
        var band = window.Row.Band;
        int places = s_places.GetValueOrDefault(band, 1), taken = _taken.GetValueOrDefault(band);
        if (taken == places)
            taken = Renumber(band, all.Where(other => other != window));
        window.Group.Order = (int)band + taken;
        _taken[band] = places == 1 ? 0 : taken + 1;
    }

    /// <summary>Compacts the orders of a full band's open windows towards its lower end.</summary>
    static int Renumber(WindowBand band, IEnumerable<WindowEntry> all)
    {
        int taken = 0;
        foreach (var open in all.Where(other => other.Row.Band == band && other.IsOpen).OrderBy(static other => other.Group.Order)
            .ToArray())
            open.Group.Order = (int)band + taken++;
        return taken;
    }
}
