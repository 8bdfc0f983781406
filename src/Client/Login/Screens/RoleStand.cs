namespace Willowgate;

/// The place on which a role is shown, one at a time. What comes late for another one is thrown away.
public sealed class RoleStand : Component
{
    const int Interface = 5;

    SceneObject? _figure;
    bool _isBorrowed;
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
        (_figure, _isBorrowed, IsReady) = (figure, false, true);
    }

    /// A figure that is kept for the next time.
    public void Borrow(SceneObject figure)
    {
        Clear();
        figure.SetParent(Owner);
        figure.ResetPose();
        figure.SetLayer(Interface);
        figure.Active = true;
        (_figure, _isBorrowed, IsReady) = (figure, true, true);
    }

    public void Clear()
    {
        _asked++;
        IsReady = false;
        if (_isBorrowed)
            _figure.Live()?.Active = false;
        else
            _figure.Live()?.Destroy();
        _figure = null;
    }

    protected override void OnDestroyed() => _asked++;
}

/// Each calling in its first clothes, where nobody makes better figures.
sealed class PlainFigure : IRoleFigure
{
    /// Template and portrait by calling, women first.
    static readonly (string Figure, string Head)[] s_looks =
    [
        ("FS02_LV01_BuYi010", "warrior_woman_1"), ("L01_ZS_M_neiyi012", "warrior_man_1"),
        ("FS02_LV01_BuYi011", "mage_woman_1"), ("L01_FS_Men_05", "mage_man_1"),
        ("FS02_LV01_BuYi015", "taoist_woman_1"), ("L01_ZS_M_neiyi015", "taoist_man_1"),
    ];

    public static PlainFigure Instance { get; } = new();

    static (string Figure, string Head) LookOf(user_player_data role) => s_looks[(Math.Clamp(role.career, 1, 3) - 1) * 2 + (role.sex == 1 ? 1 : 0)];

    public static string FigureOf(user_player_data role) => LookOf(role).Figure;
    public static string HeadOf(user_player_data role) => LookOf(role).Head;

    public Task<SceneObject?> Make(user_player_data role, SceneObject place)
    {
        var figure = Assets.Load<Template>(LookOf(role).Figure)?.Clone(place);
        figure?.ResetPose();
        figure?.Below<Animator>()?.Play("uiidle");
        return System.Threading.Tasks.Task.FromResult(figure);
    }
}
