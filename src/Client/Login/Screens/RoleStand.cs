namespace Willowgate;

/// <summary>Shows one role's model at a time. A model that arrives after another was requested is destroyed.</summary>
public sealed class RoleStand : Component
{
    const int UiLayer = 5;

    SceneObject? _figure;
    bool _isBorrowed;
    int _lastRequest;

    /// <summary>The last requested model is shown, or there is none to show.</summary>
    public bool IsReady { get; private set; }

    public async void Show(user_player_data role)
    {
        Clear();
        int request = _lastRequest;
        var figure = await (IRoleFigure.Current ?? PlainFigure.Instance).Make(role, Owner);
        if (!IsAlive || request != _lastRequest)
        {
            figure?.Destroy();
            return;
        }
        figure?.SetLayer(UiLayer);
        (_figure, _isBorrowed, IsReady) = (figure, false, true);
    }

    /// <summary>Shows a model that is only hidden afterwards, not destroyed.</summary>
    public void Borrow(SceneObject figure)
    {
        Clear();
        figure.SetParent(Owner);
        figure.ResetPose();
        figure.SetLayer(UiLayer);
        figure.Active = true;
        (_figure, _isBorrowed, IsReady) = (figure, true, true);
    }

    public void Clear()
    {
        _lastRequest++;
        IsReady = false;
        if (_isBorrowed)
            _figure.Live()?.Active = false;
        else
            _figure.Live()?.Destroy();
        _figure = null;
    }

    protected override void OnDestroyed() => _lastRequest++;
}

/// <summary>The default model of each career, used while no `IRoleFigure` is registered.</summary>
sealed class PlainFigure : IRoleFigure
{
    /// <summary>Template and portrait by career, female first.</summary>
    static readonly (string Figure, string Head)[] s_looks =
    [
        ("FS02_LV01_BuYi010", "warrior_woman_1"), ("L01_ZS_M_neiyi012", "warrior_man_1"),
        ("FS02_LV01_BuYi011", "mage_woman_1"), ("L01_FS_Men_05", "mage_man_1"),
        ("FS02_LV01_BuYi015", "taoist_woman_1"), ("L01_ZS_M_neiyi015", "taoist_man_1"),
    ];

    public static PlainFigure Instance { get; } = new();

    static (string Figure, string Head) LookOf(user_player_data role) =>
        s_looks[(Math.Clamp(role.career, 1, 3) - 1) * 2 + (role.sex == 1 ? 1 : 0)];

    public static string FigureOf(user_player_data role) => LookOf(role).Figure;
    public static string HeadOf(user_player_data role) => LookOf(role).Head;

    public Task<SceneObject?> Make(user_player_data role, SceneObject place)
    {
        var figure = Assets.Load<Template>(LookOf(role).Figure)?.Clone(place);
        figure?.ResetPose();
        figure?.Below<Animator>()?.Play("uiidle");
        return Task.FromResult(figure);
    }
}
