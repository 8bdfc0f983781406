namespace Willowgate;

/// Shows while a boss is summoned, counts its time down, and offers the flight there.
public sealed class SummonButton : Component
{
    const int QuestionText = 10150, TimeText = 10153, GoneText = 10164, ShoesNeeded = 2;

    [Field] Label m_lable = null!;

    Drawn<int> _seconds;

    static SummonManager Summon => SummonManager.instance;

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
        var summon = Summon;
        if (!summon.m_worldBoss)
        {
            UIHelper.ShowHintOnlyOK(Helpers.Language(GoneText));
            return;
        }
        int boss = summon.m_monsterID;
        string question = string.Format(Helpers.Language(QuestionText), MonsterPropertyDefManager.GetDataByID(boss)?.m_name);
        // The boss may fall, and another one be summoned, while a question is open.
        if (await IStage.Current.Confirm(question) && Travel.CheckShoes(ShoesNeeded) && await Travel.ConfirmLeaving(summon.m_mapID)
            && summon.m_worldBoss && summon.m_monsterID == boss)
            Travel.Fly(summon.m_mapID, summon.m_posX, summon.m_posY, Travel.ToBoss, 0, summon.m_lineID);
    }
}
