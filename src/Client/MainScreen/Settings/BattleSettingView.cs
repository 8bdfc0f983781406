namespace Willowgate;

/// <summary>The settings page for fights by hand: which of the bar's automatic skills the hero uses by himself.</summary>
public sealed class BattleSettingView : Component
{
    /// <summary>Plus the career.</summary>
    const int CareerTexts = 20010;

    [Field] AutoSkillToggleItem skillToggle = null!;
    [Field] Label jobDes = null!;
    [Field] SceneObject empty = null!;

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.SkillBarChanged, Draw);
        Draw();
    }

    void Draw()
    {
        jobDes.Text = Helpers.Language(CareerTexts + (int)Helpers.PlayerInfo.m_career);
        (int Index, Skill Skill)[] onBar =
            [.. HeroCasts.instance.AutoSkills.Index().Where(static entry => entry.Item.m_slotIndexAllShow >= 0)];
        Rows.Fill(skillToggle, onBar, static (row, entry) => row.SetData(entry.Skill.m_info, entry.Index));
        empty.Active = onBar.Length == 0;
    }
}
