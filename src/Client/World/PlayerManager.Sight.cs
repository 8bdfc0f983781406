using System.Globalization;

namespace Willowgate;

/// How many other players are drawn: the hero's team first, then the nearest.
public partial class PlayerManager
{
    readonly HashSet<PlayerBase> m_showing = [];
    readonly List<PlayerBase> _byDistance = [];

    /// Whom a camera sees at the moment.
    public readonly HashSet<long> inCameraPlayerlist = [];

    internal void SetInScreen(long id, bool isSeen)
    {
        if (isSeen)
            inCameraPlayerlist.Add(id);
        else
            inCameraPlayerlist.Remove(id);
    }

    /// Beyond so many players the real shadows are too dear; and after so many seconds it is looked at again who is to be drawn.
    public static int GetScreenShowPlayerNum => (int)ShadowRule(0, 20);
    public static float GetScreenShowPlayerNumCheckTime => ShadowRule(1, 5);

    static float ShadowRule(int index, float usual) =>
        (Helpers.globalVariable?.m_roleShadowTime ?? "").Split(';') is var parts && index < parts.Length
            && float.TryParse(parts[index], CultureInfo.InvariantCulture, out float value) ? value : usual;

    static int Most => GameGlobalData.instance.m_isShowPlayerMesh ? LocallySaveFile.instance.ScreenNumLevel : 0;

    public int ShownCount => m_showing.Count;

    static bool IsMate(PlayerBase player)
    {
        var team = IFellows.Current.Team;
        for (int i = 0; i < team.Count; i++)
            if (team[i] == player.m_info.m_ID)
                return true;
        return false;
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
        _byDistance.Clear();
        _byDistance.AddRange(All);
        var centre = IHeroUnit.Current.Unit?.m_info.m_pos ?? default;
        _byDistance.Sort((a, b) => (!IsMate(a), Vector3.Distance(a.m_info.m_pos, centre)).CompareTo((!IsMate(b), Vector3.Distance(b.m_info.m_pos, centre))));
        for (int i = 0; i < _byDistance.Count; i++)
            Show(_byDistance[i], i < count);
        _byDistance.Clear();
    }
}
