namespace Willowgate;

public sealed partial class EventDeleManager
{
    /// <summary>The server has sent the player's promotion code.</summary>
    public Action<gs2c_get_promotion_gata>? promotionEvent;
}

/// <summary>What the role earned while it was offline, and what each way of claiming it costs.</summary>
public sealed class OfflineRewardManager : RoleStore<OfflineRewardManager>
{
    readonly int[][] _costs = Cells.Numbers(Helpers.offlineExp.m_cost);

    public int offlineTime { get; private set; }
    public int offlineExp { get; private set; }
    public PropData[] data { get; private set; } = [];

    public void Init(gs2c_offline_exp report)
    {
        (offlineTime, offlineExp) = (report.offline_time, report.offline_exp);
        data = [.. report.items.Select(static item => new PropData(item.item_data_id, item.num, item.binded))];
    }

    /// <summary>0 for a type of claim that has no cost.</summary>
    public int Get(int type) => Array.Find(_costs, entry => entry.Length == 2 && entry[0] == type)?[1] ?? 0;

    [MessageHandler]
    static void Processergs2c_offline_exp(gs2c_offline_exp message) => instance.Init(message);

    [MessageHandler]
    static void Processergs2c_get_promotion_gata(gs2c_get_promotion_gata message) =>
        EventDeleManager.instance.promotionEvent?.Invoke(message);
}
