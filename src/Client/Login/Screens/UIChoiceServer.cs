namespace Willowgate;

[Window(FullScreen = true, HasFooter = true)]
public sealed class UIChoiceServer() : LoginPanel<ChoiceServer>(LoginBroadcast.ChoiceServer_Init);

/// <summary>All servers by area. Those on which the account has a role form the first area.</summary>
public sealed class ChoiceServer : UIPanelControl
{
    const int OwnServersText = 10114;

    [Field] ServerAreaItem area = null!;
    [Field] ServerItem server = null!;
    [Field] ScrollView m_serverPanel = null!;
    [Field] Label resentllyServer = null!;

    ServerAreaItem? m_choiceArea;
    string _requestedArea = "";

    protected override void OnCreated() => ListenAlways(UILoginBroadcastEvent.instance, LoginBroadcast.ChoiceServer_Init, Draw);

    public override void Hide() => ServerDataManager.instance.ChoiceAreaName = "";

    void Draw()
    {
        var data = ServerDataManager.instance;
        var areas = data.servers.Select(static area => (area.Key, area.Value)).ToList();
        if (data.yetRoleServers.Count > 0)
            areas.Insert(0, (Helpers.Language(OwnServersText), data.yetRoleServers));
        Rows.Fill(area, areas, static (row, area) => row.Init(area.Key, area.Value));
        string first = data.ChoiceAreaName.Length > 0 || data.yetRoleServers.Count > 0
            ? data.ChoiceAreaName
            : data.GetMaxSeverId()?.areaName ?? "";
        resentllyServer.Owner.Active = data.resentlyServer is not null;
        resentllyServer.Text = $"上次登录：{string.Join(' ', data.resentlyServer?.name.Split(',', ';') ?? [])}";
        if (areas.Count > 0)
            Select(Rows.Take(area, Math.Max(areas.FindIndex(area => area.Key == first), 0)));
        else
            Rows.HideFrom(server, 0);
    }

    void Select(ServerAreaItem chosen)
    {
        m_choiceArea.Live()?.Select(false);
        m_choiceArea = chosen;
        chosen.Select(true);
        Rows.Fill(server, chosen.data, static (row, server) => row.Init(server));
        m_serverPanel.ToStart();
    }

    /// <summary>Without an answer the area is shown as it was last known.</summary>
    internal async void RefreshAndSelect(ServerAreaItem chosen)
    {
        string name = _requestedArea = ServerDataManager.instance.ChoiceAreaName = chosen.areaName;
        await LoginFlow.Ask<ls2c_gameserverlist_ret, int>(new c2ls_request_game_server_list { type = 1 }, static reply =>
        {
            ServerDataManager.instance.Merge(reply);
            return 0;
        });
        if (IsAlive && Owner.ActiveInScene && _requestedArea == name)
            Draw();
    }

    internal void ChoiceSmallServer(ServerItem chosen)
    {
        ServerDataManager.instance.choiceServer = chosen.data;
        BackOnClick();
        EventDeleManager.instance.serverItemEvent?.Invoke(chosen);
    }

    void BackOnClick() => GameStateMachine.instance.NextState(new GS_RecentServer());
}

public sealed class ServerAreaItem : Component
{
    [Field] Label m_name = null!;
    [Field] Label chosenName = null!;
    [Field] SceneObject m_spriteDisabled = null!;

    [Own] public List<ServerData> data { get; private set; } = [];
    [Own] public string areaName { get; private set; } = "";

    public void Init(string name, List<ServerData> servers)
    {
        (areaName, data) = (name, servers);
        m_name.Text = chosenName.Text = name;
        Select(false);
    }

    public void Select(bool isChosen) => m_spriteDisabled.Active = isChosen;

    void ButtonOnClick() => Owner.Above<ChoiceServer>()?.RefreshAndSelect(this);
}

public sealed class ServerItem : Component
{
    const int NameText = 760022, LevelText = 10113, Closed = 100;

    [Field] Button m_button = null!;
    [Field] Sprite m_state = null!;
    [Field] SceneObject m_spriteDisabled = null!;
    [Field] Label m_name = null!;
    [Field] Label m_code = null!;
    [Field] Label m_level = null!;

    [Own] public ServerData? data { get; private set; }

    public void Init(ServerData server)
    {
        data = server;
        var (code, name) = server.Parts;
        m_state.Picture = server.state switch { 0 => "changtong_icon", Closed => "weihu_icon", _ => "baoman_icon" };
        m_button.Usable = server.state != Closed;
        m_code.Text = code;
        m_name.Text = string.Format(null, Helpers.Language(NameText), name);
        m_level.Text = server.level < 1 ? "" : string.Format(null, Helpers.Language(LevelText), server.level);
        m_spriteDisabled.Active = ServerDataManager.instance.choiceServer?.id == server.id;
    }

    void ButtonOnClick() => Owner.Above<ChoiceServer>()?.ChoiceSmallServer(this);
}
