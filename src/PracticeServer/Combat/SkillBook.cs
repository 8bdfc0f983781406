namespace Willowgate.PracticeServer;

/// <summary>The skills that a role has learned, with their slots, locks and cooldowns.</summary>
public sealed class SkillBook : RoleState
{
    public sealed class Entry(SkillDef row)
    {
        public SkillDef Row { get; set; } = row;

        /// <summary>-1 = not on the bar.</summary>
        public int Slot { get; set; } = -1;
        public bool IsLocked { get; set; }
        public int Casts { get; set; }

        /// <summary>The uptime at which the cooldown ends.</summary>
        internal double ReadyAt { get; set; }

        /// <summary>A cast whose request is still to come: the uptime of its start, and whether its aim was in reach then.</summary>
        internal (double At, bool IsInReach)? Announced { get; set; }
    }

    /// <summary>The attribute whose two values are a skill and its added damage.</summary>
    public const int DamageAttribute = 61;

    const int Learned = 0, LastButton = 8;

    readonly Dictionary<int, Entry> _groups = [];
    readonly Dictionary<int, Entry[]> _ofCareers = [];
    readonly Dictionary<string, (int Skill, int Value)[]> _damageBonuses = [];

    public IEnumerable<Entry> Entries => _groups.Values;

    /// <summary>The skill of which that id is a level.</summary>
    public Entry? Find(int id) => _groups.GetValueOrDefault(id / 10);

    /// <summary>The sum of the percentages of the passive skills with that target type.</summary>
    public int PassivePercent(CommonTargetType kind) =>
        Entries.Where(entry => entry.Row.IsPassive && entry.Row.TargetType == kind).Sum(entry => entry.Row.m_powerPercent);

    /// <summary>Replaces what one source adds to the damage of skills, at any of their levels. Values
    /// are in hundredths of a percent.</summary>
    public void SetDamageBonus(string source, IEnumerable<(int Skill, int Value)> bonuses) => _damageBonuses[source] = [.. bonuses];

    public int DamageBonusPercent(SkillDef row) =>
        _damageBonuses.Values.SelectMany(bonuses => bonuses).Where(bonus => Find(bonus.Skill)?.Row.Group == row.Group)
            .Sum(bonus => bonus.Value) / 100;

    /// <summary>Teaches a skill, or another level of it. The client chooses its slot.</summary>
    public void Teach(SkillDef row)
    {
        Add(row);
        SendSurely(new gs2c_level_up_skill { ret_code = Learned, new_skill_id = row.m_id });
    }

    /// <summary>Keeps the skills of the old career for a return to it. What is new of the other's comes with the next entering.</summary>
    internal void ChangeCareer(int from, int to)
    {
        _ofCareers[from] = [.. Entries];
        _groups.Clear();
        foreach (var entry in _ofCareers.GetValueOrDefault(to, []))
            _groups[entry.Row.Group] = entry;
    }

    Entry Add(SkillDef row)
    {
        var entry = _groups[row.Group] = Find(row.m_id) ?? new(row);
        entry.Row = row;
        return entry;
    }

    /// <summary>Without telling the client: the skill takes the first free slot.</summary>
    internal void Grant(SkillDef row)
    {
        var entry = Add(row);
        if (entry.Slot < 0 && !row.IsPassive)
            entry.Slot = row.IsPlainAttack
                ? 0
                : Enumerable.Range(1, LastButton).Except(Entries.Select(other => other.Slot)).FirstOrDefault(-1);
    }

    internal void SetSlot(int id, int slot)
    {
        if (Find(id) is not { } placed)
            return;
        foreach (var other in Entries.Where(entry => entry.Slot == slot))
            other.Slot = -1;
        placed.Slot = slot;
    }

    internal void SetLocked(Entry entry, bool isLocked)
    {
        entry.IsLocked = isLocked;
        SendSurely(new gs2c_change_skill_state { skil_id = entry.Row.m_id, skil_state = isLocked ? 1 : 0 });
    }
}

/// <summary>Learning, raising and arranging skills.</summary>
sealed class SkillsFeature : IServerFeature
{
    const int TornPage = 30001, SamplePages = 50;

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.Entering += static (session, property) =>
        {
            var book = session.Of<SkillBook>();
            foreach (var row in Due(session))
                book.Grant(row);
            property.skills.AddRange(book.Entries.Select(entry =>
                new player_skill_info { skill_id = entry.Row.m_id, allShowplace = entry.Slot, rotateplace = -1 }));
        };
        server.Deed += static deed =>
        {
            if (deed.Kind == DeedKind.Levelled)
                Array.ForEach(Due(deed.Session), deed.Session.Of<SkillBook>().Teach);
        };
        server.Reply<c2gs_level_up_skill, gs2c_level_up_skill>(Raise);
        server.On<c2gs_set_skill>(static (session, request) => session.Of<SkillBook>().SetSlot(request.skill_id, request.allShowplace));
        server.On<c2gs_open_skill>(static (session, _) => SendStates(session));
        server.On<c2gs_change_skill_state>(static (session, request) =>
        {
            if (session.Of<SkillBook>().Find((int)request.skil_id) is { } entry)
                session.Of<SkillBook>().SetLocked(entry, request.skil_state == 1);
        });
        server.OnUseItem(ItemUse_Type.SkillBook, Read);
        server.Command("learn", "the hero learns the skill with that id", static (Session session, int skill) =>
            session.Of<SkillBook>().Teach(SkillDefManager.GetDataByID(skill) ?? throw new CommandException($"there is no skill {skill}")));
        server.Command("lock", "locks a skill of the hero, or unlocks it", static (Session session, int skill) =>
        {
            var entry = session.Of<SkillBook>().Find(skill) ?? throw new CommandException($"the hero has no skill {skill}");
            session.Of<SkillBook>().SetLocked(entry, !entry.IsLocked);
        });
    }

    /// <summary>The skills that come by themselves with the career's levels, at their first level. The others come from books.</summary>
    static IEnumerable<SkillDef> CareerSkills(Session session) =>
        DefaultSkillDefManager.GetDataByID(session.Of<Role>().Career) is not { } career ? []
        : Cells.Numbers(career.m_actively).Concat(Cells.Numbers(career.m_passivity)).Select(entry => SkillDefManager.GetDataByID(entry[0]))
        .OfType<SkillDef>();

    static SkillDef[] Due(Session session) =>
        [.. CareerSkills(session)
            .Where(row => row.m_study_level <= session.Of<Progress>().Level && session.Of<SkillBook>().Find(row.m_id) is null)];

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        var fromBooks = ItemDefManager.data.Values
            .Where(item => item.Use == ItemUse_Type.SkillBook && item.m_usecareer == session.Of<Role>().Career)
            .Select(item => SkillDefManager.GetDataByID(item.m_param1)).OfType<SkillDef>()
            // The bar has fewer buttons than a taoist has skills: one that auto-fight never casts can do without.
            .OrderBy(static row => row.m_sill_priority < 0);
        foreach (var row in CareerSkills(session).Concat(fromBooks))
            session.Of<SkillBook>().Grant(SkillDefManager.GetDataByID(row.m_id + 1) ?? row);
        session.Give(new Goods(TornPage, SamplePages));
    }

    static gs2c_level_up_skill? Raise(Session session, c2gs_level_up_skill request)
    {
        if (session.Of<SkillBook>().Find(request.skill_id) is not { Row: var row } entry || row.m_id != request.skill_id
            || row.m_level >= row.m_max_lv
            || SkillDefManager.GetDataByID(row.m_id + 1) is not { } next || session.Of<Progress>().Level < row.m_limit_level
            || !session.TryPay(row.m_level_up))
            return new() { ret_code = (int)SkillResult.Refused };
        entry.Row = next;
        session.Did(DeedKind.Raised, next.m_id, detail: next.m_level);
        session.SendSurely(new gs2c_level_up_skill
        {
            ret_code = (int)SkillResult.Raised, old_skill_id = row.m_id, new_skill_id = next.m_id,
        });
        return null;
    }

    static void SendStates(Session session)
    {
        var (proficiencies, locked) = (new gs2c_open_skill(), new gs2c_not_can_use_skill());
        var entries = session.Of<SkillBook>().Entries;
        proficiencies.skill_info.AddRange(entries.Select(entry =>
            new open_skill_info { skill_id = entry.Row.m_id, proficiency = entry.Casts }));
        locked.skil_id.AddRange(entries.Where(entry => entry.IsLocked).Select(entry => (long)entry.Row.m_id));
        session.Send(proficiencies);
        session.Send(locked);
    }

    static bool Read(ItemUse use)
    {
        use.Limit(1);
        if (SkillDefManager.GetDataByID(use.Row.m_param1) is not { } row || use.Session.Of<SkillBook>().Find(row.m_id) is not null)
            return use.Refuse("你已经学会了这个技能");
        use.Session.Of<SkillBook>().Teach(row);
        return true;
    }
}
