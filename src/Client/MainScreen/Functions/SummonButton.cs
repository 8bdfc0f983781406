namespace Willowgate;

/// <summary>Shows while a boss is summoned, counts its time down, and offers the flight there.</summary>
public sealed class SummonButton : Component
{
    const int QuestionText = 10150, TimeText = 10153, GoneText = 10164, ShoesNeeded = 2;

    [Field] Label m_lable = null!;

    Drawn<int> _seconds;

    static SummonManager Summon => SummonManager.instance;

    static (int Monster, int Map, int Line, int X, int Y) Boss =>
        (Summon.m_monsterID, Summon.m_mapID, Summon.m_lineID, Summon.m_posX, Summon.m_posY);

    protected override void OnCreated()
    {
        ListenAlways(UIEventEnum.Summon_Boss, Refresh);
        ListenAlways(UIEventEnum.Summon_Boss_Dead, Refresh);
    }

    protected override void OnStart() => Refresh();

    protected override void OnFrame()
    {
        if (Summon is not { m_bShowCountDown: true, m_time: { } time })
            return;
        int left = (int)(Summon.m_worldBossTime - time.GetPassTime());
        if (left < 1)
            Summon.CloseWorldBoss();
        else if (_seconds.Update(left))
            m_lable.Text = string.Format(Helpers.Language(TimeText), left / 60, left % 60);
    }

    void Refresh() =>
        (Owner.Get<FunctionManageItem>()!.IsAvailable, m_lable.Owner.Active) = (Summon.m_time is not null, Summon.m_bShowCountDown);

    async void Click()
    {
        var boss = Boss;
        string question = string.Format(Helpers.Language(QuestionText), MonsterPropertyDefManager.GetDataByID(boss.Monster)?.m_name);
        if (Summon.m_worldBoss && !await IStage.Current.Confirm(question))
            return;
        // It may have gone during the question, and another one may have come.
        if (!Summon.m_worldBoss || Boss != boss)
            UIHelper.ShowHintOnlyOK(Helpers.Language(GoneText));
        else if (Travel.CheckShoes(ShoesNeeded) && await Travel.ConfirmLeaving(boss.Map) && Boss == boss)
            Travel.Fly(boss.Map, boss.X, boss.Y, Travel.ToBoss, 0, boss.Line);
    }
}
