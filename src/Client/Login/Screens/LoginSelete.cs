namespace Willowgate;

/// <summary>The frame of the login and server screens: notices, rules for minors, versions and publisher.</summary>
public sealed class LoginSelete : Component
{
    /// <summary>The login method: an account of our own.</summary>
    const int OwnAccount = 1;

    [Field] Label m_version = null!;
    [Field] Label resourceVersion = null!;
    [Field] SceneObject emblem = null!;

    protected override void OnCreated()
    {
        AppInfo.ResourceVersion = HotPatchManager.instance.curVersion;
        m_version.Text = $"版本号: {Define.AppVersion}.{Define.BuildNumber}";
        LocallySaveFile.instance.IssueSelect = OwnAccount;
        LocallySaveFile.instance.Save();
        emblem.Active = Define.ShowName;
        resourceVersion.Text = $"资源版本号: {IHotUpdate.Current?.ResourceVersion ?? "0"}";
    }

    void NoticeOnClick() => UIManager.instance.OpenUI<UINotice>();
    void OpenNonageOnClick() => UIManager.instance.OpenUI<UINonage>();
}

/// <summary>The terms of use and the privacy policy, each on a page above the screen.</summary>
public sealed class AgreementPanel : Component
{
    [Field] SceneObject desPanel = null!;
    [Field] SceneObject desPanel2 = null!;
    [Field] SceneObject partners = null!;

    protected override void OnEnabled()
    {
        ClosePrivacyDes();
        for (int i = 0; i < partners.ChildCount; i++)
            partners.Child(i).Active = PolicyOf(i).Length > 0;
    }

    void OpenPrivacyDes() => Show(desPanel);
    void OpenPrivacyDes2() => Show(desPanel2);
    void ClosePrivacyDes() => Show(null);

    void PrivacyPolicyOne() => WebPage.Open(PolicyOf(0));
    void PrivacyPolicyTwo() => WebPage.Open(PolicyOf(1));
    void PrivacyPolicyThree() => WebPage.Open(PolicyOf(2));
    void PrivacyPolicyFore() => WebPage.Open(PolicyOf(3));
    void PrivacyPolicyFive() => WebPage.Open(PolicyOf(4));
    void PrivacyPolicySix() => WebPage.Open(PolicyOf(5));
    void PrivacyPolicySeven() => WebPage.Open(PolicyOf(6));

    /// <summary>The terms in the browser; where no page is configured, those in the game.</summary>
    void LookAgreement()
    {
        if (Define.AgreementPage.Length > 0)
            WebPage.Open(Define.AgreementPage);
        else
            OpenPrivacyDes();
    }

    static string PolicyOf(int partner) => Define.PartnerPolicies.ElementAtOrDefault(partner) ?? "";

    void Show(SceneObject? page)
    {
        desPanel.Active = page == desPanel;
        desPanel2.Active = page == desPanel2;
    }
}
