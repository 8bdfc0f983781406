namespace Willowgate.PracticeServer;

/// <summary>Rerolling attributes, raising stars, and synthesis.</summary>
sealed class ForgeFeature : IServerFeature
{
    const int RerolledLines = 4;

    static readonly int[] s_rerolledAttributes = [2, 7, 9, 11, 36, 37, 14, 26];

    readonly Random _random = new(19);

    /// <summary>The result of every try; null leaves it to chance.</summary>
    bool? _wins;

    public void Register(Server server)
    {
        server.Reply<c2gs_equip_xilian, gs2c_equip_xilian>(Reroll);
        server.OnDeed<c2gs_equip_replace_prop>(Replace);
        server.OnDeed<c2gs_equip_star>(RaiseStar);
        server.OnNpcOperation(NpcOperation.SynthesizeOnce, (session, recipe) => Synthesize(session, recipe, 1));
        server.OnNpcOperation(NpcOperation.SynthesizeTen, (session, recipe) => Synthesize(session, recipe, 10));
        server.Command("forge", "stars and synthesis \"win\", \"lose\" or go by \"dice\" from now on", (string result) =>
        {
            _wins = result switch
            {
                "win" => true,
                "lose" => false,
                "dice" => null,
                _ => throw new CommandException("say win, lose or dice"),
            };
        });
    }

    /// <summary>A rate of 100 never fails.</summary>
    bool Succeeds(int percent) => percent >= 100 || (_wins ?? _random.Next(100) < percent);

    gs2c_equip_xilian? Reroll(Session session, c2gs_equip_xilian request)
    {
        if (session.Of<WornItems>().Find(request.equip_id) is not { } item || XilianDefManager.GetDataByID(item.item_id) is not { } cost
            || Equip_rand_propDefManager.GetDataByID(item.item_id) is not { } ranges)
        {
            session.Tip("这件装备不能洗炼");
            return null;
        }
        if (!session.TryPayOrTip(session.PriceOf(cost.m_fix_cost, request.fix_props)))
            return null;
        // All lines but the last keep their attribute, so that old and new values can be compared.
        var others = s_rerolledAttributes.Where(id => ranges.Ranges(id).Length > 0).OrderBy(_ => _random.Next());
        var attributes = item.rand.Select(entry => entry.id).Take(RerolledLines - 1).Union(others).Take(RerolledLines);
        item.show_rand.Clear();
        item.show_rand.AddRange(attributes.Select(id => new properity { id = id, value = Roll(ranges.Ranges(id)) }));
        session.Did(DeedKind.Rerolled, item.item_id);
        var reply = new gs2c_equip_xilian { equip_id = item.id, binded = item.bind, type = request.type };
        reply.show_rand.AddRange(item.show_rand);
        session.SendSurely(reply);
        return null;
    }

    /// <summary>One of the ends of the ranges: few values, so that equal ones come up too.</summary>
    int Roll(string ranges) => _random.GetItems(Cells.Numbers(ranges, least: 2).SelectMany(range => range).ToArray(), 1)[0];

    static void Replace(Session session, c2gs_equip_replace_prop request)
    {
        var worn = session.Of<WornItems>();
        if (worn.Find(request.equip_id) is not { show_rand.Count: > 0 } item)
        {
            session.Tip("没有可以替换的属性");
            return;
        }
        item.rand.Clear();
        item.rand.AddRange(item.show_rand);
        item.show_rand.Clear();
        WornItems.RecountBase(item);
        var reply = new gs2c_equip_replace_prop { equip_id = item.id, binded = item.bind };
        reply.rand.AddRange(item.rand);
        session.SendSurely(reply);
        var change = new gs2c_item_properity_change { id = item.id };
        change.change.AddRange(item.@base);
        session.SendSurely(change);
        worn.Recount();
    }

    void RaiseStar(Session session, c2gs_equip_star request)
    {
        var worn = session.Of<WornItems>();
        if (worn.Find(request.equip_id) is not { } item || WornItems.NextStarOf(item) is not { } next)
        {
            session.Tip("这件装备不能再升星");
            return;
        }
        if (!session.TryPayOrTip(session.PriceOf(next.m_cost_item1, request.replaceItems.Select(id => (int)id))))
            return;
        long before = item.rise_star;
        var after = Succeeds(next.m_suggest_rate) ? next : WornItems.StarRow(item, next.m_lever - 2);
        item.rise_star = after?.m_id ?? 0;
        session.SendSurely(new gs2c_equip_star { equip_id = item.id, star_id = item.rise_star, bind = item.bind, last_star_id = before });
        worn.Recount();
        session.Did(DeedKind.Starred, item.item_id, detail: after?.m_lever ?? 0);
    }

    void Synthesize(Session session, string content, int times)
    {
        if (!int.TryParse(content, out int id) || SynthesisDefManager.GetDataByID(id) is not { } recipe || !HasLevelFor(session, recipe))
        {
            session.Tip("还不能合成此物");
            return;
        }
        var product = Goods.Parse(recipe.m_synthesis_id)[0];
        if (!session.HasRoomFor(product with { Count = product.Count * times }))
            session.Tip(Bag.NoRoomIn(Bag.KindOf(product.Id)));
        else if (!session.TryPayOrTip(Goods.Parse(recipe.m_material).Select(goods => goods with { Count = goods.Count * times })))
            return;
        else if (Enumerable.Range(0, times).Count(_ => Succeeds(recipe.m_success_rate)) is > 0 and var made)
        {
            session.Give(product with { Count = product.Count * made });
            session.AnswerNpc(NpcResult.Synthesized, id, times);
            session.Did(DeedKind.Synthesized, product.Id, made);
        }
        else
            session.AnswerNpc(NpcResult.SynthesisFailed, id, times);
    }

    static bool HasLevelFor(Session session, SynthesisDef recipe) => Cells.Numbers(recipe.m_condition, least: 2)
        .All(entry => entry[0] != (int)Condition_Type.Level || session.Of<Progress>().Level >= entry[1]);
}
