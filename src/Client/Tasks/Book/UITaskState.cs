namespace Willowgate;

/// <summary>A task that only waits to be claimed. Left alone, it claims itself.</summary>
[Window(FullScreen = true, Template = "UITaskStatePanel")]
public sealed class UITaskState : UIPanelBase<UITaskStatePanel, UIDataInfoBase>
{
    GameTask? _task;

    public void OpenPanel(GameTask task)
    {
        _task = task;
        m_meshController?.SetTastInfo(task);
    }

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        if (_task is not null)
            OpenPanel(_task);
    }
}

public sealed class UITaskStatePanel : UIPanelControl
{
    public float allTime = 6;

    [Field] Label m_title = null!;
    [Field] Label m_des1 = null!;
    [Field] Label m_des2 = null!;
    [Field] Label m_btnLb = null!;
    [Field] Label m_timeLb = null!;
    [Field] ItemCell reward = null!;
    [Field] ScrollView priRewardScroll = null!;

    GameTask? m_data;
    float curTime;

    public void SetTastInfo(GameTask task)
    {
        m_data = task;
        curTime = allTime;
        m_title.Text = task.taskName;
        m_des1.Text = string.Join('\n', task.startNpcTalk);
        m_des2.Text = string.Join('\n', task.endNpcTalk);
        m_btnLb.Text = task.taskType == Task_Detail_Type.TaskStart ? "接受任务" : "完成任务";
        var rewards = TaskRewards.Of(task);
        TaskRewards.Fill(reward, rewards);
        Centre(rewards.Count);
        priRewardScroll.ToStart();
        DrawCountdown();
    }

    /// <summary>More rewards than fit begin at the left.</summary>
    void Centre(int count)
    {
        var row = reward.Owner.Parent!;
        float width = row.Get<Grid>()!.CellWidth;
        int most = (int)(priRewardScroll.Owner.Get<Panel>()!.ClipRect.Z / width);
        row.Position = row.Position with { X = (1 - Math.Min(count, most)) * width / 2 };
    }

    protected override void OnFrame()
    {
        if (curTime <= 0)
            return;
        float shown = MathF.Ceiling(curTime);
        curTime -= Clock.Delta;
        if (curTime <= 0)
            TaskCommpleBtnClick();
        else if (MathF.Ceiling(curTime) != shown)
            DrawCountdown();
    }

    void DrawCountdown() => m_timeLb.Text = $"[00ff00]{MathF.Ceiling(curTime)}秒[-]后自动点击";

    void TaskCommpleBtnClick()
    {
        curTime = 0;
        if (m_data is { CanHandIn: true })
            m_data.ReceiveAwardOnClick();
        CloseUI();
    }

    /// <summary>Closed before the claim, by the player or by another window: the tracker offers it
    /// again, once the main screen is back.</summary>
    public override void Hide()
    {
        if (curTime > 0)
            MainThread.Post(static () => UIEventManager.instance.OnEvent(UIEventEnum.MainTaskCountdown));
        curTime = 0;
        // The tip of a reward would stay, and the story would wait for its reader.
        UIManager.instance.CloseUI<UIGoodsTips>();
    }
}
