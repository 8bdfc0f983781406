namespace Willowgate;

/// A hall's detail panel. It fills what all activities have (`Activities/Banner` holds those widgets); a subclass draws the rest in `Draw`.
/// The hall picks it by `m_panelType` or `m_otherPanelTypes`, and forwards the events of the activity that it shows.
public class ActivityPanelBase : Component
{
    [Field] protected int m_panelType = 0;
    [Field] protected List<int> m_otherPanelTypes = [];
    [Field] protected Label? nameLab = null;
    [Field] protected Label? m_activityTimeContent = null;
    [Field] protected Label? m_activityExplainContent = null;
    [Field] protected Label? m_activityExplainCountdown = null;
    [Field] protected SceneObject? m_countdownObj = null;
    [Field] protected ActivityCountdown? m_countdownContent = null;
    [Field] protected Label? m_noOpent = null;
    [Field] protected Image? icon = null;

    const int ID_Activity_ZeroChange = 906003, ID_Activity_EveryOnce = 906004;

    [Own] public ActivityDataBase? m_data { get; private set; }
    [Own] public int activityId => m_data?.id ?? 0;
    [Own] public int panelType => m_panelType;

    public bool Shows(int type) => type == m_panelType || m_otherPanelTypes.Contains(type);

    /// Binds the panel to a record and shows it.
    public virtual void Init(ActivityDataBase? data)
    {
        m_data = data;
        Owner.Active = data is not null;
        StateChange();
    }

    public virtual void UnInit() => Owner.Active = false;

    /// The activity has opened or closed.
    public virtual void Open() => StateChange();
    public virtual void Close() => StateChange();

    /// Draws everything again.
    public virtual void StateChange()
    {
        if (m_data is not { } data)
            return;
        nameLab?.Text = data.name;
        m_activityTimeContent?.Text = data.activityTime;
        m_activityExplainContent?.Text = data.content;
        m_activityExplainCountdown?.Text = ActivityTexts.Of(data.def.m_is_reset == 1 ? ID_Activity_ZeroChange : ID_Activity_EveryOnce);
        m_countdownObj?.Active = data.isHaveCountdown && data.IsOpen;
        m_countdownContent?.Show(data);
        m_noOpent?.Owner.Active = !data.IsOpen;
        if (data.activityIcon.Length > 0)
            icon?.Texture = ResourceManager.instance.LoadResource<Texture>(string.Format(null, Define.TexturePath, data.activityIcon));
        Draw();
    }

    public virtual void ReceivePrizeSuccess(int prizeIndex) { }
    public virtual void ReceivePrizeFail(int prizeIndex) { }
    public virtual void PrizeRefresh(int prizeIndex) => StateChange();

    protected virtual void Draw() { }

    /// Shows the activity's `details` in the rules window.
    protected void ClickRule() => UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(m_data?.details ?? "");
}
