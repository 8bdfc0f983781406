namespace Willowgate;

/// The place on which a role is shown, one at a time. What comes late for another one is thrown away.
public sealed class RoleStand : Component
{
    const int Interface = 5;

    SceneObject? _figure;
    int _asked;

    /// The role that was asked for last stands there, or has none to show.
    public bool IsReady { get; private set; }

    public async void Show(user_player_data role)
    {
        Clear();
        int asked = _asked;
        var figure = await (IRoleFigure.Current ?? PlainFigure.Instance).Make(role, Owner);
        if (!IsAlive || asked != _asked)
        {
            figure?.Destroy();
            return;
        }
        figure?.SetLayer(Interface);
        _figure = figure;
        IsReady = true;
    }

    public void Clear()
    {
        _asked++;
        IsReady = false;
        _figure.Live()?.Destroy();
        _figure = null;
    }

    protected override void OnDestroyed() => _asked++;
}

/// A plain figure of each calling, where nobody makes better ones.
sealed class PlainFigure : IRoleFigure
{
    static readonly string[] s_callings = ["warrior", "mage", "taoist"];

    public static PlainFigure Instance { get; } = new();

    /// Its template and its portrait are called by it.
    public static string NameOf(user_player_data role) => $"{s_callings[Math.Clamp(role.career, 1, 3) - 1]}_{(role.sex == 1 ? "man" : "woman")}_1";

    public Task<SceneObject?> Make(user_player_data role, SceneObject place)
    {
        var figure = Assets.Load<Template>($"people/{NameOf(role)}")?.Clone(place);
        figure?.ResetPose();
        figure?.Get<Animator>()?.Play("uiidle");
        return System.Threading.Tasks.Task.FromResult(figure);
    }
}
