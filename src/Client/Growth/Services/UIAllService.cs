namespace Willowgate;

/// <summary>Changes sex (command "1") or career ("2").</summary>
[Window(FullScreen = true)]
public sealed class UIAllService : UINpc
{
    int uiType;

    public override void SetCommand(string Command)
    {
        uiType = int.TryParse(Command, out int page) ? page : 0;
        if (m_isMeshSetOver)
            ShowAskedPage();
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        ShowAskedPage();
    }

    void ShowAskedPage()
    {
        if ((AllService.Page)uiType is (AllService.Page.Sex or AllService.Page.Career) and var page)
            (m_meshController as AllService)?.Show(page);
    }
}

public sealed class AllService : UIPanelControl
{
    public enum Page { Buttons, Sex, Career, ConfirmSex, ConfirmCareer }

    const int SexCostText = 10040660, SexNoteText = 10040661, CareerCostText = 10041123, CareerNoteText = 10041122;

    static readonly string[] s_careers = ["转职战士", "转职法师", "转职道士"];

    [Field] SceneObject allBtns = null!, changeSexTip = null!, changeCarTip = null!, changeSexCommit = null!;
    [Field] Label tip1 = null!, tip2 = null!, tip3 = null!;

    Page state;
    int _career;

    public override void Show() => Show(Page.Buttons);

    public void Show(Page page)
    {
        state = page;
        allBtns.Active = page == Page.Buttons;
        changeSexTip.Active = page == Page.Sex;
        changeCarTip.Active = page == Page.Career;
        changeSexCommit.Active = page >= Page.ConfirmSex;
    }

    void OpenChangeSexTip() => Show(Page.Sex);
    void OpenChangeCarTip() => Show(Page.Career);

    void ChangeSex(int sex)
    {
        if (sex == Helpers.PlayerInfo.m_sex)
            GrowthTips.Show("您当前已经是该性别,无需转换");
        else
            Confirm(Page.ConfirmSex, SexCostText, sex != 0 ? "变成帅哥" : "变成美女", SexNoteText);
    }

    void ChangeCar(int career)
    {
        _career = career;
        if (career == (int)Helpers.PlayerInfo.m_career)
            GrowthTips.Show("您当前已经是该职业,无需转换");
        else
            Confirm(Page.ConfirmCareer, CareerCostText, s_careers[career - 1], CareerNoteText);
    }

    void Confirm(Page page, int costText, string choice, int noteText)
    {
        Show(page);
        tip1.Text = Helpers.Language(costText).Replace("/n", "\n", StringComparison.Ordinal);
        tip2.Text = choice;
        tip3.Text = Helpers.Language(noteText);
    }

    void Commit()
    {
        if (state == Page.ConfirmSex)
            QieGe.SendNpcOptMsg(NpcOperation.ChangeSex, "");
        else
            QieGe.SendNpcOptMsg(NpcOperation.ChangeCareer, $"{_career}");
        CloseWnd();
    }

    /// <summary>One page back, and from the first one out.</summary>
    void CloseWnd()
    {
        if (state == Page.Buttons)
            CloseUI();
        else
            Show(state switch { Page.ConfirmSex => Page.Sex, Page.ConfirmCareer => Page.Career, _ => Page.Buttons });
    }
}
