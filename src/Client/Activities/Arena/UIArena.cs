namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIArena : UIPanelBase<ArenaCurrent, UIDataInfoBase>;

/// <summary>Three opponents, and the player's rank, rewards, record and challenges.</summary>
public sealed class ArenaCurrent : UIPanelControl
{
    const int ChallengeTicket = 20000201, ChangeSeconds = 3, PriceText = 10043, LimitText = 10045, TicketText = 40046;

    [Field] List<ArenaOpponent> opponents = [];
    [Field] Label MineRank = null!, DegreeValue = null!, RecordItem = null!;
    [Field] ScrollView RecordPanel = null!;
    [Field] SceneObject noRecord = null!, noReward = null!;
    [Field] Prop reward = null!;
    [Field] Button ChangeBtn = null!;

    Countdown? _changeLock;

    static UArenaData Store => UArenaData.instance;

    public override void Show() => ArenaOpen();

    public void ChallengeBtnCallBack(Challenge_Player opponent)
    {
        if (Store.Degree < 1)
            OfferPurchase("今日购买次数已达上限");
        else if (GatewayClient.Inst.Send(new c2gs_begin_start_arena { rank = opponent.m_rank }))
            Store.m_currentplayername = opponent.m_name;
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ArenaOpen, ArenaOpen);
        Listen(UIEventEnum.ArenaChangePlayer, ChangePlayerHandler);
        Listen(UIEventEnum.ArenaMsg, ChangeNum);
        // A new day renews the challenges.
        Listen(UIEventEnum.UpdateServiceOpenDays, UArenaData.SendOpenMsg);
        this.AskWhileShown(UArenaData.SendOpenMsg);
    }

    void ArenaOpen()
    {
        MineRank.Text = Store.Rank > 0 ? $"{Store.Rank}" : Store.IsKnown ? "未上榜" : "";
        ChangeNum();
        InitMsg();
        InitReward();
        ChangePlayerHandler();
    }

    void ChangeNum() => DegreeValue.Text = Store.IsKnown ? $"{Store.Degree}" : "";

    /// <summary>Scrolled to the latest fight, which tells the result to a player who has just returned.</summary>
    void InitMsg()
    {
        noRecord.Active = Store.IsKnown && Store.Challenge_Msgs.Count == 0;
        Rows.Fill(RecordItem, Store.Challenge_Msgs, static (line, fight) => line.Text = fight.Describe());
        RecordItem.Owner.Parent!.Get<Grid>()!.Layout();
        RecordPanel.ToStart();
        RecordPanel.ScrollTo(0, 1);
    }

    void InitReward()
    {
        PropData[] rewards =
        [
            .. ArenaDefManager.data.Values.Where(static band => band.m_min_rank <= Store.Rank && Store.Rank <= band.m_max_rank)
                .SelectMany(static band => Cells.Numbers(band.m_items, least: 2))
                .Select(static entry => new PropData(entry[0], entry[1], 0)),
        ];
        noReward.Active = Store.IsKnown && rewards.Length == 0;
        reward.Fill(rewards);
    }

    void ChangePlayerHandler()
    {
        foreach (var (index, card) in opponents.Index())
            card.Show(Store.Challenge_Players.ElementAtOrDefault(index));
    }

    void BuyBtnCallBack()
    {
        if (Store.Degree > 0)
            Tip("剩余次数不足时才能购买");
        else
            OfferPurchase(ActivityTexts.Of(LimitText));
    }

    void OfferPurchase(string limitTip)
    {
        if (UIHelper.GetItemNumber(ChallengeTicket) > 0)
            AskToBuy(ActivityTexts.Of(TicketText));
        else if (Store.PurchasesLeft > 0)
            AskToBuy(ActivityTexts.Of(PriceText, Store.GetCoinNum(), 1, Helpers.playerData.m_vipLevel, Store.PurchasesLeft,
                Store.GetBindGoldNum()));
        else
            Tip(limitTip);
    }

    static async void AskToBuy(string question)
    {
        if (await IStage.Current.Confirm(question))
            GatewayClient.Inst.Send(new c2gs_buy_challenge_arena());
    }

    static void Tip(string text) => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, text);

    void ChangeBtnCallBack()
    {
        GatewayClient.Inst.Send(new c2gs_change_arena());
        _changeLock ??= new(this, left =>
            (ChangeBtn.Usable, ChangeBtn.Caption!.Text) = (left == 0, left > 0 ? $"[b02818]{left}[-]" : "换一批"));
        _changeLock.Begin(ChangeSeconds);
    }
}

/// <summary>The card of one opponent.</summary>
public sealed class ArenaOpponent : Component
{
    [Field] SceneObject details = null!, vacant = null!;
    [Field] Label nameLabel = null!, rankLabel = null!, levelLabel = null!, fightLabel = null!;
    [Field] ModelPreview stand = null!;

    Challenge_Player? _shown;

    public void Show(Challenge_Player? opponent)
    {
        (_shown, details.Active, vacant.Active) = (opponent, opponent is not null, opponent is null && UArenaData.instance.IsKnown);
        if (opponent is null)
        {
            stand.Clear();
            return;
        }
        (nameLabel.Text, rankLabel.Text) = (opponent.m_name, $"{opponent.m_rank}名");
        (levelLabel.Text, fightLabel.Text) = ($"{opponent.m_level}", $"{opponent.m_fight}");

        // The wire has no career; the weapon tells how he holds it.
        int career = ItemDefManager.GetDataByID(opponent.m_weapon)?.m_usecareer ?? 0;
        stand.ShowPlayer(career, opponent.m_sex, opponent.m_coat, opponent.m_weapon, opponent.m_wing, opponent.m_weapon_strong);
    }

    void OnChallenge()
    {
        if (_shown is not null)
            Owner.Above<ArenaCurrent>()!.ChallengeBtnCallBack(_shown);
    }
}
