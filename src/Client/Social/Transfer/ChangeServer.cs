/*
 * Lets the player pick an older server, shows which of five conditions are met, and sends the
 * request to move. Enabling the page fills the list of targets, restores the earlier choice and
 * paints the conditions; later events repaint the lines they concern. A click on a row stores its
 * server in `curChooseServer`, whose id the final click sends. Two panels share the page, and
 * showing one hides the other.
 */
namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UIChangeServer : UINpc;

/// <summary>Moves the role to an older server. The conditions are only shown: the server decides.</summary>
public sealed class ChangeServer : Component
{
    const int Price = 1000, LeastLevel = 90;

    [Field] Vector4 metColor = Vector4.One, unmetColor = Vector4.One;
    [Field] SceneObject initePanel = null!, choosePanel = null!, noServers = null!;
    [Field] Label curServerName = null!, chooseServerName = null!;

    /// <summary>The parent of the five lines, each a label with its mark below it.</summary>
    [Field] SceneObject conditions = null!;
    [Field] Button row = null!;

    ServerData? curChooseServer;

    /// <summary>Those among the oldest `open` servers that are older than the role's.</summary>
    public static List<ServerData> Targets(IEnumerable<ServerData> servers, int current, int open) =>
        [.. servers.OrderBy(server => server.id).Take(open).Where(server => server.id < current)];

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.ServerTransferCondition, SetPaiMiahangCondition);
        foreach (var change in (IEvent[])[UIEventEnum.TeamChanged, UIEventEnum.MailsChanged, UIEventEnum.HeroLevel,
            UIEventEnum.GuildMembershipChanged])
            ListenLate(change, ShowOwnConditions);
        this.AskWhileShown(static () => NpcOperations.Send(NpcOperation.AskChangeServer));
        ShowChooseServers();
        ChooseCurServer(curChooseServer);
        SetPaiMiahangCondition(false);
        ShowOwnConditions();
    }

    void ShowOwnConditions()
    {
        SetCondition(1, TeamManager.instance.m_teamID < 1);
        SetCondition(2, !MailManager.instance.isExistNewMail);
        SetCondition(3, Helpers.level >= LeastLevel);
        SetCondition(4, Helpers.PlayerInfo.m_leagueName.Length == 0);
    }

    void ShowChooseServers()
    {
        var store = ServerDataManager.instance;
        // With ids 1, 2, 3 and 5 and three servers open, a role on 5 gets 1, 2 and 3, and a role
        // on 2 gets just 1. Missing globals count as none open, which leaves the list empty.
        var targets = Targets(store.servers.Values.SelectMany(area => area), store.choiceServer?.id ?? 0,
            Helpers.globalVariable?.m_transfer_service ?? 0);
        curServerName.Text = NameOf(store.choiceServer) ?? "";
        noServers.Active = targets.Count == 0;
        Rows.Fill(row, targets, (row, server) =>
        {
            row.Caption!.Text = NameOf(server)!;
            row.Clicked.Set(() => ChooseCurServer(server));
        });
    }

    void ChooseCurServer(ServerData? server)
    {
        curChooseServer = server;
        chooseServerName.Text = NameOf(server) ?? "选择";
        OpenInitePanel();
    }

    void SetPaiMiahangCondition(bool isMet) => SetCondition(0, isMet);

    /// <summary>
    /// `line` is a position among the children of `conditions`, from 0 to 4, so their order in the
    /// scene must match the numbers used here.
    /// </summary>
    void SetCondition(int line, bool isMet)
    {
        var label = conditions.Child(line);
        label.Get<Label>()!.Color = isMet ? metColor : unmetColor;
        label.Below<Sprite>()!.Picture = isMet ? "dui" : "cuo";
    }

    void OpenInitePanel() => (initePanel.Active, choosePanel.Active) = (true, false);
    void OpenChoosePanel() => (initePanel.Active, choosePanel.Active) = (false, true);

    void ClickChange()
    {
        // A balance of 999 stops here even with a server chosen, while exactly 1000 goes on. Unmet
        // conditions do not block the click.
        if (ItemManager.instance.GetMonneyNumberByType(Currency_Type.yinliang) < Price)
            UIHelper.ShowNoMoney(Currency_Type.yinliang, Price);
        else if (curChooseServer is null)
            UIMessageNew.AddString("请先选择要转的区");
        else
            NpcOperations.Send(NpcOperation.ChangeServer, curChooseServer.id);
    }

    static string? NameOf(ServerData? server) => server is null ? null : $"{server.Parts.Code} {server.Parts.Name}".Trim();
}
