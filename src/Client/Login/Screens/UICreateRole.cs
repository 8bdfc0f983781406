namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UICreateRole() : LoginPanel<CreateRole>(LoginBroadcast.Create_Init);

/// <summary>A new role: career, sex and name.</summary>
public sealed class CreateRole : UIPanelControl
{
    const int SurnamesText = 20009, GivenNamesText = 20010, MaxNameTries = 20, MaxNameLength = 7;
    const int Man = 1, Woman = 0, ManSound = 4008;

    static readonly string[] s_descriptions = ["wenzi_zhanshi", "wenzi_fashi", "wenzi_daoshi"];

    [Field] TextField m_input = null!;
    [Field] Toggle m_menButton = null!;
    [Field] Toggle m_womenButton = null!;
    [Field] Sprite m_carDes = null!;
    [Field] CareerItem first = null!;
    [Field] RoleStand m_ModelTran = null!;

    int m_career = 1, m_sex = Man;

    protected override void OnCreated()
    {
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.Create_Init, Init);
        ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.Create_Hide, Hide);
    }

    public override void Show() => UIManager.instance.OpenUI<UIMessageNew>();
    public override void Hide() => m_ModelTran.Clear();

    void Init()
    {
        first.Choose();
        RandomNameOnClick();
    }

    internal void ChoieCareer(CareerItem chosen)
    {
        m_career = chosen.career;
        m_carDes.Picture = s_descriptions[m_career - 1];
        m_carDes.UseOwnSize();
        AudioPlayHelper.PlaySFX(ManSound);
        Choose(Man);
        EventDeleManager.instance.careerItemEvent?.Invoke(chosen);
    }

    internal void ClickCareer(CareerItem clicked)
    {
        if (clicked.career != m_career)
            ChoieCareer(clicked);
    }

    void SexMenOnClick() => ClickSex(Man);
    void SexWomenOnClick() => ClickSex(Woman);

    void ClickSex(int sex)
    {
        if (sex != m_sex)
            Choose(sex);
    }

    void Choose(int sex)
    {
        m_sex = sex;
        m_menButton.SetQuietly(sex == Man);
        m_womenButton.SetQuietly(sex == Woman);
        if (CreateRoleEnterMgr.Entrance(m_career, sex, m_ModelTran.Owner) is { } figure)
            m_ModelTran.Borrow(figure);
    }

    /// <summary>Retries until the name has no forbidden word.</summary>
    void RandomNameOnClick()
    {
        for (int tries = 0; tries < MaxNameTries && (tries == 0 || CheckKeyword(m_input.Value)); tries++)
            m_input.Value = RandomPart(SurnamesText) + RandomPart(GivenNamesText);
    }

    static string RandomPart(int list)
    {
        string[] names = Helpers.Language(list).Split(',', StringSplitOptions.RemoveEmptyEntries);
        return names.Length > 0 ? names[Maths.Random(0, names.Length)] : "";
    }

    internal static bool CheckKeyword(string name) =>
        KeywordDefManager.data.Values.Any(word => word.m_key.Length > 0 && name.Contains(word.m_key, StringComparison.Ordinal));

    void NameChange()
    {
        string name = m_input.Value.Replace(" ", "", StringComparison.Ordinal);
        if (name.Length > MaxNameLength)
        {
            UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "名字输入字数过多");
            name = Helpers.Cut(name, MaxNameLength);
        }
        m_input.SetQuietly(name);
    }

    void CreateOnClick()
    {
        if (m_input.Value.Length == 0 || CheckKeyword(m_input.Value))
            UIHelper.ShowHintOnlyOK(Helpers.Language(m_input.Value.Length == 0 ? 10119 : 10110));
        else
            _ = LoginFlow.CreateRole(m_input.Value, m_career, m_sex);
    }

    void BackOnClick() => GameStateMachine.instance.NextState(new GS_ChoieRole());
}

/// <summary>The button of one career.</summary>
public sealed class CareerItem : Component
{
    public int m_career = 1;

    [Field] Toggle m_button = null!;

    public int career => m_career;

    public void Choose()
    {
        m_button.Value = true;
        Owner.Above<CreateRole>()?.ChoieCareer(this);
    }

    void ButtonOnClick() => Owner.Above<CreateRole>()?.ClickCareer(this);
}
