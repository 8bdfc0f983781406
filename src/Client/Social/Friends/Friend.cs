using Option = Willowgate.Friend_Option_Type;

namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>The friend page is to show that list.</summary>
    public Action<Option>? FriendOptionOnClick;

    /// <summary>A contact's row was clicked.</summary>
    public Action<FriendItem>? friendItemEvent;
}

/// <summary>The friend page: one of the lists of friends, requests, nearby players and enemies. Its
/// tabs stand in the window around it.</summary>
public sealed class Friend : PanelBase
{
    /// <summary>The capacity is only shown; the server decides.</summary>
    const int Capacity = 20, RefreshSeconds = 10;
    const int FriendCountText = 80007, EnemyCountText = 10056, RefreshText = 80015, ChatEntryText = 80017, RevengeText = 10057,
        RemoveEnemyText = 10058;

    [Field] FriendItem row = null!;
    [Field] ScrollView listScroll = null!;
    [Field] Label empty = null!, m_numberText = null!, m_number = null!;
    [Field] SceneObject m_numberObject = null!, m_addFriend = null!, requestControls = null!;
    [Field] Button m_agree = null!, m_refuse = null!, m_refresh = null!;
    [Field] Toggle refuseReqToggle = null!;
    [Field] Menu m_menu = null!;
    [Field] UIControl? addDialog = null;

    /// <summary>Ticks and the selection go by player, so that they survive a change of the list.</summary>
    readonly HashSet<long> _ticked = [];
    long _selectedId;

    Option m_option = Option.Friend;
    int _secondsShown = -1;

    static FriendManager Store => FriendManager.instance;

    /// <summary>The contact whose menu was opened last.</summary>
    FriendData? Selected => FriendManager.Get(Store.ListOf(m_option), _selectedId);

    public void MenuAgreeOnClick() => WithSelected(Store.Accept);
    public void MenuRefuseOnClick() => WithSelected(static id => Store.Respond(id, accepts: false));
    public void MenuApplyOnClick() => WithSelected(Store.AddFriend);

    /// <summary>Opens the private channel without choosing a partner. Closing the chat leads back to the social window.</summary>
    public void PrivateChat(string name)
    {
        SMSManager.instance.sendChannel = ChatChannel_Type.Private;
        UISocialSystem.Open(SocialSystem_Type.Chat);
        UIManager.instance.PushRelevan(nameof(UISocialSystem), nameof(UISocial));
    }

    public void SetTicked(long id, bool isTicked)
    {
        if (isTicked)
            _ticked.Add(id);
        else
            _ticked.Remove(id);
    }

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.FriendOptionOnClick, FriendOptionOnClick);
        Listen(() => ref EventDeleManager.instance.FriendAdd, _ => Refresh());
        Listen(() => ref EventDeleManager.instance.DeleteFriend, _ => Refresh());
        Listen(() => ref EventDeleManager.instance.updateFirendEvent, (_, _) => Refresh());
        Listen(() => ref EventDeleManager.instance.friendItemEvent, FriendOperation);
        Listen(UIEventEnum.FriendListArrived, Refresh);
        Listen(UIEventEnum.PrivateMessageStored, Refresh);
        Listen(UIEventEnum.FriendSettingAnswered, RefuseFriendReqRefresh);
        Store.FirstRequestInit();
        addDialog?.Hide();
        if (UIManager.instance.IsReturning)
            FriendInit();
        else
            FriendOption.Select(Option.Friend);
    }

    protected override void OnLate()
    {
        if (m_option == Option.Nearby)
            DrawRefreshWait();
    }

    void FriendOptionOnClick(Option option)
    {
        m_option = option;
        _selectedId = 0;
        _ticked.Clear();
        m_menu.Close();
        m_addFriend.Active = option == Option.Friend;
        m_refresh.Owner.Active = option == Option.Nearby;
        requestControls.Active = option == Option.Validate;
        m_numberObject.Active = option != Option.Validate;
        if (option == Option.Nearby)
            RefreshOnClick();
        listScroll.ToStart();
        FriendInit();
    }

    void Refresh() => RedrawLate(FriendInit);

    void FriendInit()
    {
        var contacts = Store.ListOf(m_option);
        Rows.Fill(row, contacts, (row, contact) =>
        {
            row.Init(contact, isTicked: _ticked.Contains(contact.friendId));
            row.SetSelected(contact.friendId == _selectedId);
        });
        row.Owner.Parent!.Get<Grid>()!.Layout();
        listScroll.Restrict(atOnce: true);
        empty.Owner.Active = contacts.Count == 0;
        empty.Text = m_option switch
        {
            Option.Validate => "没有新的好友申请",
            Option.Nearby => "附近没有其他玩家",
            Option.Enemy => "没有仇人",
            _ => "还没有好友，去附近看看吧",
        };
        m_numberText.Text = Helpers.Language(m_option == Option.Enemy ? EnemyCountText : FriendCountText);
        m_number.Text = $"{(m_option == Option.Enemy ? Store.enemydata : Store.friend).Count}/{Capacity}";
        m_agree.Usable = m_refuse.Usable = Store.validate.Count > 0;
        RefuseFriendReqRefresh();
    }

    void DrawRefreshWait()
    {
        int seconds = (int)MathF.Ceiling(Math.Max(Store.time + RefreshSeconds - Helpers.Time, 0));
        if (seconds == _secondsShown)
            return;
        _secondsShown = seconds;
        m_refresh.Caption!.Text = string.Format(Helpers.Language(RefreshText), seconds);
        m_refresh.Usable = seconds == 0;
    }

    void FriendOperation(FriendItem clicked)
    {
        if (clicked.data is not { } contact)
            return;
        _selectedId = contact.friendId;
        Refresh();
        PlayerMenuEntry[] ofList = m_option switch
        {
            Option.Enemy =>
            [
                new(Helpers.Language(RevengeText), enemy => FriendDialogs.Revenge(enemy, Owner)),
                new(Helpers.Language(RemoveEnemyText), FriendDialogs.RemoveEnemy),
            ],
            Option.Friend => [PlayerMenu.Invite(), FriendDialogs.DeleteEntry],
            _ => [PlayerMenu.AddFriend(), PlayerMenu.Invite()],
        };
        string window = Owner.Above<IUIPanel>()!.GetType().Name;
        PlayerMenu.Show(m_menu, clicked.Owner, contact, PlayerMenu.WhileListed(id => Selected?.friendId == id,
            [PlayerMenu.See(BeforeSee_Type.Friend), PlayerMenu.ChatFrom(window, ChatEntryText), .. ofList]));
        m_menu.Select(0, notify: false);
    }

    void WithSelected(Action<long> act)
    {
        if (Selected is { } contact)
            act(contact.friendId);
    }

    void AgreeOnClick() => AnswerTicked(accepts: true);
    void RefuseOnClick() => AnswerTicked(accepts: false);

    void AnswerTicked(bool accepts)
    {
        FriendData[] ticked = [.. Store.validate.Where(request => _ticked.Contains(request.friendId))];
        if (ticked.Length == 0)
            UIMessageNew.AddString("请先勾选好友申请");
        foreach (var request in ticked)
            Store.Respond(request.friendId, accepts);
        _ticked.Clear();
        Refresh();
    }

    void RefreshOnClick()
    {
        Store.time = Helpers.Time;
        Store.NearbyRefresh();
        Refresh();
    }

    void OpenAddFriendTip() => addDialog?.Show();

    void RefuseFriendReqRefresh() => refuseReqToggle.SetQuietly(Helpers.PlayerInfo.isRefuseFriendReq);

    /// <summary>The tick goes back to what the server has said until it answers.</summary>
    void OnRefuseFriendReqTogChange()
    {
        bool isWanted = refuseReqToggle.Value;
        RefuseFriendReqRefresh();
        if (isWanted != Helpers.PlayerInfo.isRefuseFriendReq)
            NpcOperations.Send(NpcOperation.RefuseFriendRequests, isWanted ? "1" : "0");
    }
}

/// <summary>A tab of the friend page. That of the requests has a dot while one waits.</summary>
public sealed class FriendOption : Component
{
    public Option m_option = Option.Friend;

    [Field] SceneObject dot = null!;

    public static void Select(Option option)
    {
        FriendManager.instance.mainOption = option;
        EventDeleManager.instance.FriendOptionOnClick?.Invoke(option);
    }

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.FriendOptionOnClick, _ => Draw());
        Listen(UIEventEnum.FriendRequestsChanged, Draw);
        Draw();
    }

    void Draw()
    {
        Owner.Get<Toggle>()!.SetQuietly(m_option == FriendManager.instance.mainOption);
        dot.Active = m_option == Option.Validate && FriendManager.instance.isExistNewValidate;
    }

    void ButtonOnClick()
    {
        if (m_option != FriendManager.instance.mainOption)
            Select(m_option);
    }
}

/// <summary>The social window's dialog that asks for a friend's name.</summary>
public sealed class AddFriend : UIControl
{
    const int LongestName = 7;

    [Field] TextField m_input = null!;

    protected override void OnEnabled() => m_input.Value = "";

    void NameChange()
    {
        string name = ChatText.OneLine(m_input.Value.Replace(" ", "", StringComparison.Ordinal), LongestName);
        if (name != m_input.Value)
            m_input.SetQuietly(name);
    }

    void SureOnClick()
    {
        FriendManager.instance.AddFriendByName(m_input.Value);
        Hide();
    }
}
