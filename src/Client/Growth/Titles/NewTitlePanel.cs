namespace Willowgate;

/// <summary>The title page: every title of the table, owned or not.</summary>
public sealed class NewTitlePanel : Component
{
    [Field] NewTitleItem row = null!;
    [Field] ScrollView titleScrol = null!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.TitleChanged, ShowList);
        Listen(UIEventEnum.MenuFolded, RefreshPop);
        this.AskWhileShown(static () => GatewayClient.Inst.Send(new c2gs_open_title()));
        titleScrol.ToStart();
        ShowList();
    }

    /// <summary>A row has opened or closed its details.</summary>
    void RefreshPop()
    {
        row.Owner.Parent!.Get<Table>()!.Layout();
        titleScrol.Restrict(atOnce: true);
    }

    void ShowList()
    {
        Rows.Fill(row, [.. TitleDefManager.data.Values], static (row, title) => row.SetData(title));
        RefreshPop();
    }
}

/// <summary>One title; a click shows how it is gained and what it gives.</summary>
public sealed class NewTitleItem : Component
{
    [Field] AnimationExcelController animaion = null!;
    [Field] Label title = null!;
    [Field] SceneObject geted = null!;
    [Field] SceneObject curObj = null!;
    [Field] SceneObject missing = null!;
    [Field] SceneObject select = null!;
    [Field] Button chooseBtn = null!;
    [Field] SceneObject detailObj = null!;
    [Field] Label condition = null!;
    [Field] Label attibute = null!;

    [Own] public TitleDef? CurData { get; private set; }

    protected override void OnDisabled() => CurData = null;

    public void SetData(TitleDef row)
    {
        bool isOwnView = !LookedAtPlayer.IsShown, isWearable = row.m_type == (int)Title_Type.Wearable;
        bool isOwned = isOwnView && UTitleData.instance.HaveTitleList.ContainsKey(row.m_id);
        bool isWorn = row.m_id == (LookedAtPlayer.Record?.titleid ?? Helpers.PlayerInfo.m_titleID);
        animaion.SwitchSprite(row.m_icon);
        title.Text = row.m_name;
        geted.Active = isOwned && !isWorn;
        // What he has opened stays while only the list comes again.
        if (CurData != row || curObj.Active != isWorn)
            detailObj.Active = isWorn || !isOwnView;
        CurData = row;
        curObj.Active = isWorn;
        missing.Active = isOwnView && !isOwned && !isWorn;
        select.Active = isWorn && isWearable;
        chooseBtn.Owner.Active = isOwned && isWearable;
        chooseBtn.Caption!.Text = isWorn ? "卸下" : "佩戴";
        condition.Text = row.m_gain_text > 0 ? Helpers.Language(row.m_gain_text) : "";
        attibute.Text = string.Join("      ", FunctionDetailTip.AttributeLines(row.m_attribute));
    }

    void ClickItem()
    {
        detailObj.Active = !detailObj.Active;
        UIEventManager.instance.OnEvent(UIEventEnum.MenuFolded);
        // The details of the lowest row open below the view.
        var list = Owner.Above<ScrollView>()!;
        var area = Ui.Bounds(Owner, list.Owner);
        list.MoveBy(list.OffsetToShow(new(0, area.Y), new(0, area.Top)));
    }

    void ClickUse()
    {
        if (CurData is not { m_id: var id } || !UTitleData.instance.HaveTitleList.ContainsKey(id))
            UIMessageNew.AddString("当前未获得此称号，无法使用");
        else
            UTitleData.Wear(id == Helpers.PlayerInfo.m_titleID ? 0 : id);
    }
}
