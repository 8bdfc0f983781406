namespace Willowgate.PracticeServer;

/// <summary>The five devils, and the great one with its insurance.</summary>
sealed class DevilsFeature : IServerFeature
{
    const int GreatDevil = 6, TopLevel = 10, FullProgress = 10000, ProgressPerFailure = 2000, ForgePercent = 60, GoldPerLevel = 20,
        HealthPerLevel = 100;

    GrowthRules _rules = null!;

    sealed class Great
    {
        public int Level { get; set; }

        /// <summary>How many times the cost a failure pays back: 0, 5 or 10.</summary>
        public int Insured { get; set; }

        public int Cost => GoldPerLevel * (Level + 1);
    }

    public void Register(Server server)
    {
        _rules = server.Shared<GrowthRules>();
        server.OnNpcOperation(NpcOperation.AskDevils, static (session, _) => SendDevils(session));
        server.OnNpcOperation(NpcOperation.TrainDevil, (session, content) => Attempt(session, GrowthRules.Numbers(content)));
        server.OnNpcOperation(NpcOperation.AskInsurance, static (session, _) => SendGreat(session));
        server.OnNpcOperation(NpcOperation.InsureFive, static (session, _) => Insure(session, 5));
        server.OnNpcOperation(NpcOperation.InsureTen, static (session, _) => Insure(session, 10));
    }

    /// <summary>Gives the role the effects of the five devils, the attack of their milestones, and the health of the great one.</summary>
    public static void Recount(Session session)
    {
        const int MaxHealth = (int)Attribute_Type.Max_Health;
        const int IgnoreDefence = (int)Attribute_Type.DefenOverLook, Leech = (int)Attribute_Type.SuckBlood,
            CriticalDamage = (int)Attribute_Type.CriticalHit, OnePercent = 100;
        int[] levels = session.Of<GrowthState>().DevilLevels;
        int[][] milestones = Cells.Numbers(GlobalVariableDefManager.GetDataByID(1)?.m_shenmo ?? "", least: 3);
        var progress = session.Of<Progress>();
        progress.SetBonus("devils",
            (Leech, levels[0] * OnePercent), (CriticalDamage, levels[1] * 2 * OnePercent), (IgnoreDefence, levels[4] * 2 * OnePercent),
            (Progress.AnyLowerAttackId, milestones.ElementAtOrDefault(levels.Min() - 1)?[1] ?? 0),
            (Progress.AnyUpperAttackId, milestones.ElementAtOrDefault(levels.Max() - 1)?[2] ?? 0),
            (MaxHealth, session.Of<Great>().Level * HealthPerLevel));
        var attacks = Progress.AttackIds.Select(id => (id, (double)levels[2]));
        progress.SetPercentBonus("devils", attacks.Append((MaxHealth, levels[3] * 2)));
    }

    static void SendDevils(Session session)
    {
        var (levels, progress) = (session.Of<GrowthState>().DevilLevels, session.Of<GrowthState>().DevilProgress);
        session.Send(new gs2c_get_smalldevil_data
        {
            xixueLev = levels[0], baolvLev = levels[1], attLev = levels[2], adHpLev = levels[3], fyhsLev = levels[4],
            xixuelevcost = progress[0], baolvlevcost = progress[1], attlevcost = progress[2], adhplevcost = progress[3],
            fyhslevcost = progress[4],
        });
    }

    static void SendGreat(Session session)
    {
        var great = session.Of<Great>();
        session.Send(new gs2c_get_bigdevil_data
        {
            toubao5state = great.Insured == 5 ? 1 : 0, toubao10state = great.Insured == 10 ? 1 : 0, cost = great.Cost, lev = great.Level,
        });
    }

    void Attempt(Session session, int[] request)
    {
        var state = session.Of<GrowthState>();
        var settings = GlobalVariableDefManager.GetDataByID(1)!;
        if (request is [GreatDevil])
            Forge(session);
        else if (request is not [>= 1 and <= GrowthState.Devils and var code, .. var replaced] || state.DevilLevels[code - 1] >= TopLevel)
            session.AnswerNpc(NpcResult.Invalid);
        else if (GrowthRules.Pay(session, settings.m_ghost, replaced))
        {
            ref int progress = ref state.DevilProgress[code - 1];
            bool rises = progress >= FullProgress || _rules.Roll(5 + progress / 1000.0);
            progress = rises ? 0 : progress + ProgressPerFailure;
            if (rises)
            {
                session.Did(DeedKind.Raised, (int)GrowthDeed.Devil, detail: ++state.DevilLevels[code - 1]);
                Recount(session);
            }
            if (state.DevilLevels.Min() == TopLevel)
                TitlesFeature.Grant(session, settings.m_shenmo_chenghao);
            SendDevils(session);
        }
    }

    void Forge(Session session)
    {
        var great = session.Of<Great>();
        if (!session.TryPayOrTip(new Goods(Purse.Gold, great.Cost)))
            return;
        bool rises = _rules.Roll(ForgePercent);
        if (rises)
        {
            great.Level++;
            Recount(session);
        }
        else
            session.Give(new Goods(Purse.Gold, great.Cost * great.Insured));
        great.Insured = 0;
        session.Tip(rises ? "锻造成功" : "锻造失败");
        SendGreat(session);
    }

    /// <summary>The premium is half of what a failure pays back. Who is insured already pays the difference.</summary>
    static void Insure(Session session, int times)
    {
        var great = session.Of<Great>();
        if (times <= great.Insured)
        {
            session.AnswerNpc(NpcResult.Invalid);
            return;
        }
        if (!session.TryPayOrTip(new Goods(Purse.Gold, great.Cost * (times - great.Insured) / 2)))
            return;
        great.Insured = times;
        SendGreat(session);
    }
}
