namespace Willowgate;

[Window(FullScreen = true)]
public sealed class UINPCTrans : UINpc
{
    protected override void ShowNpc(NpcDef row) => ((NPCTrans)m_meshController!).SetData(row);
}

/// <summary>The page of an NPC who takes the player to other maps.</summary>
public sealed class NPCTrans : UIPanelControl
{
    const int NoNpcText = 70058, OpenDaysText = 32000035, CostCondition = 5, SeveralDestinations = 4;

    [Field] Label titleName = null!, talkDes = null!, mapCondition = null!;
    [Field] Sprite titleSpriteName = null!, head = null!;
    [Field] SceneObject daojudes = null!;
    [Field] ItemCell itemSingle = null!;
    [Field] Button destination = null!;

    /// <summary>The NPC of the page that was filled last.</summary>
    public static NpcDef? curNpcDef { get; private set; }

    /// <summary>`destination` is 0 at an NPC who has only one, else the button's number from 1 on.</summary>
    public static void SendNpcTransMsg(int destination)
    {
        var npcs = NpcManager.instance;
        if ((npcs.CurrentNpc.Live() ?? (curNpcDef is { } row ? npcs.Find(row.m_id) : null)) is { m_info: var npc })
            GatewayClient.Inst.Send(new c2gs_pre_transport_by_npc
            {
                npc_data_id = npc.m_configID, npc_id = npc.m_ID,
                to_npc_data_id = destination
            });
        else
            UIMessageNew.AddString(Helpers.Language(NoNpcText));
    }

    public void SetData(NpcDef npc)
    {
        curNpcDef = npc;
        (titleName.Text, titleSpriteName.Picture) = (npc.m_icon.Length > 0 ? "" : npc.m_name, npc.m_icon);
        titleSpriteName.UseOwnSize();
        (head.Picture, talkDes.Text, mapCondition.Text) = (npc.m_npchead, WithLineBreaks(npc.m_talk), ConditionsOf(npc));
        ShowDrops(npc);
        List<(int Number, string Text)> buttons = npc.m_transmission_type == SeveralDestinations
            ? [.. npc.m_uiname.Split(';').Select(static (text, index) => (index + 1, text)).Where(static button => button.text.Length > 0)]
            : [(0, npc.m_uiname.Length > 0 ? npc.m_uiname : UIHelper.GetOkWord())];
        Rows.Fill(destination, buttons, (button, entry) =>
        {
            button.Caption!.Text = WithLineBreaks(entry.Text);
            button.Clicked.Set(() => ClickGo(entry.Number));
        });
    }

    static string WithLineBreaks(string text) => text.Replace("/n", "\n");

    /// <summary>What the first destination asks for.</summary>
    static string ConditionsOf(NpcDef npc)
    {
        int map = npc.Destination is not 0 and var only ? only : npc.Destinations.FirstOrDefault();
        return string.Concat(Cells.Numbers(MapDefManager.GetDataByID(map)?.m_entry_conditions ?? "").Select(static entry =>
        {
            int value = entry.ElementAtOrDefault(1);
            return entry[0] switch
            {
                (int)Condition_Type.ServiceDays => string.Format(Helpers.Language(OpenDaysText), value),
                CostCondition => $"消耗:{ItemDefManager.NameOf(value)}{entry.ElementAtOrDefault(2)} ",
                var id => ConditionText(TiaojianDefManager.GetDataByID(id)?.m_des ?? "", value > 0 ? $"{value}" : ""),
            };
        }));
    }

    /// <summary>The value stands where the text has a place for it, else at its end.</summary>
    static string ConditionText(string text, string value) => (text.Contains("{0}") ? text.Replace("{0}", value) : text + value) + " ";

    void ShowDrops(NpcDef npc)
    {
        List<int> items = [];
        foreach (int item in Cells.Numbers(npc.m_drop).SelectMany(static ids => ids))
            if (ItemDefManager.GetDataByID(item) is null)
                Log.Warn($"NPC {npc.m_id} names the unknown item {item}");
            else
                items.Add(item);
        daojudes.Active = items.Count > 0;
        Rows.Fill(itemSingle, items, static (cell, item) => cell.Show(item));
    }

    void ClickGo(int number)
    {
        SendNpcTransMsg(number);
        CloseUI();
    }
}

sealed class TasksTransportFeature : IFeature
{
    public void Register() => NpcServices.Register(NpcServices_Type.Npc_Transfer, static npc =>
    {
        if (NpcDefManager.GetDataByID(npc.m_info.m_configID) is { } row)
            UIManager.instance.OpenUI<UINPCTrans>().SetNPCData(row);
    });
}
