namespace Willowgate;

[Window(FullScreen = true, ScaleBack = true)]
public sealed class UISkill : UIPanelBase<NewSkillPanel, UIDataInfoBase>;

/// <summary>The skill book: the learned skills of one kind, the selected one's details, and the frames of the bar.</summary>
public sealed class NewSkillPanel : UIPanelControl
{
    /// <summary>Frame k shows slot k + 1.</summary>
    public List<NewSkillFrame> frames = [];

    /// <summary>Of what he has, and of what he lacks.</summary>
    public Vector4 enoughColor, lackColor;

    [Field] NewSkillItem itemSingle = null!;
    [Field] ScrollView listScroll = null!;
    [Field] Toggle activeTab = null!;
    [Field] Toggle passiveTab = null!;
    [Field] SceneObject empty = null!;
    [Field] SceneObject detail = null!;
    [Field] Sprite curSkillIcon = null!;
    [Field] Label curSkillName = null!;
    [Field] Label curSkillFacts = null!;
    [Field] Label curSkillDes = null!;
    [Field] SceneObject nextLevObj = null!;
    [Field] SceneObject topLevObj = null!;
    [Field] Label nextLevDes = null!;
    [Field] Label needLev = null!;
    [Field] Label needMat = null!;
    [Field] Label materialNote = null!;

    SkillType _type;
    Skill? _current;

    /// <summary>The frame into which the put-in button puts; 0 = none.</summary>
    int _chosenSlot;

    static MainCharacterSkills Skills => MainCharacterSkills.instance;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.SkillBarChanged, Draw);
        Listen(UIEventEnum.ItemAdded, Draw);
        Listen(UIEventEnum.ItemLeft, Draw);
        Listen(UIEventEnum.ItemChanged, Draw);
        Listen(UIEventEnum.HeroLevel, Draw);
        Listen(() => ref EventDeleManager.instance.player_data, _ => Draw());
        Listen(() => ref EventDeleManager.instance.skillTypeEvent, ShowSkillList);
        this.AskWhileShown(SkillMessages.AskForStates);
    }

    public override void Show()
    {
        EventDeleManager.instance.bottomRemindTypeEvent?.Invoke(BottomRemindType.Skill, false);
        if (UIManager.instance.IsReturning)
            Draw();
        else
            ShowSkillList(SkillType.Actively);
    }

    void ClickActively() => EventDeleManager.instance.skillTypeEvent?.Invoke(SkillType.Actively);

    void ClickPassivity()
    {
        if (UnlockFunctionManager.instance.IsUnlockByFunctionType(Function_Type.Passivity_Skill))
        {
            EventDeleManager.instance.skillTypeEvent?.Invoke(SkillType.Passivity);
            return;
        }
        UnlockFunctionManager.instance.ShowUnlockTaskName(Function_Type.Passivity_Skill);
        Draw();
    }

    void ShowSkillList(SkillType type)
    {
        (_type, _current) = (type, null);
        Draw();
        listScroll.ToStart();
    }

    public void ShowCurSkill(Skill skill)
    {
        _current = skill;
        Draw();
    }

    void Draw()
    {
        List<Skill> skills =
        [
            .. Skills.GetSkillListByType(_type).Where(skill => skill is { m_isLearn: true, m_info.m_max_lv: > 0 })
            .OrderBy(skill => skill.m_info.m_study_level),
        ];
        if (_current is null || !skills.Contains(_current))
            _current = skills.FirstOrDefault();
        activeTab.SetQuietly(_type == SkillType.Actively);
        passiveTab.SetQuietly(_type == SkillType.Passivity);
        passiveTab.Owner.Child("dot")!.Active = Skills.GetSkillListByType(SkillType.Passivity).Any(static skill => skill.CanBeRaised);
        Rows.Fill(itemSingle, skills, (entry, skill) => entry.SetData(this, skill, skill == _current));
        itemSingle.Owner.Parent!.Get<Grid>()!.Layout();
        empty.Active = skills.Count == 0;
        detail.Active = _current is not null;
        if (_current is not null)
            DrawDetail(_current);
        for (int i = 0; i < frames.Count; i++)
            frames[i].SetData(this, i + 1, isChosen: i + 1 == _chosenSlot);
    }

    void DrawDetail(Skill skill)
    {
        var row = skill.m_info;
        var next = skill.CanLevelUp ? SkillDefManager.GetDataByID(row.m_id + 1) : null;
        curSkillIcon.Picture = row.m_icon;
        curSkillName.Text = $"{row.m_name}+{row.m_level}";
        curSkillFacts.Text = row.IsPassive ? "被动技能" : $"法力 {row.m_mp}　冷却 {NewSkillItem.CooldownText(row)}";
        curSkillDes.Text = row.m_explain;
        nextLevObj.Active = next is not null;
        topLevObj.Active = next is null;
        if (next is null)
            return;
        nextLevDes.Text = next.m_explain;
        needLev.Text = $"{row.m_limit_level}";
        needLev.Color = Helpers.level >= row.m_limit_level ? enoughColor : lackColor;
        var costs = Array.ConvertAll(Cells.Numbers(row.m_level_up, least: 2), static cost => new Item(cost[0], cost[1]));
        needMat.Text = string.Concat(costs.Select(static cost => $"{cost.Name}:{cost.Number} "));
        needMat.Color = Skill.CanLearn(row.m_level_up) ? enoughColor : lackColor;
        // Who has never owned the material sees here where it comes from.
        materialNote.Text = Array.Find(costs, static cost => cost.GetItemType == ITEM_TYPE.NORMAL_ITEM)?.Description ?? "";
    }

    // Arranging the bar

    public void LockKuang(int slot)
    {
        _chosenSlot = slot;
        Draw();
    }

    public void PutIn(Skill skill)
    {
        if (_chosenSlot == 0 || skill.IsPassivitySkill)
        {
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, _chosenSlot == 0 ? "请先选择要放入的栏位" : "该技能为被动技能,无法加入");
            return;
        }
        int slot = _chosenSlot;
        var displaced = Skills.GetSlotSkill(slot);
        (_current, _chosenSlot) = (skill, 0);
        Skills.SetAllShowSlot(slot, skill.m_info.m_id);
        SkillMessages.SendSlot(skill);
        // So far the server has only heard that the displaced skill left the bar.
        if (displaced is { m_slotIndexAllShow: >= 0 } && displaced != skill)
            SkillMessages.SendSlot(displaced);
        UIEventManager.instance.OnEvent(UIEventEnum.GuideSkillPlaced, true);
    }

    /// <summary>A skill was dragged onto a frame; the one that was there takes its former slot.</summary>
    public void Drop(Skill skill, int slot)
    {
        int former = skill.m_slotIndexAllShow;
        if (former == slot)
            return;
        var displaced = Skills.GetSlotSkill(slot);
        Skills.SetAllShowSlot(slot, skill.m_info.m_id);
        if (displaced is not null)
        {
            Skills.SetAllShowSlot(former, displaced.m_info.m_id);
            SkillMessages.SendSlot(displaced);
        }
        SkillMessages.SendSlot(skill);
        UIEventManager.instance.OnEvent(UIEventEnum.GuideSkillPlaced, true);
    }

    public static void TakeOff(Skill skill)
    {
        Skills.SetAllShowSlot(skill.m_slotIndexAllShow, -1);
        SkillMessages.SendSlot(skill);
    }
}
