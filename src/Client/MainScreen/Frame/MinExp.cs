using static Willowgate.CommonEnum;

namespace Willowgate;

/// <summary>The experience bar with its messages, the cut attribute, and the status line of some maps.</summary>
public sealed class MinExp : Component
{
    const int MonsterReason = 11, SilentReason = 13, BonusAttribute = 19, CutAttribute = 55, GainText = 800016;

    [Field] Sprite m_exp = null!;
    [Field] Label m_value = null!, qiegeAttr = null!, curCampLab = null!;

    Drawn<(long, int)> _experience;
    Drawn<(Map_Type, int, long, int, int)> _status;
    Drawn<int> _cut;

    public void JoinIn(bool isBottom) => UIRootInstrance.instance.JoinPanel(Owner, isBottom ? UIAnchorEnum.Bottom : UIAnchorEnum.Center);

    protected override void OnCreated() => ListenAlways(UIEventEnum.ExperienceChanged, SetExpValue);

    protected override void OnFrame()
    {
        var hero = Helpers.PlayerInfo;
        if (_experience.Update((hero.m_exp, hero.m_level)))
        {
            double share = PlayerExpDefManager.GetDataByID(hero.m_level) is { m_exp: > 0 } row
                ? Math.Min((double)hero.m_exp / row.m_exp, 1)
                : 1;
            (m_exp.Fill, m_value.Text) = ((float)share, FormattableString.Invariant($"经验 {share * 100:f2}%"));
        }
        int cut = Helpers.playerData.GetByBaseDataId(CutAttribute);
        if (_cut.Update(cut))
        {
            string value = AttributeDefManager.GetPlayerAttributeVal(CutAttribute, cut);
            qiegeAttr.Text = cut > 0 ? $"切割 {(value.Length > 0 ? value : $"{cut}")}" : "";
        }
        if (_status.Update((SceneHelper.s_currentMapType, hero.m_camp, hero.m_restReliveTime, hero.m_killBossCount,
            UArenaData.instance.SecondsLeft)))
        {
            curCampLab.Text = StatusOf(hero);
            curCampLab.Owner.Active = curCampLab.Text.Length > 0;
        }
    }

    static string StatusOf(GamePlayerInfo hero) => IMapRules.Current.Type switch
    {
        Map_Type.NightFight => $"您当前的阵营为:{(hero.m_camp == 1 ? "红方" : "蓝方")}",
        Map_Type.AreaFight => $"您当前剩余复活次数:{(hero.m_restReliveTime < 0 ? "无限次" : hero.m_restReliveTime)}",
        Map_Type.FamTreasure => $"剩余怪物数量:{hero.m_killBossCount}",
        Map_Type.Duchuangtianya when hero.m_killBossCount >= 0 => $"击杀怪物数量:{hero.m_killBossCount}/10",
        Map_Type.FightLand when UArenaData.instance.SecondsLeft is > 0 and var seconds => $"剩余时间：{seconds}秒",
        _ => "",
    };

    static void SetExpValue(long value, long added, int reason)
    {
        if (reason == SilentReason || added <= 0)
            return;
        long bonus = (long)(added - added / (Math.Max(Helpers.playerData.GetByBaseDataId(BonusAttribute), 0) / 10000m + 1));
        UIEventManager.instance.OnEvent(UIEventEnum.SideTip,
            reason != MonsterReason ? Helpers.Language(GainText) + added
            : bonus < 1 ? $"[80FF47]怪物经验+{added}"
            : $"[80FF47]怪物经验+{added}(加成{bonus})");
    }
}
