using static Willowgate.CommonEnum;

namespace Willowgate;

/// <summary>Opens the target panel that belongs to the kind of the present map.</summary>
public sealed class TargetManager : Component
{
    static TargetManager? s_current;

    readonly List<TargetBase> _panels = [];
    TargetBase? m_current;

    /// <summary>That of the main screen; null until the main screen has been shown.</summary>
    public static TargetManager? Current => s_current.Live();

    public void OpenTarget()
    {
        CloseTarget();
        m_current = _panels.Find(static panel => panel.mapType == IMapRules.Current.Type);
        m_current?.Open();
    }

    public void CloseTarget()
    {
        m_current?.Close();
        m_current = null;
    }

    protected override void OnStart()
    {
        s_current = this;
        Owner.AllBelow(_panels);
        OpenTarget();
    }
}

/// <summary>The panel of one kind of map; it begins hidden. A bare one only brings the exit button.</summary>
public class TargetBase : Component
{
    [Field] protected Map_Type m_type = Map_Type.None;
    [Field] protected Leave? m_leave = null;

    [Own] public Map_Type mapType => m_type;

    public virtual void Open()
    {
        Owner.Active = true;
        m_leave?.OnOpen();
    }

    public virtual void Close()
    {
        Owner.Active = false;
        m_leave?.OnClose();
    }
}

/// <summary>The exit button of activity maps, which asks first.</summary>
public sealed class Leave : Component
{
    static readonly Dictionary<Map_Type, int> s_questions = new()
    {
        [Map_Type.Feast] = 730018,
        [Map_Type.Fam] = 900247,
        [Map_Type.KungFu] = 730027,
        [Map_Type.SandCityWar] = 901304,
        [Map_Type.ExorciseDemons] = 901403,
        [Map_Type.BraveTrials] = 901404,
        [Map_Type.FamTreasure] = 901405,
    };

    public void OnOpen() => Owner.Active = true;
    public void OnClose() => Owner.Active = false;

    /// <summary>For whatever else leads out of the map; 0 where nothing is left to lose. The trial
    /// asks once there is a prize to lose.</summary>
    internal static int Question() => IMapRules.Current.Type switch
    {
        Map_Type.FightLand => UArenaData.instance.MirrorId == 0 ? 0 : s_questions[Map_Type.KungFu],
        Map_Type.TaoTuoShilian =>
            ActivityMapState.instance is { CanFinishTrial: true, TrialCount: > 0 } ? s_questions[Map_Type.BraveTrials] : 0,
        Map_Type.FamTreasure when Helpers.PlayerInfo.m_killBossCount == 0 => 0,
        var map => s_questions.GetValueOrDefault(map),
    };

    public async void ButtonOnClick()
    {
        if (s_questions.TryGetValue(IMapRules.Current.Type, out int question) && await Travel.ConfirmLeaving(question: question))
            Travel.LeaveCopy();
    }
}
