namespace Willowgate;

/// <summary>State that no feature owns. It is reset when the role leaves.</summary>
public partial class Helpers
{
    static readonly List<int> s_openActivityUI = [];

    /// <summary>Activities whose window the player has seen since the start of the client, with any role.</summary>
    public List<int> openActivityUI => s_openActivityUI;

    public int CurServerLvLimit = 1;

    /// <summary>How many servers were merged into this one.</summary>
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

    /// <summary>The mount that the hero rode last.</summary>
    public int TempMountId;
}
