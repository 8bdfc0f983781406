namespace Willowgate;

public static partial class UIEventEnum
{
    /// <summary>Whether the star-up has succeeded.</summary>
    public static readonly UIEvent<bool> StarUpResult = new(19015);
    public static readonly UIEvent StarUpShown = new(13027);

    public static readonly UIEvent Synthesized = new(21006);

    /// <summary>The detail type whose recipes are to be shown.</summary>
    public static readonly UIEvent<int> SynthesisDetailChosen = new(21042);

    /// <summary>A folding menu was opened or closed.</summary>
    public static readonly UIEvent MenuFolded = new(90002);
}

public sealed partial class EventDeleManager
{
    /// <summary>The attributes, whether they come from a reroll (else from a replacement), and the item's binding.</summary>
    public Action<List<properity>, bool, int>? equipBaptizeResultEvent;
}

/// <summary>The results of reroll, star-up and synthesis. They change the item that they name, whether its page is open or not.</summary>
static class WorkMessages
{
    public static void Register()
    {
        NpcOperations.On(NpcResult.Synthesized, static answer =>
        {
            HechengSeuucce((int)answer.level);
            UIEventManager.instance.OnEvent(UIEventEnum.Synthesized);
        });
        NpcOperations.On(NpcResult.SynthesisFailed, static _ => UIEventManager.instance.OnEvent(UIEventEnum.NewMessage, "合成失败"));
    }

    static void HechengSeuucce(int recipe)
    {
        foreach (int[] entry in Cells.Numbers(SynthesisDefManager.GetDataByID(recipe)?.m_material ?? "", least: 2))
            UIEventManager.instance.OnEvent(UIEventEnum.SideTip, $"[F63924]消耗 {ItemDefManager.NameOf(entry[0])} * {entry[1]}");
    }

    [MessageHandler]
    static void Processergs2c_equip_xilian(gs2c_equip_xilian message)
    {
        EquipMents.instance.FindWornOrCarried(message.equip_id)?.ChangeRandBaptizeAttribute(message.show_rand);
        EventDeleManager.instance.equipBaptizeResultEvent?.Invoke(message.show_rand, true, message.binded);
    }

    [MessageHandler]
    static void Processergs2c_equip_replace_prop(gs2c_equip_replace_prop message)
    {
        if (EquipMents.instance.FindWornOrCarried(message.equip_id) is { } item)
        {
            item.ChangeRandAttribute(message.rand);
            item.ChangeRandBaptizeAttribute([]);
        }
        EventDeleManager.instance.equipBaptizeResultEvent?.Invoke(message.rand, false, message.binded);
    }

    [MessageHandler]
    static void Processergs2c_equip_star(gs2c_equip_star message)
    {
        if (EquipMents.instance.GetEquipMentItemByID(message.equip_id) is not { } item)
        {
            Log.Warn("升星出错,服务器返回的装备ID未找到");
            return;
        }
        bool hasRisen = item.EquipStartID < message.star_id;
        item.SetEquipStart(message.star_id, message.bind);
        UIEventManager.instance.OnEvent(UIEventEnum.StarUpResult, hasRisen);
    }
}
