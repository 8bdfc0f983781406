using static Willowgate.ActivityPrizeState_Type;

namespace Willowgate;

/// <summary>Pages of four packs. A page can also be bought whole: through a recharge option, or as the prize after its last pack.</summary>
public sealed class BuyEverDayActivityPanel : ActivityPanelBase
{
    const int PacksOfPage = 4;
    const int AllForYuanText = 11011, AllText = 11031, TotalYuanText = 11014, TotalText = 11033;

    /// <summary>`Id` is a row of `RushValDef`, or else of `ActivityPrizeDef`.</summary>
    readonly record struct Page(int Number, int Id, int Text)
    {
        public bool IsRecharge => RushValDefManager.GetDataByID(Id) is not null;
    }

    [Field] ChoiceTab panelBtns = null!;
    [Field] ActivityPrizeItem m_prizes = null!;
    [Field] Button oneKeyBuyBtn = null!;
    [Field] Label oldMoneyLab = null!;
    [Field] SceneObject oneKeyDot = null!;

    List<Page> _pages = [];
    int curPanel;

    RewardActivityDataBase Record => (RewardActivityDataBase)m_data!;

    public override void Init(ActivityDataBase? data)
    {
        var entries = Cells.Numbers(data?.m_notice ?? "", least: 2).Select(static entry => new Page(0, entry[0], entry[1]));
        _pages = [.. entries.OrderByDescending(static page => page.IsRecharge)
            .Select(static (page, number) => page with { Number = number })];
        curPanel = 0;
        base.Init(data);
    }

    protected override void Draw()
    {
        if (m_data is not RewardActivityDataBase record)
            return;
        DrawReset();
        Rows.Fill(panelBtns, _pages.Count > 1 ? _pages : [], (tab, page) =>
            tab.Show(ActivityTexts.Of(page.Text), page.Number == curPanel, PacksOf(page.Number).Exists(IsWaiting), () =>
                ClickSwitchColor(page.Number)));
        var packs = PacksOf(curPanel);
        Rows.Fill(m_prizes, packs, (card, pack) => card.Init(record, pack, pack.prizeIndex));

        oneKeyBuyBtn.Owner.Active = oldMoneyLab.Owner.Active = _pages.Count > 0;
        if (_pages.Count == 0)
            return;
        var shown = _pages[curPanel];
        oneKeyBuyBtn.Usable = !packs.Exists(static pack => pack is { prizeState: Yet } and ({ param1: > 0 } or { param2: > 0 }));
        oneKeyDot.Active = oneKeyBuyBtn.Usable;
        var all = ActivityPrizeDefManager.GetDataByID(shown.Id) ?? new();
        string currency = ItemManager.GetMoneyNameByType(PrizePrice.CurrencyOf(all.m_param1));
        oneKeyBuyBtn.Caption!.Text = shown.IsRecharge
            ? ActivityTexts.Of(AllForYuanText, RechargeLinks.PriceOf(shown.Id))
            : ActivityTexts.Of(AllText, all.m_param2, currency);
        int total = packs.Sum(static pack => PrizePrice.OfPack(pack).Amount);
        oldMoneyLab.Text = ActivityTexts.Of(shown.IsRecharge ? TotalYuanText : TotalText, total, currency);
    }

    static bool IsWaiting(PrizeData pack) => pack.prizeState == Can || pack is { prizeState: Not, param1: 0, param2: 0 };

    List<PrizeData> PacksOf(int page) =>
        [.. Enumerable.Range(page * PacksOfPage + 1, PacksOfPage).Select(Record.GetActivityPrizeData).OfType<PrizeData>()];

    void ClickSwitchColor(int page)
    {
        curPanel = page;
        Draw();
    }

    void ClickOneKeyBuy()
    {
        if (_pages[curPanel].IsRecharge)
            RechargeLinks.instance.Buy(_pages[curPanel].Id);
        else if (Record.GetActivityPrizeData((curPanel + 1) * PacksOfPage + 1) is { } all && PrizePrice.OfPack(all).CanPay()
            && !Helpers.BagIsFull(PacksOf(curPanel).SelectMany(static pack => pack.props), tip: true))
            Claim(all);
    }
}
