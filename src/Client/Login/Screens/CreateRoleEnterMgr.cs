using System.Collections;

namespace Willowgate;

/// <summary>Preloads the models of the role screens, one after another, while their scene appears.</summary>
public sealed partial class CreateRoleEnterMgr : Component
{
    const string Folder = "RoleEnter/";
    const float IntervalSeconds = 0.1f;

    /// <summary>Entrance templates by career, male first.</summary>
    static readonly string[] s_entrances =
        ["nan_zhanshi_enter", "nv_zhanshi_enter", "nan_fashi_enter", "nv_fashi_enter", "nan_daoshi_enter", "nv_daoshi_enter"];

    /// <summary>Inactive until shown. They are destroyed with their parent and then made again.</summary>
    static readonly Dictionary<string, SceneObject> s_figures = [];

    protected override void OnStart() => Run(ShowPlayerAnimation());

    IEnumerator ShowPlayerAnimation()
    {
        foreach (string name in s_entrances)
        {
            var loading = Assets.LoadAsync<Template>(Folder + name);
            yield return loading;
            InitPlayer(name, Owner);
            GC.KeepAlive(loading);
            yield return Wait.Seconds(IntervalSeconds);
        }
    }

    /// <summary>Null for an unknown career.</summary>
    public static SceneObject? Entrance(int career, int sex, SceneObject place) =>
        s_entrances.ElementAtOrDefault((career - 1) * 2 + (sex == 1 ? 0 : 1)) is { } name ? InitPlayer(name, place) : null;

    /// <summary>A model that is not loaded yet becomes a child of `place`.</summary>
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

/// <summary>Plays the clips in `moves` each time the model is shown, and stays in the last one.</summary>
public sealed class RoleEntrance : Component
{
    const float FadeSeconds = 0.15f;

    public string moves = "";

    int _appearance;

    protected override void OnEnabled() => PlayClip(0, ++_appearance);
    protected override void OnDisabled() => _appearance++;

    void PlayClip(int at, int appearance)
    {
        if (appearance == _appearance && moves.Split(';').ElementAtOrDefault(at) is { } move)
            Owner.Get<Animator>()?.Play(move, fade: at == 0 ? 0 : FadeSeconds, ended: () => PlayClip(at + 1, appearance));
    }
}
