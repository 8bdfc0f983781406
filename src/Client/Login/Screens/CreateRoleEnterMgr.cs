using System.Collections;

namespace Willowgate;

/// Stands in the scene of the role screens and makes their figures ready while it appears, one after another, so that nobody waits for them.
public sealed class CreateRoleEnterMgr : Component
{
    const string Folder = "RoleEnter/";
    const float Pause = 0.1f;

    /// How each calling arrives, men first.
    static readonly string[] s_entrances =
        ["nan_zhanshi_enter", "nv_zhanshi_enter", "nan_fashi_enter", "nv_fashi_enter", "nan_daoshi_enter", "nv_daoshi_enter"];

    /// Hidden until somebody shows them. They end with the place on which they stand; then they are made anew.
    static readonly Dictionary<string, SceneObject> s_figures = [];

    protected override void OnStart() => Run(ShowPlayerAnimation());

    IEnumerator ShowPlayerAnimation()
    {
        foreach (string name in s_entrances)
        {
            InitPlayer(name, Owner);
            yield return Wait.Seconds(Pause);
        }
    }

    /// The effects of what every role can do from the beginning.
    public static IEnumerator SkillEffectInit()
    {
        foreach (string id in DefaultSkillDefManager.GetDataByID(1)?.m_actively.Split(';') ?? [])
        {
            if (int.TryParse(id, out int skill) && SkillDefManager.GetDataByID(skill) is { m_skillres.Length: > 0 } row)
                Assets.Load<Template>(row.m_skillres);
            yield return Wait.Seconds(Pause);
        }
    }

    /// Null for a calling that nobody can begin with.
    public static SceneObject? Entrance(int career, int sex, SceneObject place) =>
        s_entrances.ElementAtOrDefault((career - 1) * 2 + (sex == 1 ? 0 : 1)) is { } name ? InitPlayer(name, place) : null;

    /// One that must still be made is made below `place`.
    static SceneObject? InitPlayer(string name, SceneObject place)
    {
        if (s_figures.GetValueOrDefault(name).Live() is { } ready)
            return ready;
        if (Assets.Load<Template>(Folder + name)?.Clone(place) is not { } figure)
            return null;
        figure.Active = false;
        return s_figures[name] = figure;
    }
}

/// Whenever it appears a figure moves through these, the last of which it keeps.
public sealed class RoleEntrance : Component
{
    const float Fade = 0.15f;

    public string moves = "";

    int _appearance;

    protected override void OnEnabled() => Move(0, ++_appearance);
    protected override void OnDisabled() => _appearance++;

    void Move(int at, int appearance)
    {
        if (appearance == _appearance && moves.Split(';').ElementAtOrDefault(at) is { } move)
            Owner.Get<Animator>()?.Play(move, fade: at == 0 ? 0 : Fade, ended: () => Move(at + 1, appearance));
    }
}
