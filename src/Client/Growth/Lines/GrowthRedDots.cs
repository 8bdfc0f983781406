using Page = Willowgate.CharacterDetailPanelType;

namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>The answer of a weapon soul's red-dot rule has changed.</summary>
    public static readonly UIEvent SoulDotChanged = new(21019);
}

/// <summary>The last answers of the growth red dots.</summary>
public sealed class GrowthDotAnswers : RoleStore<GrowthDotAnswers>
{
    internal HashSet<RedDotType> Lit { get; } = [];
}

/// <summary>A red-dot rule of growth. `isDue` adds the items on which its answer depends to the set that it is given.</summary>
sealed class GrowthRedDot(RedDotType type, BottomRemindType reminder, Func<HashSet<int>, bool> isDue, Action open, Page page = Page.none)
    : RedDotBase
{
    public override RedDotType GetRedDotType() => type;

    public override void AddEvent()
    {
        base.AddEvent();
        Listen(UIEventEnum.GrowthChanged, CheckRedState);
        Listen(UIEventEnum.HeroLevel, CheckRedState);
        Listen(UIEventEnum.BagReplaced, CheckRedState);
        Listen(UIEventEnum.LookedAtPlayerChanged, () => RedDotManager.instance.NotifyAll(type));
    }

    /// <summary>One more event at which the rule is asked again.</summary>
    public GrowthRedDot Also(IEvent change)
    {
        Listen(change, CheckRedState);
        return this;
    }

    public override bool ShowRedDot(object[]? args)
    {
        if (!base.ShowRedDot(args) || Helpers.PlayerInfo.m_ID == 0)
            return false;
        bool isLit = isDue(itemList);
        var last = GrowthDotAnswers.instance.Lit;
        if (isLit ? last.Add(type) : last.Remove(type))
            Remind(isLit);
        return isLit && !LookedAtPlayer.IsShown;
    }

    public override void OpenUI() => open();

    void Remind(bool isLit)
    {
        if (reminder == BottomRemindType.Binghun)
            UIEventManager.instance.OnEvent(UIEventEnum.SoulDotChanged);
        // One ring may go out while others are still due.
        if (reminder == BottomRemindType.GodRing
            && (isLit ? page : Array.Find(GodRing.All, static ring => GrowthDotAnswers.instance.Lit.Contains(ring.Dot))?.Page) is { } due)
            ReminderStore.instance.godRingType = (int)due;
        if (reminder != BottomRemindType.None)
            EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(reminder, isLit);
    }
}

/// <summary>The table of the 41 rules.</summary>
static class GrowthRedDots
{
    static readonly RedDotType[] s_lookTabs =
        [RedDotType.Character_SZ_1, RedDotType.Character_SZ_2, RedDotType.Character_SZ_3, RedDotType.Character_SZ_4];

    static GamePlayerInfo Hero => Helpers.PlayerInfo;

    public static void Register()
    {
        foreach (var rule in All())
            RedDotManager.instance.Register(rule);
    }

    static IEnumerable<GrowthRedDot> All()
    {
        yield return OnPage(RedDotType.Character_Zs, BottomRemindType.Rein, Page.reincation, static items =>
            CanRise(Ladder.OfRebirth(Hero.m_reinLev), items));
        yield return OnPage(RedDotType.Character_Ng, BottomRemindType.NeiGong, Page.neigong, Line(UINeiGongPanel.FunctionId));
        yield return OnPage(RedDotType.Character_Bless, BottomRemindType.GodBless, Page.godBlessing, CanBless)
            .Also(UIEventEnum.ItemLuckChanged);
        yield return OnPage(RedDotType.Character_Sm, BottomRemindType.None, Page.evoil, CanBeginDevil).Also(UIEventEnum.DevilsChanged);
        yield return new GrowthRedDot(RedDotType.Job, BottomRemindType.Job, static items => CanRise(Ladder.OfRank(Hero.m_jobLev), items),
            UIJob.OpenOwn)
            .Also(UIEventEnum.RankChanged);
        foreach (var line in (WingLine[])[WingLine.Wings, WingLine.Mounts])
            yield return new GrowthRedDot(line.Dot, line.Reminder, _ => line.CanRise, line.Open).Also(line.Changed);
        for (int i = 0; i < 4; i++)
        {
            int tab = i + 1;
            yield return OnPage(RedDotType.Character_SX_ql + i, BottomRemindType.SiXiang, Page.sixiang,
                Line(UISixiangUpLevel.FirstFunction + i));
            yield return OnPage(RedDotType.Character_ZJ_tian + i, BottomRemindType.Zijue, Page.zijue,
                Line(UIZijueUpLevel.FirstFunction + i));
            yield return OnPage(s_lookTabs[i], BottomRemindType.None, Page.fashionPanel,
                items => Fashion.LooksOf(tab, Hero.m_sex).Count(look => CanRise(Ladder.OfHero(look.m_iD), items)) > 0);
        }
        foreach (var soul in WeaponSoul.All)
            foreach (var line in Enum.GetValues<SoulLine>())
                yield return new(soul.Dot(line), BottomRemindType.Binghun, items =>
                    CanRise(Ladder.OfHero(soul.Function(line)), items) && soul.IsUnlocked(line),
                    static () => UIManager.instance.OpenUI<UIBinghun>());
        foreach (var ring in GodRing.All)
            yield return ring.Function > 0
                ? OnPage(ring.Dot, BottomRemindType.GodRing, ring.Page, Line(ring.Function))
                : OnPage(ring.Dot, BottomRemindType.GodRing, ring.Page, _ => ring.CanActivate).Also(UIEventEnum.EquipmentChanged);
    }

    static GrowthRedDot OnPage(RedDotType type, BottomRemindType reminder, Page page, Func<HashSet<int>, bool> isDue) =>
        new(type, reminder, isDue, () => UICharacter.OpenOwn(page), page);

    static Func<HashSet<int>, bool> Line(int function) => items => CanRise(Ladder.OfHero(function), items);

    static bool CanRise(Ladder ladder, HashSet<int> items)
    {
        items.UnionWith(Cells.Cost(ladder.Next?.Cost ?? "").Keys);
        return ladder.CanRise;
    }

    static bool CanBless(HashSet<int> items)
    {
        items.Add(Blessing.ItemId);
        return Blessing.HeldCount > 0 && Blessing.CanRise;
    }

    static bool CanBeginDevil(HashSet<int> items)
    {
        items.UnionWith(Cells.Cost(Devils.Cost).Keys);
        if (Devils.instance.Record is { } record)
            return Devil.All.Any(devil => devil.Level(record) < 1) && SynthesisDefManager.IsMatEnough(Devils.Cost, notify: false);
        Devils.instance.Ask();
        return false;
    }
}
