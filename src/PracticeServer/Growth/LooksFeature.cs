namespace Willowgate.PracticeServer;

/// <summary>Wings, mounts and worn looks.</summary>
sealed class LooksFeature : IServerFeature
{
    const int FirstWings = 100, FirstMount = 1000;
    const int ClothesPart = (int)EquipPart.Fashion, WeaponPart = (int)EquipPart.fashionWeapon;

    sealed class WornSuit
    {
        public bool IsWorn { get; set; }
    }

    /// <summary>After the movement, whose state a rider changes.</summary>
    public int Order => 1;

    static GlobalVariableDef Settings => GlobalVariableDefManager.GetDataByID(1)!;

    public void Register(Server server)
    {
        server.Entering += AddState;
        server.Arrived += DismountWhereBarred;
        server.WentOffline += static session =>
        {
            session.Of<Role>().Look = session.Of<WornItems>()[ClothesPart]?.item_id ?? 0;
            session.Of<Role>().Wings = session.Of<GrowthState>().ShownWings;
        };
        server.OnNpcOperation(NpcOperation.ActivateWings, static (session, _) =>
            Activate(session, Chibang_Type.Wings, FirstWings, Settings.m_chibang_open));
        server.OnNpcOperation(NpcOperation.ActivateMount, static (session, _) =>
            Activate(session, Chibang_Type.Mount, FirstMount, Settings.m_zuoqi_open));
        server.OnNpcOperation(NpcOperation.TrainLook, static (session, content) =>
            TrainLine(session, (Chibang_Type)GrowthRules.Numbers(content).FirstOrDefault()));
        server.OnNpcOperation(NpcOperation.ShowWings, static (session, content) => Show(session, Chibang_Type.Wings, content));
        server.OnNpcOperation(NpcOperation.Ride, static (session, content) => Show(session, Chibang_Type.Mount, content));
        server.OwnParts[ClothesPart] = server.OwnParts[WeaponPart] = (WearLook, TakeOffLook);
        server.Command("wings", "the hero has and wears these wings; 0 takes them off", static (Session session, int id) =>
        {
            if (id != 0 && ChibangDefManager.GetDataByID(id)?.m_type != (int)Chibang_Type.Wings)
                throw new CommandException($"there are no wings {id}; they begin with {FirstWings}");
            Set(session, Chibang_Type.Wings, Math.Max(id, session.Of<GrowthState>().Wings), id);
        });
        server.Command("mount", "the hero owns this mount, and is on foot", static (Session session, int id) =>
        {
            if (ChibangDefManager.GetDataByID(id)?.m_type != (int)Chibang_Type.Mount)
                throw new CommandException($"there is no mount {id}; they begin with {FirstMount}");
            Set(session, Chibang_Type.Mount, id, 0);
        });
    }

    static void AddState(Session session, gs2c_player_property property)
    {
        var state = session.Of<GrowthState>();
        (property.wing, property.wing_value) = (state.Wings, state.ShownWings);
        property.grade.AddRange([new() { id = (int)GradeEntry.Mount, value = state.Mount },
            new() { id = (int)GradeEntry.RiddenMount, value = state.RiddenMount }]);
        if (state.RiddenMount > 0)
            property.speed = MovementFeature.SetMount(session, state.RiddenMount);
    }

    /// <summary>The client takes the mount away there, so he walks at his own speed.</summary>
    static void DismountWhereBarred(Session session)
    {
        const int MapsWithoutMounts = 3;
        int map = session.Of<RoleLocation>().Map;
        var barred = Cells.Numbers(Map_conditonDefManager.GetDataByID(MapsWithoutMounts)?.m_function ?? "");
        if (session.Of<GrowthState>() is { RiddenMount: > 0 } state && barred.Any(entry => entry[0] == map))
            Set(session, Chibang_Type.Mount, state.Mount, 0);
    }

    static (int Owned, int Shown) LineOf(Session session, Chibang_Type type) =>
        session.Of<GrowthState>() is var state && type == Chibang_Type.Wings
            ? (state.Wings, state.ShownWings)
            : (state.Mount, state.RiddenMount);

    static void Activate(Session session, Chibang_Type type, int firstRow, int level)
    {
        if (LineOf(session, type).Owned > 0 || session.Of<Progress>().Level < level)
            session.AnswerNpc(NpcResult.Invalid);
        else
            Set(session, type, firstRow, firstRow);
    }

    /// <summary>Who shows his best grade goes on showing the best.</summary>
    static void TrainLine(Session session, Chibang_Type type)
    {
        var (owned, shown) = LineOf(session, type);
        if (ChibangDefManager.GetDataByID(owned) is not { } row || ChibangDefManager.GetDataByID(owned + 1)?.m_type != (int)type)
            session.AnswerNpc(NpcResult.Invalid);
        else if (GrowthRules.Pay(session, row.m_cost_item))
            Set(session, type, owned + 1, ChibangDefManager.GetDataByID(shown)?.m_grade == row.m_grade ? owned + 1 : shown);
    }

    static void Show(Session session, Chibang_Type type, string content)
    {
        int owned = LineOf(session, type).Owned;
        if (GrowthRules.Numbers(content) is [var id]
            && (id == 0 || (id <= owned && ChibangDefManager.GetDataByID(id)?.m_type == (int)type)))
            Set(session, type, owned, id);
        else
            session.AnswerNpc(NpcResult.Invalid);
    }

    static void Set(Session session, Chibang_Type type, int owned, int shown)
    {
        var state = session.Of<GrowthState>();
        bool hasRisen = owned > LineOf(session, type).Owned;
        if (type == Chibang_Type.Wings)
            (state.Wings, state.ShownWings) = (owned, shown);
        else
            (state.Mount, state.RiddenMount) = (owned, shown);
        if (hasRisen)
        {
            GrowthState.Recount(session);
            var line = type == Chibang_Type.Wings ? GrowthDeed.Wings : GrowthDeed.Mount;
            session.Did(DeedKind.Raised, (int)line, detail: owned % FirstWings + 1);
        }
        session.SendSurely(new gs2c_wing_train { type = (int)type, wing = owned, value = shown });
        if (type == Chibang_Type.Mount)
            session.Of<Progress>().Set(Property_Type.Speed, MovementFeature.SetMount(session, shown));
    }

    /// <summary>A look is named by the row of its level.</summary>
    static void WearLook(Session session, int levelRow)
    {
        int look = Attribute_summaryDefManager.GetDataByID(levelRow)?.m_tipy ?? 0;
        if (!session.Of<GrowthState>().Rows.ContainsKey(look) || Fashion_costDefManager.GetDataByID(look) is not { } row
            || ItemDefManager.GetDataByID(look) is not { } item)
        {
            session.Tip("还没有激活这件时装");
            return;
        }
        // A suit goes as a whole.
        if (session.Of<WornSuit>().IsWorn && row.m_type != (int)Fashion_Type.Suit)
            session.Of<WornItems>().TakeOff(item.m_equipment == ClothesPart ? WeaponPart : ClothesPart);
        session.Of<WornSuit>().IsWorn = row.m_type == (int)Fashion_Type.Suit;
        foreach (int piece in row.m_type == (int)Fashion_Type.Suit ? [item.m_param2, item.m_param3] : (int[])[look])
            session.Of<WornItems>().Wear(Bag.NewItem(new(piece)));
    }

    static void TakeOffLook(Session session, int part)
    {
        foreach (int worn in session.Of<WornSuit>().IsWorn ? [ClothesPart, WeaponPart] : (int[])[part])
            session.Of<WornItems>().TakeOff(worn);
        session.Of<WornSuit>().IsWorn = false;
    }
}
