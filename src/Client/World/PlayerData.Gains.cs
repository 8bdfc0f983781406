namespace Willowgate;

/// <summary>Changes of attributes and money, and the tips that show them.</summary>
public partial class PlayerData
{
    const int RecycleReason = 1001, SilentReason = 203, RecycleBonusId = 32, SpentText = 1023;
    const string GainColour = "00ff00", LossColour = NewsAttrTipsItem.LossColour;

    /// <summary>The minimum and maximum of one attribute share a tip.</summary>
    static readonly (int Min, int Max, string Name)[] s_pairs =
        [(6, 7, "攻击"), (8, 9, "魔法"), (10, 11, "道术"), (12, 36, "物理防御"), (13, 37, "魔法防御")];

    /// <summary>A change of fighting power: before and now.</summary>
    public static event Action<int, int>? FightingPowerChanged;

    public void FightPropertyChange(gs2c_player_fight_property message)
    {
        if (m_info.m_fightIngcapacity != message.fight)
            FightingPowerChanged?.Invoke(m_info.m_fightIngcapacity, message.fight);
        m_info.m_fightIngcapacity = message.fight;

        var entries = message.element_properity;
        entries.Sort(static (a, b) => a.id.CompareTo(b.id));
        for (int i = 0; i < entries.Count; i++)
            if (i == entries.Count - 1 || !isBaseAttrChange(entries, i))
                Change(entries[i]);
        dogzCount = GetByBaseDataId(PetLimitId);
        ApplyAttributes();
        IHeroUnit.Current.Unit?.mBind?.Refresh();
        EventDeleManager.instance.playerDataEvent?.Invoke(this);
        UIEventManager.instance.OnEvent(UIEventEnum.FightingPower, m_info.m_fightIngcapacity);
    }

    void Change(properity entry)
    {
        bool isKnown = baseAttr.TryGetValue(entry.id, out int old);
        baseAttr.SetBounded(entry.id, entry.value);
        if (entry.value == old || (!isKnown && entry.value < 0) || AttributeDefManager.GetDataByID(entry.id) is not { } row
            || !int.TryParse(row.m_system_string, out int name))
            return;
        bool isPercent = row.m_type2 == 1;
        float amount = isKnown ? Math.Abs((long)entry.value - old) / (isPercent ? 100f : 1) : isPercent ? entry.value / 100 : entry.value;
        string line =
            $"{Helpers.Language(name)}: [{(isKnown && entry.value < old ? LossColour : GainColour)}]"
            + $"{Maths.Text(amount)}{(isPercent ? "%" : "")}[-]";
        UIMessageNew.AddAttrString(line, isKnown ? 1 : 0);
    }

    /// <summary>True when the entry is the minimum of a pair whose maximum is in the list too; shows both in one tip.</summary>
    public bool isBaseAttrChange(List<properity> entries, int i)
    {
        foreach (var (min, max, name) in s_pairs)
            if (entries[i].id == min && entries.Find(entry => entry.id == max) is { } partner)
            {
                ShowAttrChangeTips(name, entries[i], partner);
                return true;
            }
        return false;
    }

    public void ShowAttrChangeTips(string name, properity attr1, properity attr2)
    {
        int min = GetByBaseDataId(attr1.id), max = GetByBaseDataId(attr2.id);
        (baseAttr[attr1.id], baseAttr[attr2.id]) = (attr1.value, attr2.value);
        if (min != attr1.value || max != attr2.value)
            UIMessageNew.AddAttrString($"[ffffff]{name}：[-]{Difference(min, attr1.value)}-{Difference(max, attr2.value)}", 1);
    }

    static string Difference(int old, int now) => $"[{(now < old ? LossColour : GainColour)}]{Math.Abs((long)now - old)}[-]";

    public void MoneyChange(gs2c_money_changed message)
    {
        switch (message.money_type)
        {
            case 5: Change(ref m_yinliang, "银两", message); break;
            case 2:
                Change(ref m_gold, "元宝", message);
                UIEventManager.instance.OnEvent(UIEventEnum.GoldForWings);
                UIEventManager.instance.OnEvent(UIEventEnum.GoldForMounts);
                break;
            case 1: Change(ref m_coin, "金币", message); break;
        }
        EventDeleManager.instance.player_data?.Invoke(this);
    }

    void Change(ref int balance, string name, gs2c_money_changed message)
    {
        long gain = (long)message.money_value - balance;
        if (gain < 1)
            UIEventManager.instance.OnEvent(UIEventEnum.SideTip, string.Format(null, Helpers.Language(SpentText), $"消耗：{name}*{-gain}"));
        else if (message.change_reason == RecycleReason)
        {
            changeCount = gain;
            jiachengVal = (long)(gain - gain / (1 + GetByBaseDataId(RecycleBonusId) / 10000f));
            UIMessageNew.AddString($"回收{name}+{changeCount}(加成{jiachengVal})");
        }
        else if (message.change_reason != SilentReason)
            UIMessageNew.AddGain($"获得：{name}*{gain}");
        balance = message.money_value;
    }
}
