using System.Collections;

namespace Willowgate;

public sealed partial class CreateRoleEnterMgr
{
    /// <summary>Preloads the effects of the first career's default skills.</summary>
    public static IEnumerator SkillEffectInit()
    {
        foreach (string id in DefaultSkillDefManager.GetDataByID(1)?.m_actively.Split(';') ?? [])
        {
            if (int.TryParse(id, out int skill) && SkillDefManager.GetDataByID(skill) is { m_skillres.Length: > 0 } row)
                EffectManager.instance.LoadInitEffect(row.m_skillres);
            yield return Wait.Seconds(IntervalSeconds);
        }
    }
}
