namespace Willowgate;

/// State that no feature owns. It is reset when the role leaves.
public partial class Helpers
{
    static readonly List<int> s_openActivityUI = [];

    /// Activities whose window the player has seen since the start of the client, with any role.
    public List<int> openActivityUI => s_openActivityUI;

    public int CurServerLvLimit = 1;

    /// How many servers were merged into this one.
    public int ConvergentRegionsNumber
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UIEventManager.instance.OnEvent(UIEventEnum.MergedServersChanged);
        }
    }

    public bool backCityRebirth { get; set; }

    /// The mount that the hero rode last.
    public int TempMountId;
}
