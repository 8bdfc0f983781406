using System.Globalization;

namespace Willowgate;

/// <summary>One entry of the skill book.</summary>
public sealed class NewSkillItem : Component
{
    const float RepeatSeconds = 1, EffectSeconds = 1.25f;
    const string RaiseEffect = "UIEffectSkillUp";

    [Field] SceneObject selectObj = null!;
    [Field] DragSkillItem skillicon = null!;
    [Field] Label skillName = null!;
    [Field] Label skillLv = null!;
    [Field] SceneObject fullev = null!;
    [Field] Label needCD = null!;
    [Field] Label posDes = null!;
    [Field] SceneObject unPos = null!;
    [Field] SceneObject lockBtn = null!;
    [Field] SceneObject puBtn = null!;
    [Field] Button raise = null!;
    [Field] SceneObject redPoint = null!;
    [Field] SceneObject effect = null!;

    NewSkillPanel SkillPanel = null!;
    Skill CurSkil = null!;
    double _nextRaise;

    internal bool IsOnBar => CurSkil.m_slotIndexAllShow > 0;

    internal static string CooldownText(SkillDef row) => (row.m_cd / 1000f).ToString("0.0S", CultureInfo.InvariantCulture);

    public void SetData(NewSkillPanel panel, Skill skill, bool isCurrent)
    {
        (SkillPanel, CurSkil) = (panel, skill);
        var row = skill.m_info;
        int slot = skill.m_slotIndexAllShow;
        selectObj.Active = isCurrent;
        skillicon.Show(panel, skill);
        skillName.Text = row.m_name;
        skillLv.Text = skill.CanLevelUp ? $"Lv{row.m_level}" : "";
        fullev.Active = !skill.CanLevelUp;
        needCD.Text = CooldownText(row);
        needCD.Owner.Active = !row.IsPassive;
        posDes.Text = row.IsPassive ? "被动技能" : slot > 0 ? $"栏位{slot}" : "";
        unPos.Active = !row.IsPassive && slot < 0;
        lockBtn.Active = slot > 0;
        puBtn.Active = !row.IsPassive;
        raise.LooksUsable = skill.CanLevelUp;
        redPoint.Active = skill.CanBeRaised;
    }

    void ShowCurSkill() => SkillPanel.ShowCurSkill(CurSkil);
    void PutIn() => SkillPanel.PutIn(CurSkil);
    void LockSkill() => NewSkillPanel.TakeOff(CurSkil);

    void ClickLevelUp()
    {
        if (Clock.Time < _nextRaise)
            return;
        ShowCurSkill();
        if (Helpers.level < CurSkil.m_info.m_limit_level)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "技能学习等级不足，请先提升角色等级");
        else if (!CurSkil.CanLevelUp)
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "技能已达最大等级");
        else if (MainCharacterSkills.Learn(CurSkil.m_info))
        {
            _nextRaise = Clock.Time + RepeatSeconds;
            IUnitEffects.Current.On(effect, RaiseEffect, EffectPlace.Plain, once: false)?.Destroy(EffectSeconds);
        }
    }
}

/// <summary>The book's picture of one slot of the bar.</summary>
public sealed class NewSkillFrame : Component
{
    [Field] DragSkillItem icon = null!;
    [Field] SceneObject mark = null!;
    [Field] SceneObject putFlag = null!;

    NewSkillPanel _panel = null!;

    [Own] public int Slot { get; private set; }

    public void SetData(NewSkillPanel panel, int slot, bool isChosen)
    {
        (_panel, Slot) = (panel, slot);
        var skill = MainCharacterSkills.instance.GetSlotSkill(slot);
        icon.Show(panel, skill);
        mark.Active = isChosen;
        putFlag.Active = isChosen && skill is null;
    }

    public void LockKuang() => _panel.LockKuang(Slot);
}

/// <summary>A skill's icon in the book, which can be dragged onto a frame.</summary>
public sealed class DragSkillItem : DragItem
{
    NewSkillPanel _panel = null!;
    Skill? curSkill;
    SceneObject? oldParent;
    Vector3 oldPos;

    protected override void OnCreated() => Ui.Listen(Owner).Click.Add(_ => Choose());

    void Choose()
    {
        if (Owner.Above<NewSkillFrame>() is { } frame)
            frame.LockKuang();
        else if (curSkill is { } skill)
            _panel.ShowCurSkill(skill);
    }

    public void Show(NewSkillPanel panel, Skill? skill)
    {
        (_panel, curSkill) = (panel, skill);
        Owner.Active = skill is not null;
        Owner.Get<Sprite>()!.Picture = skill?.m_info.m_icon ?? "";
    }

    /// <summary>On its way the icon leaves the list, which would cut it off.</summary>
    protected override void OnDragStart()
    {
        if (curSkill is not { IsPassivitySkill: false })
            return;
        base.OnDragStart();
        (oldParent, oldPos) = (Owner.Parent, Owner.Position);
        Owner.SetParent(_panel.Owner.Child("carried"), keepWorld: true);
    }

    protected override void OnDrop(SceneObject? surface)
    {
        Owner.SetParent(oldParent);
        Owner.Position = oldPos;
        // The pointer has only slipped during a click.
        if (surface is not null && surface == oldParent)
            Choose();
        else if ((surface?.Get<NewSkillFrame>() ?? surface?.Above<NewSkillFrame>()) is { } frame && curSkill is { } skill)
            _panel.Drop(skill, frame.Slot);
    }
}
