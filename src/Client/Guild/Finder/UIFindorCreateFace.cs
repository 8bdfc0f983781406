/*
 * Lets a player without a guild browse and search the guilds, apply to one or found a new one.
 * `Choose` is the centre of the filters: it invokes `guildButtonTypeEvent`, which the tabs, the
 * search field and `GuildFindInfoManager` hear, and then sends the list request. The search text
 * and the selected guild live in that manager, not in these components. The founding dialog works
 * apart from the list and sends its own request.
 */
namespace Willowgate;

/// <summary>What a player without a guild sees: the list, its filters, and the way to found one.</summary>
public sealed class UIFindorCreateFace : Component
{
    const int ChooseFirstText = 7000002;

    [Field] CreateInterFace m_createInterFace = null!;
    [Field] Button apply = null!;

    static GuildFindInfoManager Finder => GuildFindInfoManager.instance;

    /// <summary>
    /// Only puts the tabs back to `ALL`; it neither changes the manager's filter nor asks for a
    /// list.
    /// </summary>
    public void Init() => UIEventManager.instance.OnEvent(UIEventEnum.GuildFinderReset);

    public void ShowCreateFace(bool isShown) => m_createInterFace.Owner.Active = isShown;

    protected override void OnEnabled()
    {
        ShowCreateFace(false);
        ListenLate(UIEventEnum.GuildListChanged, Draw);
        Draw();
    }

    /// <summary>
    /// This changes the look alone, so `Join` still has to answer a press when no guild is
    /// selected.
    /// </summary>
    void Draw() => apply.LooksUsable = Finder.m_selete is not null;

    void OpenCreateFace() => ShowCreateFace(true);
    void OneKeyApplyBtnClick() => Finder.SendApplication((long)GuildApplication.ToAll);

    void Join()
    {
        // No return is needed after the tip, because `SendJoin` sends nothing without a selected
        // guild.
        if (Finder.m_selete is null)
            GuildDialog.Tip(ChooseFirstText);
        Finder.SendJoin();
    }
}

/// <summary>A filter's tab, or the search button, which has no `m_tab`.</summary>
public sealed class UIGuildFindTypeButton : Component
{
    public const int NoNameText = 70138;

    [Field] GuildButtonType m_type = GuildButtonType.ALL;
    [Field] Toggle? m_tab = null;

    public static void Choose(GuildButtonType type)
    {
        var finder = GuildFindInfoManager.instance;
        // An empty search is refused before the event, so the list and tab in view stay as they
        // are.
        if (type == GuildButtonType.Find && finder.m_findName.Length == 0)
        {
            GuildDialog.Tip(NoNameText);
            return;
        }
        // The event must come before the request: it sets the new type and puts the page back to
        // 0, and the request is built from both.
        EventDeleManager.instance.guildButtonTypeEvent?.Invoke(type);
        finder.SendGuildFindInfo();
    }

    protected override void OnEnabled()
    {
        Listen(() => ref EventDeleManager.instance.guildButtonTypeEvent, Ref);
        Listen(UIEventEnum.GuildFinderReset, Init);
    }

    void Init() => Ref(GuildButtonType.ALL);
    void Ref(GuildButtonType chosen) => m_tab?.SetQuietly(chosen == m_type);
    void Click() => Choose(m_type);
}

/// <summary>The finder's search field.</summary>
public sealed class GuildNameInput : Component
{
    /// <summary>
    /// Shared by the search field and the founding dialog, so any name that can be founded can also
    /// be typed in full here.
    /// </summary>
    public const int MAX_GUILD_NAME_LENGTH = 6;

    [Field] TextField m_input = null!;

    protected override void OnEnabled()
    {
        m_input.Limit = MAX_GUILD_NAME_LENGTH;
        Listen(() => ref EventDeleManager.instance.guildButtonTypeEvent, FindTypeChange);
        FindTypeChange(GuildButtonType.ALL);
    }

    void FindTypeChange(GuildButtonType type)
    {
        // The text has to survive a search, since it is the name being asked for; every other
        // filter empties it.
        if (type == GuildButtonType.Find)
            return;
        m_input.SetQuietly("");
        // Called by hand so that `m_findName` is emptied together with the field.
        Change();
    }

    /// <summary>
    /// A text of spaces alone becomes empty, and `Choose` then refuses it.
    /// </summary>
    void Change() => GuildFindInfoManager.instance.m_findName = m_input.Value.Trim();
    void Submit() => UIGuildFindTypeButton.Choose(GuildButtonType.Find);
}

/// <summary>The dialog that founds a guild.</summary>
public sealed class CreateInterFace : Component
{
    const int ForbiddenNameText = 10166;

    [Field] TextField m_name = null!;
    [Field] ItemCell itemIcon = null!;
    [Field] Label m_itemName = null!, held = null!;
    [Field] Button m_createButton = null!;

    protected override void OnEnabled()
    {
        m_name.Limit = GuildNameInput.MAX_GUILD_NAME_LENGTH;
        m_name.SetQuietly("");
        Listen(UIEventEnum.BagChanged, Init);
        Init();
    }

    void Init()
    {
        // The first entry must hold exactly three numbers: item, amount needed and bind. Anything
        // else leaves the dialog as it was. With 1 needed and 0 held, the amount turns red and the
        // button looks unusable.
        if (Cells.Numbers(Helpers.globalVariable?.m_guildItem ?? "") is not [[var item, var need, var bind], ..])
            return;
        int have = ItemManager.instance.GetPackageIDItemNum(item, bind);
        itemIcon.Show(item);
        m_itemName.Text = $"{ItemDefManager.NameOf(item)} ×[{(have >= need ? "2A56FD" : "ff0000")}]{need}[-]";
        held.Text = $"拥有 {have}";

        // The server says what is missing.
        m_createButton.LooksUsable = have >= need;
    }

    void Create()
    {
        string name = m_name.Value.Trim();
        // The forbidden words are tested first, and one notice at most is shown per press.
        if (CreateRole.CheckKeyword(name))
            GuildDialog.Notice(ForbiddenNameText);
        else if (name.Length == 0)
            GuildDialog.Notice(UIGuildFindTypeButton.NoNameText);
        else
            GatewayClient.Inst.Send(new c2gs_create_league { name = name });
    }

    void Cancal() => Owner.Active = false;
}
