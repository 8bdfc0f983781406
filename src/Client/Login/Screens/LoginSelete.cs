namespace Willowgate;

/// What all screens before the choice of roles have around them: notices, rules for minors, versions, and who publishes the game.
public sealed class LoginSelete : Component
{
    [Field] Label m_version = null!;
    [Field] Label resourceVersion = null!;

    protected override void OnCreated()
    {
        AppInfo.ResourceVersion = HotPatchManager.instance.curVersion;
        Prefs.Save();
        m_version.Text = $"版本号: {Define.AppVersion}.{Define.BuildNumber}";
        resourceVersion.Text = $"资源版本号: {IHotUpdate.Current?.ResourceVersion ?? "0"}";
    }

    void NoticeOnClick() => UIManager.instance.OpenUI<UINotice>();
    void OpenNonageOnClick() => UIManager.instance.OpenUI<UINonage>();
}

/// The terms of use and how data are treated, each to be read over the screen.
public sealed class AgreementPanel : Component
{
    [Field] SceneObject desPanel = null!;
    [Field] SceneObject desPanel2 = null!;

    protected override void OnEnabled() => ClosePrivacyDes();

    void OpenPrivacyDes() => Show(desPanel);
    void OpenPrivacyDes2() => Show(desPanel2);
    void ClosePrivacyDes() => Show(null);

    void Show(SceneObject? page)
    {
        desPanel.Active = page == desPanel;
        desPanel2.Active = page == desPanel2;
    }
}
