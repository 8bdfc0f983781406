namespace Willowgate;

/// <summary>The hero's skills by group, and their places on the bar and the wheel.</summary>
public sealed partial class MainCharacterSkills : RoleStore<MainCharacterSkills>
{
    const int MaxAutoSkills = 4;

    static readonly int[] s_occupationSkills = [100252, 100257, 100254, 100255, 100251, 100253, 100256, 100258];

    readonly Dictionary<int, Skill> _skills = [];
    readonly List<Skill> _autoSkills = [];

    public IReadOnlyDictionary<int, Skill> SkillDic => _skills;

    /// <summary>The first four skills that may be cast automatically. Their switches are stored by this
    /// order, which the bar does not change.</summary>
    public IReadOnlyList<Skill> AutoSkills => _autoSkills;

    /// <summary>Skills that the server forbids for now.</summary>
    public List<int> Locked { get; } = [];

    /// <summary>A swipe that turns the wheel begins on a skill and must not cast it.</summary>
    internal bool IsTurning { get; set; }

    /// <summary>The slot of the ground skill that waits for its target; 0 = none.</summary>
    public int LockSkillIndex
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            UIEventManager.instance.OnEvent(UIEventEnum.SkillLockReady);
        }
    }

    internal static void Register()
    {
        PlayerData.Entering += static (_, message) => instance.InitSkill(message);
        PlayerData.HeroPropertyChanged += static (code, career) =>
        {
            if (code == (int)Property_Type.ResetCareer)
                instance.DefaultJobSkill((int)career);
        };
        UIEventEnum.Reconnected.Subscribe(static () => instance.SendBar());
        UIEventEnum.SkillButton.Subscribe(static (slot, initiative) => instance.UseSkill(slot, initiative));
        EventDeleManager.instance.skillTypeEvent += static kind => instance.SendSkillInfos(kind);
        ItemOffers.When((int)ItemUse_Type.SkillBook, static book => instance.WouldTeach(book));
        UIEventEnum.HeroLevel.Subscribe(static _ => OfferAgain());
        SceneHelper.At(Stage.Close, static () => instance.LoadResource());
    }

    /// <summary>Books, titles and holy pets that asked for this level, or whose offer he has let pass.</summary>
    static void OfferAgain()
    {
        foreach (var item in ItemManager.instance.Materials.CellItems.Where(IsOfferedAgain).ToArray())
            ItemOffers.Consider(item);
    }

    static bool IsOfferedAgain(Item item) => Offers.IsUsedSingly(item)
        || (item.UseType == (int)ItemUse_Type.HolyPet && !MainCharacterBuffs.instance.HaveBuff(item.Param1));

    bool WouldTeach(Item book) => Find(book.Param1) is not { m_isLearn: true } && Item.IsLevOK(book)
        && (book.UseCareer == 0 || book.UseCareer == (int)Helpers.PlayerInfo.m_career);

    /// <summary>The skill of which that id is a level.</summary>
    public Skill? Find(int id) => _skills.GetValueOrDefault(id / 10);

    public void InitSkill(gs2c_player_property message)
    {
        ResetDefSkill(message.career);
        foreach (var info in message.skills)
            CreateSkill(info);
        OnBarChanged();
        UIEventManager.instance.OnEvent(UIEventEnum.SkillWheelChanged);
    }

    /// <summary>Empties both bars, and leaves the career's default skills, not learned.</summary>
    void ResetDefSkill(int career)
    {
        Array.Clear(_bar);
        Array.Clear(_wheel);
        _skills.Clear();
        if (DefaultSkillDefManager.GetDataByID(career) is not { } defaults)
            return;
        foreach (int[] entry in Cells.Numbers(defaults.m_actively).Concat(Cells.Numbers(defaults.m_passivity)))
            if (RowOf(entry[0]) is { } row)
                _skills[row.Group] = new(row, isLearned: false);
    }

    void CreateSkill(player_skill_info info)
    {
        if (RowOf(info.skill_id) is not { } row)
            return;
        var skill = _skills[row.Group] = new(row, isLearned: true);
        if (IsSlot(info.allShowplace))
            (_bar[info.allShowplace], skill.m_slotIndexAllShow) = (row.m_id, info.allShowplace);
        if (IsSlot(info.rotateplace))
            (_wheel[info.rotateplace], skill.m_slotIndexRotate) = (row.m_id, info.rotateplace);
        EffectManager.StartDownload(row.m_skillres);
    }

    static SkillDef? RowOf(int id)
    {
        var row = SkillDefManager.GetDataByID(id);
        if (row is null)
            Log.Warn($"skill id is not find = {id}");
        return row;
    }

    /// <summary>After a change of career its default skills fill the bar, from slot 0 on.</summary>
    void DefaultJobSkill(int career)
    {
        int[][] ids = Cells.Numbers(DefaultSkillDefManager.GetDataByID(career)?.m_actively ?? "");
        for (int slot = 0; slot < Math.Min(ids.Length, _bar.Length); slot++)
        {
            GetSlotSkill(slot)?.m_slotIndexAllShow = -1;
            _bar[slot] = ids[slot][0];
        }
        for (int slot = 0; slot < _bar.Length; slot++)
            GetSlotSkill(slot)?.m_slotIndexAllShow = slot;
        OnBarChanged();
    }

    /// <summary>A new skill goes onto the bar; a new level keeps the slot and the cooldown.</summary>
    public void LearnSkill(int id)
    {
        if (RowOf(id) is not { } row)
            return;
        var skill = Find(id);
        bool isNew = skill is not { m_isLearn: true };
        _skills[row.Group] = skill ??= new(row, isLearned: true);
        skill.SkillInit(row, isLearned: true);
        if (IsSlot(skill.m_slotIndexRotate))
            _wheel[skill.m_slotIndexRotate] = id;
        int slot = isNew && skill.m_slotIndexAllShow < 0 && !row.IsPassive ? FirstEmptySlot : skill.m_slotIndexAllShow;
        SetAllShowSlot(slot, id);
        if (!isNew || slot >= 0)
            SkillMessages.SendSlot(id, slot);
        EventDeleManager.instance.refreshSkill?.Invoke(skill);
        EffectManager.StartDownload(row.m_skillres);
    }

    /// <summary>Asks for the next level. False, with a tip, when he cannot pay.</summary>
    public static bool Learn(SkillDef row)
    {
        if (!SynthesisDefManager.IsMatEnough(row.m_level_up, notify: true))
            return false;
        GatewayClient.Inst.Send(new c2gs_level_up_skill { skill_id = row.m_id });
        return true;
    }

    public void SetSkillExp(int id, int exp) => Find(id)?.exp = exp;

    public void RemoveSkill(int group) => _skills.Remove(group);

    public void SetAllCDToOver()
    {
        foreach (var skill in _skills.Values)
            skill.SetCDToOver();
    }

    void UseSkill(int slot, bool initiative) => GetSlotSkill(slot)?.Use(slot, initiative);

    /// <summary>The active skills, without the plain attack, or the passive ones.</summary>
    public List<Skill> GetSkillListByType(SkillType type) => type == SkillType.Set ? []
        : [.. _skills.Values.Where(skill => skill.IsPassivitySkill == (type == SkillType.Passivity) && !skill.m_info.IsPlainAttack)];

    void SendSkillInfos(SkillType type)
    {
        if (type != SkillType.Set)
            EventDeleManager.instance.skillListTypeEvent?.Invoke(GetSkillListByType(type), type == SkillType.Passivity);
    }

    /// <summary>The skill that stands for `id` in one of the eight special forms.</summary>
    public static int GetOccupationSkillId(int id, int form) => form is >= 1 and <= 8 ? s_occupationSkills[form - 1] : id;

    /// <summary>Preloads the effects of the bar, so that a first cast is not bare.</summary>
    public void LoadResource()
    {
        foreach (int id in _bar)
            if (Find(id) is { } skill)
                UnitEffects.Preload(skill.m_info);
    }
}

public sealed partial class PlayerData
{
    public MainCharacterSkills m_skill => MainCharacterSkills.instance;
}
