using System.Globalization;

namespace Willowgate;

/// <summary>The visibility cap: which players are drawn. The selected one comes first, then the hero's team, then the nearest.</summary>
public partial class PlayerManager
{
    const int NotInTeam = int.MaxValue;

    /// <summary>The sort key. The registry order breaks ties, so that the result is stable.</summary>
    readonly record struct Rank(int InTeam, float Distance, int InRegistry, PlayerBase Player);

    readonly HashSet<PlayerBase> m_showing = [];
    readonly List<Rank> _ranks = [];

    /// <summary>Ids of the players on screen.</summary>
    public readonly HashSet<long> inCameraPlayerlist = [];

    public void AddInScreenPlayer(long id) => inCameraPlayerlist.Add(id);
    public void RemoveInScreenPlayer(long id) => inCameraPlayerlist.Remove(id);

    /// <summary>The player count above which real shadows cost too much.</summary>
    public static int GetScreenShowPlayerNum => (int)ShadowRule(0, 20);

    /// <summary>The seconds between two sorts for the cap.</summary>
    public static float GetScreenShowPlayerNumCheckTime => ShadowRule(1, 5);

    static float ShadowRule(int index, float fallback) =>
        (Helpers.globalVariable?.m_roleShadowTime ?? "").Split(';') is var parts && index < parts.Length
            && float.TryParse(parts[index], CultureInfo.InvariantCulture, out float value) ? value : fallback;

    /// <summary>The eye beside the small map hides all players, except the opponent in the arena: nobody fights the air.</summary>
    internal static bool ShowsPlayers => GameGlobalData.instance.m_isShowPlayerMesh || IMapRules.Current.Type == Map_Type.FightLand;

    static int VisibleCap => ShowsPlayers ? LocallySaveFile.instance.ScreenNumLevel : 0;

    static bool IsTeammate(PlayerBase player) => TeamIndex(player) != NotInTeam;

    static int TeamIndex(PlayerBase player)
    {
        var team = Relations.instance.Team();
        for (int i = 0; i < team.Count; i++)
            if (team[i] == player.m_info.m_ID)
                return i;
        return NotInTeam;
    }

    /// <summary>He is selected, or his pet is, which is hidden with him.</summary>
    static bool IsSelected(PlayerBase player) => GameGlobalData.instance.seleteCharacter?.m_info is { } target
        && player.m_info.m_ID == (target.masterId != 0 ? target.masterId : target.m_ID);

    public void AddShowPlayer(PlayerBase player)
    {
        int cap = VisibleCap;
        if (m_showing.Count >= cap && cap > 0 && IsTeammate(player) && FindVisibleNonTeammate() is { } other)
            Show(other, false);
        Show(player, m_showing.Count < cap);
        PetManager.instance.ShowWithOwners();
    }

    PlayerBase? FindVisibleNonTeammate()
    {
        foreach (var shown in m_showing)
            if (!IsTeammate(shown) && !IsSelected(shown))
                return shown;
        return null;
    }

    /// <summary>Another player takes the freed slot.</summary>
    public void RemoveShowPlayer(PlayerBase player)
    {
        if (!m_showing.Remove(player) || m_showing.Count >= VisibleCap)
            return;
        foreach (var other in All)
            if (other != player && !m_showing.Contains(other))
            {
                Show(other, true);
                return;
            }
    }

    void Show(PlayerBase player, bool on)
    {
        if (on)
            m_showing.Add(player);
        else
            m_showing.Remove(player);
        player.ShowMesh(on);
    }

    /// <summary>The hero has moved or selected another player, so hidden players may now come before visible ones.</summary>
    internal void ResortVisible()
    {
        if (m_showing.Count > 0 && m_showing.Count < Units.Count)
            ShowPlayerTypeChange();
    }

    /// <summary>The cap or the team has changed.</summary>
    public void ShowPlayerTypeChange() => SwitchPlayerOnChangeShowType(VisibleCap);

    public void SwitchPlayerOnChangeShowType(int count)
    {
        var centre = Hero?.m_info.m_pos ?? default;
        foreach (var player in All)
            _ranks.Add(new(IsSelected(player) ? -1 : TeamIndex(player),
                Vector3.Distance(player.m_info.m_pos, centre), _ranks.Count, player));
        _ranks.Sort(static (a, b) => (a.InTeam, a.Distance, a.InRegistry).CompareTo((b.InTeam, b.Distance, b.InRegistry)));
        for (int i = 0; i < _ranks.Count; i++)
            Show(_ranks[i].Player, i < count);
        _ranks.Clear();
        PetManager.instance.ShowWithOwners();
    }
}
