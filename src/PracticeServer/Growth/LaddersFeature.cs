namespace Willowgate.PracticeServer;

/// <summary>Growth lines, rebirth, rank, refining and blessing.</summary>
sealed class LaddersFeature : IServerFeature
{
    const int InnerPower = 26, FirstSoul = 35, LastSoul = 46, FirstRefine = 51, Souls = 4;
    const int TitledRank = 2, RankTitle = 1;

    GrowthRules _rules = null!;

    public void Register(Server server)
    {
        _rules = server.Shared<GrowthRules>();
        server.Entering += AddState;
        server.OnNpcOperation(NpcOperation.RaiseLine, (session, content) =>
            Rise(session, GrowthRules.Numbers(content), static function => function is not (InnerPower or >= FirstSoul and <= LastSoul)));
        server.OnNpcOperation(NpcOperation.RaiseInnerPower, (session, content) =>
            Rise(session, GrowthRules.Numbers(content), static function => function == InnerPower));
        foreach (var operation in (NpcOperation[])[NpcOperation.RaiseSoulStage, NpcOperation.RaiseSoulLevel, NpcOperation.RaiseSoulStar])
            server.OnNpcOperation(operation, (session, content) => RaiseSoul(session, operation, GrowthRules.Numbers(content)));
        server.OnNpcOperation(NpcOperation.RefineSoul, (session, content) => RefineSoul(session, GrowthRules.Numbers(content)));
        server.On<c2gs_get_binhun_xilain>(static (session, request) => session.Send(RefinedOf(session, request.type)));
        server.On<c2gs_zhuan_sheng>(RaiseRebirthOrRank);
        server.OnUseItem(ItemUse_Type.Blessing, Bless);
        server.DayBegan += ReduceBlessing;

        server.Command("grow", "sets the level of a growth line, by its function id, or of \"rebirth\" or \"rank\"", Grow);
        server.Command("answer", "sends an answer to an NPC operation: code, level, type",
            static (Session session, int code, long level, int type) => session.AnswerNpc((NpcResult)code, level, type));
        server.Command("roll", "growth attempts \"win\", \"lose\" or are \"free\"", (string outcome) => _rules.ForcedRoll = outcome switch
        {
            "win" => true,
            "lose" => false,
            "free" => null,
            _ => throw new CommandException("a roll is win, lose or free"),
        });
    }

    static void AddState(Session session, gs2c_player_property property)
    {
        var state = session.Of<GrowthState>();
        property.reinLev = state.Rebirth;
        property.grade.AddRange(state.Rows.Values.Select(row => new properity { id = (int)GradeEntry.ServiceRow, value = row }));
        property.grade.AddRange(
            [new() { id = (int)GradeEntry.Rank, value = state.Rank }, new() { id = (int)GradeEntry.Blessing, value = state.Blessing }]);
    }

    static int StageOf(Session session, int soul) => session.Of<GrowthState>().LevelOf(FirstSoul + (soul - 1) * 3);

    /// <summary>0 for stars, 1 for refining.</summary>
    static int StageNeeded(int index) =>
        Cells.Numbers(GlobalVariableDefManager.GetDataByID(1)?.m_binhun_tiaojian ?? "").ElementAtOrDefault(index)?[0] ?? 0;

    void RaiseSoul(Session session, NpcOperation operation, int[] request)
    {
        if (request is [>= 1 and <= Souls and var soul, .. var rest]
            && (operation != NpcOperation.RaiseSoulStar || StageOf(session, soul) >= StageNeeded(0)))
            Rise(session, rest, function => function == FirstSoul + (soul - 1) * 3 + operation - NpcOperation.RaiseSoulStage,
                operation == NpcOperation.RaiseSoulStar ? NpcResult.StarFailed : NpcResult.RollFailed);
        else
            session.AnswerNpc(NpcResult.Invalid);
    }

    /// <summary>The request is the next row of a line, then the replaced items.</summary>
    void Rise(Session session, int[] request, Func<int, bool> isOfOperation, NpcResult failure = NpcResult.RollFailed)
    {
        var state = session.Of<GrowthState>();
        if (request is not [var id, .. var replaced] || Attribute_summaryDefManager.GetDataByID(id) is not { } row
            || !isOfOperation(row.m_tipy)
            || row != state.NextOf(row.m_tipy) || !GrowthRules.Meets(session, row.m_strengthening_conditions))
        {
            session.AnswerNpc(NpcResult.Invalid);
            return;
        }
        if (!GrowthRules.Pay(session, row.m_consume, replaced))
            return;
        if (_rules.Roll(row.m_success_rate))
            SetRow(session, row);
        else
            session.AnswerNpc(failure);
    }

    static void SetRow(Session session, Attribute_summaryDef row)
    {
        session.Of<GrowthState>().Rows[row.m_tipy] = row.m_id;
        Announce(session, row.m_tipy, row.m_level, row.m_id, NpcValue.LineRow);
    }

    static void Announce(Session session, int deed, int level, int value, NpcValue type)
    {
        GrowthState.Recount(session);
        session.Did(DeedKind.Raised, deed, detail: level);
        session.AnswerNpc(type, value);
    }

    static void RaiseRebirthOrRank(Session session, c2gs_zhuan_sheng request)
    {
        var state = session.Of<GrowthState>();
        var progress = session.Of<Progress>();
        if (session.Refusal != 0)
            session.AnswerNpc((NpcResult)session.Refusal);
        else if (request.type == (int)NpcValue.Rebirth)
        {
            if (ReincarnationDefManager.GetDataByID(state.Rebirth + 1) is not { } row)
                session.AnswerNpc(NpcResult.NoRebirthRow);
            else if (progress.Level < row.m_player_level)
                session.AnswerNpc(NpcResult.LevelTooLow);
            else if (GrowthRules.Pay(session, row.m_consume))
            {
                progress.Set(Property_Type.Exp, 0);
                progress.ChangeTogether(() =>
                {
                    progress.Gain(Property_Type.Level, -row.m_reduce_level);
                    SetRebirth(session, row.m_level);
                });
            }
        }
        else if (request.type != (int)NpcValue.Rank || OfficialtitleDefManager.GetDataByID(state.Rank + 1) is not { } rank)
            session.AnswerNpc(NpcResult.Invalid);
        else if (!GrowthRules.Meets(session, rank.m_levlimit))
            session.Tip("未达到晋升条件");
        else if (GrowthRules.Pay(session, rank.m_consume))
            SetRank(session, rank.m_level);
    }

    static void SetRebirth(Session session, int level)
    {
        session.Of<GrowthState>().Rebirth = level;
        Announce(session, (int)GrowthDeed.Rebirth, level, level, NpcValue.Rebirth);
    }

    static void SetRank(Session session, int rank)
    {
        session.Of<GrowthState>().Rank = rank;
        session.Of<Progress>().Set(Property_Type.JobLev, rank);
        Announce(session, (int)GrowthDeed.Rank, rank, rank, NpcValue.Rank);
        if (rank >= TitledRank)
            TitlesFeature.Grant(session, RankTitle);
    }

    static void Grow(Session session, string line, int level)
    {
        if (line == "rebirth" && (level == 0 || ReincarnationDefManager.GetDataByID(level) is not null))
            SetRebirth(session, level);
        else if (line == "rank" && (level == 0 || OfficialtitleDefManager.GetDataByID(level) is not null))
            SetRank(session, level);
        else if (int.TryParse(line, out int function) && Attribute_summaryDefManager.GetData(function, level) is { } row)
            SetRow(session, row);
        else
            throw new CommandException($"the line {line} has no level {level}");
    }

    static gs2c_binhun_xilian RefinedOf(Session session, int soul)
    {
        var all = session.Of<GrowthState>().Refined;
        return all.TryGetValue(soul, out var refined) ? refined : all[soul] = new() { type = soul };
    }

    void RefineSoul(Session session, int[] request)
    {
        if (request is not [>= 1 and <= Souls and var soul, var id, .. var replaced] || StageOf(session, soul) < StageNeeded(1))
        {
            session.AnswerNpc(NpcResult.SoulRefiningFailed);
            return;
        }
        var refined = RefinedOf(session, soul);
        if (id == (int)SoulRefining.Adopt && refined.replace_properitys.Count > 0)
        {
            refined.current_properitys.Clear();
            refined.current_properitys.AddRange(refined.replace_properitys);
            refined.replace_properitys.Clear();
            GrowthState.Recount(session);
            session.SendSurely(refined);
        }
        else if (Attribute_summaryDefManager.GetDataByID(id) is not { } row || row.m_tipy != FirstRefine + soul - 1)
            session.AnswerNpc(NpcResult.SoulRefiningFailed);
        else if (GrowthRules.Pay(session, row.m_consume, replaced))
        {
            string ranges = GlobalVariableDefManager.GetDataByID(1)!.m_binhunilanproperly.Split(';')[soul - 1];
            refined.replace_properitys.Clear();
            refined.replace_properitys.AddRange(ranges.Split(['{', '}', ','], StringSplitOptions.RemoveEmptyEntries).Select(int.Parse)
                .Chunk(3)
                .Select(range => new properity { id = range[0], value = _rules.Between(range[1], range[2]) }));
            session.SendSurely(refined);
        }
    }

    static void ReduceBlessing(Session session)
    {
        var state = session.Of<GrowthState>();
        if (LuckupgradeDefManager.GetDataByExp(state.Blessing) is not { m_consume: > 0 } row)
            return;
        state.Blessing = Math.Max(state.Blessing - row.m_consume, 0);
        session.SendSurely(new gs2c_item_lucky { lucky = state.Blessing });
    }

    static bool Bless(ItemUse use)
    {
        var state = use.Session.Of<GrowthState>();
        if (LuckupgradeDefManager.GetDataByExp(state.Blessing) is not { m_can: not 0 })
            return use.Refuse("祝福已满");
        int top = LuckupgradeDefManager.data.Values.Where(static row => row.m_can != 0).Max(static row => row.m_blessing);
        use.Limit((top - state.Blessing - 1) / use.Row.m_param1 + 1);
        state.Blessing += use.Row.m_param1 * use.Count;
        use.Session.SendSurely(new gs2c_item_lucky { lucky = state.Blessing });
        return true;
    }
}
