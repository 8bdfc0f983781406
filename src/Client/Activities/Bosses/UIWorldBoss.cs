namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>A row of the boss window was selected.</summary>
    public Action<WorldBossInfo>? worldBossInfoEvent;
}

[Window(FullScreen = true)]
public sealed class UIWorldBoss : UIPanelBase<WorldBoss, UIDataInfoBase>
{
    public const string Name = nameof(UIWorldBoss);
}

/// <summary>Tabs on top, the tab's bosses at the left, the selected one beside them.</summary>
public sealed class WorldBoss : UIPanelControl
{
    const int FirstTabText = 71000001;

    [Field] ChoiceTab bossTab = null!;
    [Field] UIWorldBossNode bossRow = null!;
    [Field] WorldBossNodeInfo m_infoFace = null!;
    [Field] SceneObject empty = null!;

    WorldBossInfo? _selected;

    static WorldBossManager Bosses => WorldBossManager.instance;

    public override void Show()
    {
        Select(UIManager.instance.IsReturning ? _selected : null);
        if (!UIManager.instance.IsReturning)
            ToFirstRow();
    }

    public void ClickCurType(int type)
    {
        if (type == Bosses.curBossType)
            return;
        Bosses.curBossType = type;
        Draw();
        ToFirstRow();
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.WorldBossesReported, Draw);
        Listen(UIEventEnum.WorldBossChallengesChanged, _ => Draw());
        Listen(() => ref EventDeleManager.instance.worldBossInfoEvent, Select);
    }

    void ToFirstRow() => bossRow.Owner.Above<ScrollView>()!.ToStart();

    void Select(WorldBossInfo? boss)
    {
        _selected = boss;
        Draw();
    }

    void Draw()
    {
        List<int> types = [.. Bosses.typeList.Keys.Where(static type => type > 0).Order()];
        if (!types.Contains(Bosses.curBossType))
            Bosses.curBossType = types.FirstOrDefault();
        Rows.Fill(bossTab, types, (tab, type) =>
            tab.Show(Helpers.Language(FirstTabText + types.IndexOf(type)), type == Bosses.curBossType, hasDot: false, () =>
                ClickCurType(type)));

        var listed = types.Count > 0 ? Bosses.typeList[Bosses.curBossType] : [];
        _selected = listed.Find(boss => boss == _selected) ?? listed.FirstOrDefault();
        Rows.Fill(bossRow, listed, (row, boss) => row.SetInfo(boss, boss == _selected));
        empty.Active = _selected is null;
        m_infoFace.SetInfo(_selected);
    }
}

/// <summary>One boss of the list, with its line or the time until it returns.</summary>
public sealed class UIWorldBossNode : Component
{
    const int AliveText = 900346;

    [Field] Label m_name = null!, m_vip = null!, m_time = null!;
    [Field] Sprite bossIcon = null!, headBg = null!;
    [Field] Vector4 aliveColor = Vector4.One, deadColor = Vector4.One;

    WorldBossInfo? _boss;
    Drawn<long> _secondsLeft;

    public void SetInfo(WorldBossInfo boss, bool isSelected)
    {
        _boss = boss;
        m_name.Text = boss.Monster?.m_name ?? "";
        m_vip.Text = $"VIP{boss.m_def.m_vip}";
        m_vip.Owner.Parent!.Active = boss.m_def.m_vip > 0;
        bossIcon.Picture = boss.Monster?.m_head ?? "";
        Owner.Get<Sprite>()!.Picture = isSelected ? "mianban02" : "mianban01";
        headBg.Picture = isSelected ? "toux_boss_02" : "toux_boss_01";
        m_time.Text = boss.m_count?.GetTimeString() ?? ActivityTexts.Of(AliveText, boss.m_line);
        m_time.Color = boss.m_bAlive ? aliveColor : deadColor;
    }

    protected override void OnFrame()
    {
        if (_boss?.m_count is { } countdown && _secondsLeft.Update(countdown.restSeconds))
            m_time.Text = countdown.GetTimeString();
    }

    void OnClick() => EventDeleManager.instance.worldBossInfoEvent?.Invoke(_boss!);
}

/// <summary>The selected boss: where it stands, what it drops, and what the flight there costs.</summary>
public sealed class WorldBossNodeInfo : Component
{
    const int RulesText = 10070146;

    [Field] Label bossName = null!, bossLevel = null!, m_copyName = null!, m_info = null!, consum = null!, restChallengeTime = null!;
    [Field] Sprite portrait = null!;
    [Field] Button m_enterBtn = null!;
    [Field] Prop Rewards = null!;

    WorldBossInfo? _boss;

    public void SetInfo(WorldBossInfo? boss)
    {
        Owner.Subject = _boss = boss;
        Owner.Active = boss is not null;
        if (boss is null)
            return;
        var row = boss.m_def;
        bossName.Text = boss.Monster?.m_name ?? "";
        bossLevel.Text = $"{boss.Monster?.m_level}级";
        portrait.Picture = boss.Monster?.m_head ?? "";
        m_copyName.Text = MapDefManager.GetDataByID(row.m_mapID)?.m_name ?? "";
        m_info.Text = ActivityTexts.Of(row.m_info);
        consum.Text = row.m_boss.Length > 0 ? Reincarnation.GetNeedMat(row.m_boss) : "免费";
        restChallengeTime.Text = $"{Math.Max(boss.restChallengeTime, 0)}";
        m_enterBtn.LooksUsable = boss.m_bAlive;
        Rewards.Fill([.. Cells.Numbers(row.m_boss_diaoluo).SelectMany(static ids => ids).Select(static id => new PropData(id, 1))]);
    }

    void OpenRule() => UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(ActivityTexts.Of(RulesText));

    /// <summary>Also to a dead boss: the player may wait there for it.</summary>
    async void OnTravel() => await BossTravel.Begin(_boss!);
}
