namespace Willowgate;

/// <summary>An NPC's talk with one button. For a running talk task it shows the task's words, and the button completes it.</summary>
[Window(FullScreen = true)]
public sealed class UINpcTalk : UINpc
{
    public static void Open(NpcDef npc) => UIManager.instance.OpenUI<UINpcTalk>().SetNPCData(npc);

    protected override void ShowNpc(NpcDef row)
    {
        var page = (NpcTalkPage)m_meshController!;
        page.SetNpcTip(row);
        if (TaskManager.instance.TalkTaskWith(row.m_id) is { } task)
            page.SetTalk(task);
    }
}

/// <summary>The talk of an NPC who heals and gives a daily gift.</summary>
[Window(FullScreen = true)]
public sealed class UINpcTip : UINpc
{
    protected override void ShowNpc(NpcDef row) => ((NpcTalkPage)m_meshController!).SetNpcTip(row);
}

public sealed class NpcTalkPage : UIPanelControl
{
    [Field] Label titleName = null!;
    [Field] Sprite head = null!;
    [Field] Label talkDes = null!;
    [Field] Label btndes = null!;
    [Field] Label taskName = null!;

    NpcDef? _npc;
    GameTask? _task;

    public void SetNpcTip(NpcDef npc)
    {
        _npc = npc;
        _task = null;
        titleName.Text = npc.m_name;
        head.Picture = npc.m_npchead;
        btndes.Text = npc.m_uiname.Length > 0 ? npc.m_uiname : UIHelper.GetOkWord();
        talkDes.Text = npc.m_talk.Replace("/n", "\n");
        taskName.Text = "";
    }

    public void SetTalk(GameTask task)
    {
        _task = task;
        taskName.Text = task.taskName;
        btndes.Text = "完成任务";
        talkDes.Text = string.Join('\n', task.endNpcTalk).Replace("/n", "\n");
    }

    void ClickSure()
    {
        if (_task is { IsGoing: true })
            _task.Report();
        CloseUI();
    }

    void ReliveHp()
    {
        if (IHeroUnit.Current.Unit?.m_info is not { } hero || (hero.m_HP >= hero.m_maxHP && hero.m_MP >= hero.m_maxMP))
            CloseUI();
        else
            NpcOperations.Send(NpcOperation.Heal);
    }

    void GetReward()
    {
        if (_npc is { } npc)
            NpcOperations.Send(NpcOperation.TakeDailyGift, npc.m_id);
        CloseUI();
    }
}
