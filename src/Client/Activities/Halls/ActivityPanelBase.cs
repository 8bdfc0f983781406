namespace Willowgate;

/// <summary>A hall's detail panel. It fills what all activities have (`Activities/Panel` holds those widgets); a subclass draws the rest in
/// `Draw`. The hall picks it by `m_panelType` or `m_otherPanelTypes`. While it is shown, it follows the events of its activity.</summary>
public class ActivityPanelBase : Component
{
    const int ID_Activity_ZeroChange = 906003, ID_Activity_EveryOnce = 906004;

    [Field] protected int m_panelType = 0;
    [Field] protected List<int> m_otherPanelTypes = [];
    [Field] protected Label? activityName = null;
    [Field] protected Label? m_activityTimeContent = null;
    [Field] protected Label? m_activityExplainContent = null;
    [Field] protected Label? m_activityExplainCountdown = null;
    [Field] protected SceneObject? m_countdownObj = null;
    [Field] protected ActivityCountdown? m_countdownContent = null;
    [Field] protected Label? m_noOpent = null;
    [Field] protected Image? bannerPicture = null;

    string _banner = "";

    [Own] public ActivityDataBase? m_data { get; private set; }
    [Own] public int activityId => m_data?.id ?? 0;
    [Own] public int panelType => m_panelType;

    public bool Shows(int type) => type == m_panelType || m_otherPanelTypes.Contains(type);

    /// <summary>Binds the panel to a record and shows it.</summary>
    public virtual void Init(ActivityDataBase? data)
    {
        m_data = data;
        Owner.Active = data is not null;
        StateChange();
    }

    public virtual void UnInit() => Owner.Active = false;

    /// <summary>The activity has opened.</summary>
    public virtual void Open() => StateChange();

    /// <summary>The activity has closed.</summary>
    public virtual void Close() => StateChange();

    /// <summary>Draws everything again.</summary>
    public virtual void StateChange()
    {
        // A rebuild of the catalogue replaces the record.
        m_data = ActivityManager.instance.GetActivity(activityId) ?? m_data;
        if (m_data is not { } data)
            return;
        activityName?.Text = data.name;
        m_activityTimeContent?.Text = data.activityTime;
        m_activityExplainContent?.Text = data.content;
        m_activityExplainCountdown?.Text = "";
        m_countdownObj?.Active = data.isHaveCountdown && data.IsOpen;
        m_countdownContent?.Show(data);
        m_noOpent?.Owner.Active = !data.IsOpen;
        ShowBanner(data.activityIcon);
        Draw();
    }

    public virtual void ReceivePrizeSuccess(int prizeIndex) { }
    public virtual void ReceivePrizeFail(int prizeIndex) { }
    public virtual void PrizeRefresh(int prizeIndex) => StateChange();

    /// <summary>Sends the claim, unless the rewards do not fit into the bag.</summary>
    public virtual void Claim(PrizeData prize)
    {
        if (!Helpers.BagIsFull(prize.props, tip: true))
            ActivityManager.SendGetActivityReward(activityId, prize.prizeIndex);
    }

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ActivityChanged, id => IfShown(id, StateChange));
        Listen(UIEventEnum.DailyActivityOpened, id => IfShown(id, Open));
        Listen(UIEventEnum.DailyActivityClosed, id => IfShown(id, Close));
        Listen(UIEventEnum.PrizeClaimed, (id, index) => IfShown(id, () => ReceivePrizeSuccess(index)));
        Listen(UIEventEnum.PrizeRefused, (id, index) => IfShown(id, () => ReceivePrizeFail(index)));
    }

    protected override void OnDestroyed() => ShowBanner("");

    protected virtual void Draw() { }

    /// <summary>Says whether the prizes come back each day.</summary>
    protected void DrawReset() =>
        m_activityExplainCountdown?.Text = ActivityTexts.Of(m_data!.def.m_is_reset == 1 ? ID_Activity_ZeroChange : ID_Activity_EveryOnce);

    /// <summary>Shows the activity's `details` in the rules window.</summary>
    protected void ClickRule() => UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(m_data?.details ?? "");

    void IfShown(int id, Action action)
    {
        if (id == activityId)
            action();
    }

    void ShowBanner(string name)
    {
        if (bannerPicture is null || name == _banner)
            return;
        if (_banner.Length > 0)
            ResourceManager.instance.ReleaseResource(PathOf(_banner), destroyObj: false);
        _banner = name;
        bannerPicture.Live()?.Texture = name.Length > 0 ? ResourceManager.instance.LoadResource<Texture>(PathOf(name)) : null;

        static string PathOf(string name) => string.Format(null, Define.TexturePath, name);
    }
}
