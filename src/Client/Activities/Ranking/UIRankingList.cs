using static Willowgate.RankingList_Type;

namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>A tab of the ranking window was clicked.</summary>
    public Action<RankingButton>? rankingListOptionEvent;
}

[Window(FullScreen = true)]
public sealed class UIRankingList : UIPanelBase<RankingList, UIDataInfoBase>;

public sealed class RankingButton : Component
{
    [Field] int m_type = 0, tipText = 0;

    [Own] public RankingList_Type type => (RankingList_Type)m_type;
    [Own] public string Tip => Helpers.Language(tipText);

    void ButtonOnClick() => EventDeleManager.instance.rankingListOptionEvent?.Invoke(this);
}

/// <summary>One board at a time, the player's own line below it, and the figure of the selected player.</summary>
public sealed class RankingList : UIPanelControl
{
    const int SeeText = 600070, ChatText = 600069, AddFriendText = 600068, InviteText = 600067, UnrankedText = 760020;

    [Field] List<RankingButton> m_rankings = [];
    [Field] InfiniteScroll rows = null!;
    [Field] RankingListItem ownRow = null!;
    [Field] Label typeDes = null!, _tips = null!, figureName = null!, figurePower = null!;
    [Field] SceneObject noData = null!, loading = null!;
    [Field] ModelPreview m_model = null!;

    /// <summary>A copy, so that a page that comes later cannot change the rows under the list.</summary>
    RankingListData[] _listed = [];
    int _listedKind;
    RankingListData? curitem;

    /// <summary>The selected player's details, once they have come.</summary>
    gs2c_rank_look? _details;
    bool _opensDetails;

    static RankingListDataManager Store => RankingListDataManager.instance;

    /// <summary>Orders tabs by their kind.</summary>
    public static int Comparison(RankingButton first, RankingButton second) => second.type < first.type ? 1 : -1;

    public override void Show()
    {
        if (UIManager.instance.IsReturning)
        {
            AskAgain();
            // The figure has gone with the window.
            if (_details is { } details)
                UpdatePlayerInfo(details);
            Draw();
        }
        else
            RankingListOnClick(m_rankings.Find(static tab => tab.type == Store.m_type) ?? m_rankings[0]);
    }

    protected override void OnEnabled()
    {
        Listen(UIRankingListBroadcastEvent.instance, RankingListBroadcast.Show, OnBoard);
        Listen(UIEventEnum.RankPlayerInfoShow, UpdatePlayerInfo);
        Listen(() => ref EventDeleManager.instance.rankingListOptionEvent, RankingListOnClick);
        Listen(() => ref EventDeleManager.instance.rankItemNameButtonClickEvent, NameOnClick);
        Listen(UIEventEnum.Reconnected, AskAgain);
        // The own line shows the hero's values as they are now.
        Listen(UIEventEnum.FightingPower, _ => RedrawLate(Draw));
    }

    protected override void OnDisabled() => UIManager.instance.CloseUI<UIButtonList>();

    void RankingListOnClick(RankingButton chosen)
    {
        Store.m_type = chosen.type;
        foreach (var tab in m_rankings)
            tab.Owner.Get<Toggle>()!.SetQuietly(tab == chosen);
        _tips.Text = chosen.Tip;
        Store.Enabled((int)chosen.type);
        Select(null);
        Draw();
    }

    /// <summary>Only for what is missing: a list that has come stays where it is.</summary>
    void AskAgain()
    {
        if (_listed.Length == 0)
            Store.Enabled((int)Store.m_type);
        if (curitem is { } row && _details is null)
            Helpers.SeePlayer(row.playerId, BeforeSee_Type.RankList_See);
    }

    void OnBoard(int kind)
    {
        if (kind != (int)Store.m_type)
            return;
        Draw();
        if (curitem is null && Array.Find(_listed, IsAnother) is { } first)
            Select(first);
    }

    void Draw()
    {
        int kind = (int)Store.m_type;
        var board = Store.GetRankingDataByType(kind) ?? new();
        loading.Active = Store.IsLoading(kind);
        RankingListData[] listed = loading.Active ? [] : [.. board.data.Select(row => IsAnother(row) ? row : OwnRow(row.ranking))];
        bool isSameList = kind == _listedKind && listed.Length == _listed.Length;
        (_listed, _listedKind) = (listed, kind);
        noData.Active = !loading.Active && _listed.Length == 0;
        if (isSameList)
            rows.Refresh();
        else
            rows.InitCellData(_listed.Length, (row, index) =>
                row.Get<RankingListItem>()!.Init(_listed[index], Store.m_type, _listed[index].playerId == curitem?.playerId));
        SetMyRank(board);
    }

    void SetMyRank(RankingData board)
    {
        typeDes.Text = Store.m_type switch { LevelW => "物攻", LevelM => "魔法", LevelT => "道术", _ => "等级" };
        ownRow.Init(OwnRow(board.ranking), Store.m_type);
        if (board.ranking == 0)
            ownRow.ShowPlaceAs(loading.Active ? "" : Helpers.Language(UnrankedText));
    }

    /// <summary>The hero's values as they are now; the board has them as they were when it was asked for.</summary>
    static RankingListData OwnRow(int place)
    {
        Attribute_Type attack = Store.m_type switch
        {
            LevelW => Attribute_Type.Max_PhyAttack,
            LevelM => Attribute_Type.Max_MagAttack,
            LevelT => Attribute_Type.Max_TasAttack,
            _ => 0,
        };
        var player = Helpers.PlayerInfo;
        return new(new()
        {
            rank = place, player_id = IHeroUnit.Current.Id, name = player.m_name, career = (int)player.m_career,
            league_name = Helpers.playerData.m_leagueName, level = Helpers.level, reinlev = player.m_reinLev,
            fight = player.m_fightIngcapacity, vip = Helpers.playerData.GetByBaseDataId((int)attack),
        });
    }

    static bool IsAnother(RankingListData row) => row.playerId != IHeroUnit.Current.Id;

    void NameOnClick(RankingListItem item, bool showsMenu)
    {
        if (item.data is not { } row || !IsAnother(row))
            return;
        Select(row);
        if (!showsMenu)
            return;
        var player =
            new FriendData(row.playerId, row.career, row.name, row.level, row.reinlev, Online_State_Type.Offline, Friend_Option_Type.Recent,
            row.faction, row.sex);
        PlayerMenu.ShowButtons(item.Owner, player, new(Helpers.Language(SeeText), _ => See()), new(Helpers.Language(ChatText), Private),
            PlayerMenu.AddFriend(AddFriendText), PlayerMenu.Invite(InviteText));
    }

    void Select(RankingListData? row)
    {
        (curitem, _opensDetails) = (row, false);
        figureName.Text = row?.name ?? "";
        figurePower.Text = row is null ? "未选择玩家" : $"战力 {row.fighting}";
        rows.Refresh();
        if (row is not null && _details?.id == row.playerId)
            return;
        _details = null;
        m_model.Clear();
        if (row is not null)
            Helpers.SeePlayer(row.playerId, BeforeSee_Type.RankList_See);
    }

    void UpdatePlayerInfo(gs2c_rank_look details)
    {
        if (details.id != curitem?.playerId)
            return;
        _details = details;
        m_model.ShowWorn(details.career, details.sex, details.player_equip_item, hasGlow: true);
        if (_opensDetails)
            See();
    }

    /// <summary>Waits for the details if they have not come yet.</summary>
    void See()
    {
        _opensDetails = _details is null;
        if (_opensDetails)
            return;
        (UICharacter.LookPlayerInfo, Helpers.SeeType) = (_details, BeforeSee_Type.RankList_See);
        Helpers.SetPanelBeforeSee();
    }

    static void Private(FriendData player)
    {
        UIManager.instance.CloseUI<UIRankingList>();
        PlayerMenu.ChatFrom(nameof(UIRankingList)).Run(player);
    }
}
