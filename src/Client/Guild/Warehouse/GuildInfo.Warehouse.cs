namespace Willowgate;

/// <summary>The guild warehouse: members give equipment for contribution, and take it for contribution.</summary>
public sealed partial class GuildInfo
{
    public readonly List<item_info> warehouse_Items = [];
    public readonly List<warehouse_log> warehouse_logs = [];
    public int warehouse_num, warehouse_total_num, devote_num, limit_lv;

    /// <summary>The item to exchange or recycle; the caller sets it first.</summary>
    public long warehouse_CurrentID;

    public void SendHouseOpen() => Send(new c2gs_league_warehouse());
    public void SendHouseItemDonate(long id) => Send(new c2gs_league_warehouse_up { item_id = id });
    public void SendHouseItemExChange() => Send(new c2gs_league_warehouse_buy { id = warehouse_CurrentID });
    public void SendHouseItemRecycle() => Send(new c2gs_league_warehouse_recover { id = warehouse_CurrentID });
    public void SendHouseLogs() => Send(new c2gs_league_warehouse_log());
    public void SendHouseSetLimitLevel(int level) => Send(new c2gs_league_warehouse_level { level = level });

    public void GetHouseOpen(gs2c_league_warehouse message)
    {
        (warehouse_num, devote_num, limit_lv, warehouse_total_num) =
            (message.warehouse_num, message.devote_num, message.limit_lv, message.warehouse_total_num);
        Replace(warehouse_Items, message.items);
    }

    public void GetHouseDonateHandler(gs2c_league_warehouse_up message)
    {
        (warehouse_num, devote_num, m_roleDevote) = (message.warehouse_num, message.devote_num, message.devote);
        Replace(warehouse_Items, message.items);
    }

    public void GetHouseExChangeHandler(gs2c_league_warehouse_buy message)
    {
        (warehouse_num, m_roleDevote) = (message.warehouse_num, message.devote);
        warehouse_Items.RemoveAll(item => item.id == message.id);
    }

    public void GetHouseRecycleHandler(gs2c_league_warehouse_recover message)
    {
        (warehouse_num, m_fund) = (message.warehouse_num, message.fund);
        warehouse_Items.RemoveAll(item => item.id == message.id);
    }

    public void GetHouseLogHandler(gs2c_league_warehouse_log message) => Replace(warehouse_logs, message.logs);

    void ForgetWarehouse()
    {
        warehouse_CurrentID = warehouse_num = warehouse_total_num = devote_num = limit_lv = 0;
        warehouse_Items.Clear();
        warehouse_logs.Clear();
    }
}

static class GuildWarehouseMessages
{
    [MessageHandler]
    static void Processergs2c_league_warehouse(gs2c_league_warehouse message) => GuildInfo.instance.GetHouseOpen(message);

    [MessageHandler]
    static void Processergs2c_league_warehouse_up(gs2c_league_warehouse_up message) => GuildInfo.instance.GetHouseDonateHandler(message);

    [MessageHandler]
    static void Processergs2c_league_warehouse_buy(gs2c_league_warehouse_buy message) =>
        GuildInfo.instance.GetHouseExChangeHandler(message);

    [MessageHandler]
    static void Processergs2c_league_warehouse_recover(gs2c_league_warehouse_recover message) =>
        GuildInfo.instance.GetHouseRecycleHandler(message);

    [MessageHandler]
    static void Processergs2c_league_warehouse_log(gs2c_league_warehouse_log message) => GuildInfo.instance.GetHouseLogHandler(message);
}
