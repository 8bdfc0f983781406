namespace Willowgate;

/// <summary>Prizes that keep their order, in a record that the script opens itself.</summary>
public class OtherActivityDataBase(ActivityDef def) : RewardActivityDataBase(def);

/// <summary>One row of the treasure hunt's exchange list.</summary>
public sealed class ExchangeData(treasure_exchange_info info)
{
    public int exchangeID => info.exchange_id;
    public Item exchangDef { get; } = new(info.exchange_item_id);
    public string exIconName => exchangDef.Icon;
    public string exName => exchangDef.ColouredName;
    public int exNum => info.exchange_item_num;
    public int exBind => info.exchange_item_bind;
    public ItemDef? payDef => ItemDefManager.GetDataByID(info.rushval_item_id);
    public int payNum => info.rushval_item_num;
    public int payBind => info.rushval_item_bind;
    public int costIntegral => info.cost_score;
    public int type { get; set; }
}
