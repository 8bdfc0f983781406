using System.Globalization;

namespace Willowgate;

/// How many other players are drawn: the hero's team first, then the nearest.
public partial class PlayerManager
{
    const int NoMate = int.MaxValue;

    /// Who is drawn before whom. Of two who are equally far the same one wins each time.
    readonly record struct Rank(int InTeam, float Distance, int InRegistry, PlayerBase Player);

    readonly HashSet<PlayerBase> m_showing = [];
    readonly List<Rank> _ranks = [];

    /// Whom a camera sees at the moment.
    public readonly HashSet<long> inCameraPlayerlist = [];

    public void AddInScreenPlayer(long id) => inCameraPlayerlist.Add(id);
    public void RemoveInScreenPlayer(long id) => inCameraPlayerlist.Remove(id);

    /// Beyond so many players the real shadows are too dear; and after so many seconds it is looked at again who is to be drawn.
    public static int GetScreenShowPlayerNum => (int)ShadowRule(0, 20);
    public static float GetScreenShowPlayerNumCheckTime => ShadowRule(1, 5);

    static float ShadowRule(int index, float usual) =>
        (Helpers.globalVariable?.m_roleShadowTime ?? "").Split(';') is var parts && index < parts.Length
            && float.TryParse(parts[index], CultureInfo.InvariantCulture, out float value) ? value : usual;

    static int Most => GameGlobalData.instance.m_isShowPlayerMesh ? LocallySaveFile.instance.ScreenNumLevel : 0;

    static bool IsMate(PlayerBase player) => PlaceInTeam(player) != NoMate;

    static int PlaceInTeam(PlayerBase player)
    {
        var team = IFellows.Current.Team;
        for (int i = 0; i < team.Count; i++)
            if (team[i] == player.m_info.m_ID)
                return i;
        return NoMate;
    }

    public void AddShowPlayer(PlayerBase player)
    {
        int most = Most;
        if (m_showing.Count >= most && most > 0 && IsMate(player) && FindStranger() is { } stranger)
            Show(stranger, false);
        Show(player, m_showing.Count < most);
    }

    PlayerBase? FindStranger()
    {
        foreach (var shown in m_showing)
            if (!IsMate(shown))
                return shown;
        return null;
    }

    /// Somebody else takes the place of one who has gone.
    public void RemoveShowPlayer(PlayerBase player)
    {
        if (!m_showing.Remove(player) || m_showing.Count >= Most)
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

    /// The hero has walked on, and others may be nearer to him than those who are drawn.
    internal void LookAround()
    {
        if (m_showing.Count > 0 && m_showing.Count < Units.Count)
            ShowPlayerTypeChange();
    }

    /// The number of those who are drawn has changed, or the team.
    public void ShowPlayerTypeChange() => SwitchPlayerOnChangeShowType(Most);

    public void SwitchPlayerOnChangeShowType(int count)
    {
        var centre = Hero?.m_info.m_pos ?? default;
        foreach (var player in All)
            _ranks.Add(new(PlaceInTeam(player), Vector3.Distance(player.m_info.m_pos, centre), _ranks.Count, player));
        _ranks.Sort(static (a, b) => (a.InTeam, a.Distance, a.InRegistry).CompareTo((b.InTeam, b.Distance, b.InRegistry)));
        for (int i = 0; i < _ranks.Count; i++)
            Show(_ranks[i].Player, i < count);
        _ranks.Clear();
    }
}
