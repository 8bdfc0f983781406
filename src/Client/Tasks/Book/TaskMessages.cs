namespace Willowgate;

static class TaskMessages
{
    const int HandInSound = 4022;

    static TaskManager Book => TaskManager.instance;

    [MessageHandler]
    static void Processergs2c_init_task_list(gs2c_init_task_list message) => Book.Init(message);

    [MessageHandler]
    static void Processergs2c_reset_task_list(gs2c_reset_task_list message) => Book.ReInit(message);

    [MessageHandler]
    static void Processergs2c_accept_task(gs2c_accept_task message)
    {
        if (IsGranted(message.ret_code, $"accept task {message.task_data_id}"))
            Book.AcceptTask(message.task_data_id);
    }

    [MessageHandler]
    static void Processergs2c_player_task_progress_changed(gs2c_player_task_progress_changed message) =>
        Book.ProgressUpdate(message.task_data_id, message.progress_list);

    [MessageHandler]
    static void Processergs2c_complete_task(gs2c_complete_task message)
    {
        var task = Book.Find(message.task_data_id);
        bool isGranted = IsGranted(message.ret_code, $"complete task {message.task_data_id}");
        if (task is null)
            return;
        if (!isGranted)
        {
            TaskHandIns.instance.OnRefused(task);
            return;
        }
        Book.CompleteTask(task.taskId);
        UIEventManager.instance.OnEvent(UIEventEnum.TaskHandedIn, task.taskId);
        AudioPlayHelper.PlaySFX(HandInSound);
    }

    [MessageHandler]
    static void Processergs2c_give_up_task(gs2c_give_up_task message)
    {
        if (IsGranted(message.ret_code, $"give up task {message.task_data_id}"))
            Book.GiveUpTask(message.task_data_id);
    }

    [MessageHandler]
    static void Processergs2c_refresh_bounty_task(gs2c_refresh_bounty_task message)
    {
        if (!IsGranted(message.result, "refresh the bounty tasks"))
            return;
        Book.ClearAllOfferTask(true);
        UITaskBroadcastEvent.instance.OnEvent(TaskBroadcast.Offer_Refresh);
    }

    static bool IsGranted(int code, string what)
    {
        if (code != 0)
            Log.Warn($"The server refused to {what}: code {code}");
        return code == 0;
    }
}

/// <summary>The task requests.</summary>
public sealed class TaskMsg : SingleInstance<TaskMsg>
{
    public bool SendCompleteTaskMsg(GameTask? task) =>
        task is not null && GatewayClient.Inst.Send(new c2gs_complete_task { task_data_id = task.taskId });

    public bool SendTurnInTaskMsg(GameTask task, Item item) => GatewayClient.Inst.Send(
        new c2gs_offer_item_task
        {
            task_id = task.taskId, item_id = item.ItemID, bag_index = item.PackagePos, item_num = 1,
            type = BagType.Of(item)
        });

    /// <summary>Reports that the player has done what tasks of this type ask for. The server reads
    /// this request so, despite its name.</summary>
    public void SendCompleteTask(int detailType) => GatewayClient.Inst.Send(new c2gs_give_up_task { task_data_id = detailType });

    public void SendCompleteTask(Task_Detail_Type detailType) => SendCompleteTask((int)detailType);
}
