namespace Willowgate;

public enum VIPShowType { Privilege, CardActivity }

/// <summary>The VIP privileges and the time cards. Its command is the number of the page.</summary>
[Window(FullScreen = true)]
public sealed class UIVipPrepaid : UIPanelBase<VipTabs, UIDataInfoBase>
{
    VIPShowType _page;

    public static void Open(VIPShowType page) => UIManager.instance.OpenUI<UIVipPrepaid>().ShowVIPPanel(page);

    public void ShowVIPPanel(VIPShowType page)
    {
        _page = page;
        m_meshController?.Show(page);
    }

    public override void SetCommand(string Command) => ShowVIPPanel(Command == "1" ? VIPShowType.CardActivity : VIPShowType.Privilege);

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        ShowVIPPanel(_page);
    }

    public override void Show()
    {
        base.Show();
        UIVipPrepaidBroadcastEvent.instance.OnEvent(VIPBroadcast.Show);
    }

    public override void Hide()
    {
        base.Hide();
        UIVipPrepaidBroadcastEvent.instance.OnEvent(VIPBroadcast.Hide);
    }
}

public sealed class VipTabs : UIPanelControl
{
    [Field] ChoiceButton privilegeTab = null!, cardTab = null!;
    [Field] SceneObject privileges = null!, cards = null!;

    public void Show(VIPShowType page)
    {
        privileges.Active = page == VIPShowType.Privilege;
        cards.Active = !privileges.Active;
        privilegeTab.Show("VIP特权", privileges.Active, false, () => Show(VIPShowType.Privilege));
        cardTab.Show("周卡月卡", cards.Active, false, () => Show(VIPShowType.CardActivity));
    }

    protected override void OnEnabled() => Show(VIPShowType.Privilege);

    /// <summary>A dead hero gets the offer of revival again.</summary>
    void CloseBtnClick()
    {
        CloseUI();
        MainCharacterDeadState.Send();
    }
}

/// <summary>The player's level, and his tokens for the next one.</summary>
public sealed class VipPrepaidPanel : Component
{
    const int TokenRow = 13;

    static readonly int[] s_ruleTexts = [901666, 901667, 901668];

    [Field] Label m_curVIPSp = null!, m_nextVipSp = null!, m_money = null!, itemLb = null!;
    [Field] ItemCell token = null!;
    [Field] Slider progress = null!;
    [Field] SceneObject m_obj1 = null!, m_obj2 = null!;

    static UIVipPrepaidBroadcastEvent Bus => UIVipPrepaidBroadcastEvent.instance;

    protected override void OnEnabled()
    {
        Listen(Bus, VIPBroadcast.Refresh_VipProgess, (Action)OnLevelChanged);
        Listen(Bus, VIPBroadcast.VipLvChange, (Action<int>)SetExpValue);
        Listen(UIEventEnum.BagChanged, InitPanel);
        InitPanel();
    }

    void OnLevelChanged()
    {
        InitPanel();
        Bus.OnEvent(VIPBroadcast.PageMove, VIPHelper.instance.PageToShow);
    }

    void InitPanel()
    {
        var next = VIPHelper.instance.Next;
        m_curVIPSp.Text = $"VIP{VIPHelper.PlayerLevel}";
        m_obj1.Active = next is { Cost: not null };
        m_obj2.Active = !m_obj1.Active;
        if (next is not { Cost: var (item, needed) })
            return;
        token.Show(item);
        m_money.Text = $"{needed}个{ItemDefManager.NameOf(item)}";
        m_nextVipSp.Text = $"可升至 VIP{next.Level}";
        SetExpValue(UIHelper.GetItemNumber(item));
    }

    void SetExpValue(int held)
    {
        int needed = VIPHelper.instance.Next?.Cost?.Count ?? 0;
        progress.Value = Math.Min((float)held / Math.Max(needed, 1), 1);
        itemLb.Text = $"{(held < needed ? "[ff0000]" : "[ffffff]")}{held}[-]/{needed}";
    }

    void RechargeBtnClick()
    {
        if (VIPHelper.instance.Next is not { Cost: var (item, needed) } next)
            return;
        if (needed - UIHelper.GetItemNumber(item) is > 0 and var missing)
            UIManager.instance.OpenUI<VipBuyItemPanel>().SetCurBuyNum(TokenRow, missing);
        else
            NpcOperations.Send(NpcOperation.RaiseVipLevel, next.Level);
    }

    void RuleBtnClick() =>
        UIManager.instance.OpenUI<UIRuleObjTips>().OpenRule(string.Concat(s_ruleTexts.Select(static text => Helpers.Language(text))));
}
