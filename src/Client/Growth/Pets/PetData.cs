namespace Willowgate;

/// <summary>The spirit beasts that the role owns.</summary>
public sealed class PetGamePlayerInfo
{
    /// <summary>Rows of `PetDef`, one for each beast.</summary>
    public readonly List<int> pet_id_list = [];

    /// <summary>The beast in play: its row and its unit id.</summary>
    public readonly Dictionary<int, long> played_pet_dic = [];
    public int free_times;

    public void SetInfo(gs2c_init_lingshou_info message)
    {
        free_times = message.free_times;
        pet_id_list.Clear();
        pet_id_list.AddRange(message.pet_list);
    }

    /// <summary>A beast that has risen replaces its earlier row.</summary>
    public void SetInfo(int id)
    {
        if (pet_id_list.Contains(id))
            return;
        if (PetDefManager.GetDataByID(id) is { } row)
            pet_id_list.RemoveAll(owned => PetDefManager.GetDataByID(owned)?.m_body_id == row.m_body_id);
        pet_id_list.Add(id);
    }

    public void SetInfo(gs2c_pet_info message)
    {
        played_pet_dic.Clear();
        played_pet_dic[message.data_id] = message.id;
    }
}

public sealed class PetData : RoleStore<PetData>
{
    public PetGamePlayerInfo m_info { get; } = new();

    public void Init(gs2c_init_lingshou_info message) => m_info.SetInfo(message);
    public void Init(int id) => m_info.SetInfo(id);
    public void PetDrawCardInit(gs2c_pet_info message) => m_info.SetInfo(message);

    [MessageHandler]
    static void Processergs2c_init_lingshou_info(gs2c_init_lingshou_info message) => instance.Init(message);

    [MessageHandler]
    static void Processergs2c_pet_info(gs2c_pet_info message) => instance.PetDrawCardInit(message);

    [MessageHandler]
    static void Processergs2c_draw_card(gs2c_draw_card message)
    {
        foreach (var row in message.pet_list.Select(PetDefManager.GetDataByID).OfType<PetDef>())
        {
            GrowthTips.Show(row.m_level > 1 ? "升级成功" : "激活成功");
            instance.Init(row.m_id);
        }
    }
}
