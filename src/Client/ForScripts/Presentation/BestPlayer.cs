namespace Willowgate;

/// <summary>The top-ranked player of a career, shown as the bare body of their sex.</summary>
public sealed class BestPlayer : PlayerModel
{
    public void Set(int career, int sex)
    {
        (m_info.m_career, m_info.m_sex, m_sex) = ((CommonEnum.Career_Type)career, sex, sex);
        Owner.WorldAngles = new(0, 180, 0);
    }
}
