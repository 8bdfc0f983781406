namespace Willowgate;

public static partial class UIEventEnum
{
    public static readonly UIEvent BuffsChanged = new(16003);

    /// <summary>float buff, float seconds: the hero has got a buff, which may be a companion.</summary>
    public static readonly UIEvent<float, float> Grace_Activate = new(23001);
}

/// <summary>The hero's buffs. One stays until the server removes it.</summary>
public sealed class MainCharacterBuffs : RoleStore<MainCharacterBuffs>
{
    public const int MagicShield = 12011;

    const int RagingFireGroup = 1106;

    readonly Dictionary<int, Buff> m_buffs = [];

    internal static void Register() => PlayerData.Entering += static (_, message) => instance.Replace(message.buffs);

    /// <summary>The buff that makes the next plain blow burn; 0 = none.</summary>
    public int RagingFireBuff
    {
        get
        {
            foreach (int id in m_buffs.Keys)
                if (id / 10 == RagingFireGroup)
                    return id;
            return 0;
        }
    }

    public Buff? GetBuff(int id) => m_buffs.GetValueOrDefault(id);
    public bool HaveBuff(int id) => m_buffs.ContainsKey(id);

    /// <summary>A new list, the longest time left first.</summary>
    public List<Buff> GetBuffList() => [.. m_buffs.Values.Order()];

    /// <summary>Whether he has one of the buffs that a skill gives.</summary>
    public bool HasBuffOf(SkillDef skill)
    {
        foreach (int[] entry in Cells.Numbers(skill.m_buffs))
            if (HaveBuff(entry[0]))
                return true;
        return false;
    }

    public void Add(int id, float secondsLeft, float totalSeconds, string param)
    {
        Store(new(id, secondsLeft, totalSeconds) { param = param });
        UIEventManager.instance.OnEvent(UIEventEnum.BuffsChanged);
    }

    void Replace(List<player_buff_info> buffs)
    {
        m_buffs.Clear();
        foreach (var info in buffs)
            Store(Buff.From(info));
        UIEventManager.instance.OnEvent(UIEventEnum.BuffsChanged);
    }

    void Store(Buff buff)
    {
        if (buff.def is null && !HaveBuff(buff.m_id))
            Log.Warn($"Buff {buff.m_id} has no row.");
        m_buffs[buff.m_id] = buff;
    }

    public void Remove(int id)
    {
        m_buffs.Remove(id);
        UIEventManager.instance.OnEvent(UIEventEnum.BuffsChanged);
    }

    [MessageHandler]
    static void Processergs2c_buffer_attach(gs2c_buffer_attach message)
    {
        instance.Add(message.buff_id, message.duration / 1000f, message.total_time / 1000f, $"{message.power_percent}");
        UIEventManager.instance.OnEvent(UIEventEnum.Grace_Activate, (float)message.buff_id, message.duration / 1000f);
    }

    [MessageHandler]
    static void Processergs2c_buffer_remove(gs2c_buffer_remove message) => instance.Remove(message.buff_id);
}
