namespace Willowgate;

/// <summary>The score board of an activity map. Its kind of board has the number of the map's kind.</summary>
public sealed class ActivitySroreRankInfo : Component
{
    [Field] RankingListItem myData = null!, row = null!;
    [Field] SceneObject empty = null!;

    int _kind;

    protected override void OnEnabled()
    {
        Listen(UIRankingListBroadcastEvent.instance, RankingListBroadcast.Show, (int kind) => ShowRank(kind));
        Listen(SceneEventManager.instance, SceneEventEnum.ShowMap, (int _) => Request());
        this.AskWhileShown(Request);
    }

    void Request()
    {
        _kind = (int)SceneHelper.s_currentMapType;
        Draw([]);
        row.Owner.Above<ScrollView>()!.ToStart();
        if (Owner.ActiveInScene)
            RankingListDataManager.instance.Enabled(_kind);
    }

    void ShowRank(int kind)
    {
        if (kind == _kind)
            Draw(RankingListDataManager.instance.GetRankingDataByType(kind)?.data ?? []);
    }

    void Draw(List<RankingListData> board)
    {
        List<RankingListData> ranked = [.. board.Where(static entry => entry.ranking > 0).OrderBy(static entry => entry.ranking)];
        Rows.Fill(row, ranked, static (item, entry) => item.Init(entry));
        empty.Active = ranked.Count == 0;
        if (ranked.Find(static entry => entry.playerId == Helpers.PlayerInfo.m_ID) is { } own)
            myData.Init(own);
        else
            myData.ResetData();
    }
}
