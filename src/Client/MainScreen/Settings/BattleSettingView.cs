namespace Willowgate;

/// The settings page for fights by hand: which of the bar's automatic skills the hero uses by himself.
public sealed class BattleSettingView : Component
{
    /// Plus the career.
    const int CareerTexts = 20010;

    [Field] AutoSkillToggleItem skillToggle = null!;
    [Field] Label jobDes = null!;

    protected override void OnEnabled()
    {
        ListenLate(UIEventEnum.SkillBarChanged, Draw);
        Draw();
    }

    void Draw()
    {
        jobDes.Text = Helpers.Language(CareerTexts + (int)Helpers.PlayerInfo.m_career);
        Rows.Fill(skillToggle, [.. HeroCasts.instance.AutoSkills.Index().Where(static entry => entry.Item.m_slotIndexAllShow >= 0)],
            static (AutoSkillToggleItem row, (int Index, Skill Skill) entry) => row.SetData(entry.Skill.m_info, entry.Index));
    }
}
