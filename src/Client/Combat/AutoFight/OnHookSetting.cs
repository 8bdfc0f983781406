namespace Willowgate;

/// <summary>The settings page on which the player says which skills of the bar auto-fight uses.</summary>
public sealed class OnHookSetting : Component
{
    [Field] ItemSkillSetting itemSingle = null!;
    [Field] SceneObject empty = null!;

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.SkillBarChanged, Draw);
        Draw();
    }

    void Draw()
    {
        var skills = MainCharacterSkills.instance;
        SkillDef[] rows = [.. skills.AllShowSlot.Select(id => skills.Find(id)?.m_info).OfType<SkillDef>().Where(row => row.m_max_lv != 0)];
        Rows.Fill(itemSingle, rows, static (view, row) => view.SetData(row));
        empty.Active = rows.Length == 0;
    }
}

/// <summary>One skill with its tick; a healing skill also has its threshold.</summary>
public sealed class ItemSkillSetting : Component
{
    [Field] Sprite iconSp = null!;
    [Field] Label nameLab = null!;
    [Field] Label note = null!;
    [Field] Toggle selectObj = null!;
    [Field] Slider hpSlider = null!;
    [Field] Label slider_val = null!;

    SkillDef cur_skill = null!;

    public void SetData(SkillDef row)
    {
        cur_skill = row;
        iconSp.Picture = row.m_icon;
        nameLab.Text = row.m_name;
        selectObj.SetQuietly(SkillSettingSaveFile.instance.IsAllowed(row));
        bool isCandidate = selectObj.Owner.Active = SkillChoice.IsCandidate(row, Helpers.PlayerInfo.m_career);
        bool heals = hpSlider.Owner.Active = SkillChoice.IsHealing(row);
        note.Text = heals ? "" : isCandidate ? $"等级 {row.m_level}" : "仅可手动释放";
        hpSlider.SetQuietly(HealThresholds.Of(row.m_id) / 100f);
        slider_val.Text = $"{HealThresholds.Of(row.m_id)}%";
    }

    void ClickRow()
    {
        if (selectObj.Owner.Active)
            selectObj.Value = !selectObj.Value;
    }

    void SelectCurItem() => SkillSettingSaveFile.instance.SaveOrRemoveJson(cur_skill, selectObj.Value);

    void OnSliderChanged()
    {
        int percent = (int)(hpSlider.Value * 100 + 0.001f);
        slider_val.Text = $"{percent}%";
        HealThresholds.Set(cur_skill.m_id, percent);
    }
}

/// <summary>The switch of one automatic skill.</summary>
public sealed class AutoSkillToggleItem : Component
{
    const int CaptionText = 900085;

    [Field] Label txt = null!;

    int _index;

    Toggle curAutoSkillToggle => Owner.Get<Toggle>()!;

    /// <summary>`index` is the skill's place in `HeroCasts.AutoSkills`.</summary>
    public void SetData(SkillDef row, int index)
    {
        _index = index;
        txt.Text = Helpers.Language(CaptionText) + row.m_name;
        curAutoSkillToggle.SetQuietly(HeroCasts.IsAutoSkillOn(index));
    }

    void Store() => HeroCasts.SwitchAutoSkill(_index, curAutoSkillToggle.Value);
}
