using System.Text.Json;

namespace Willowgate;

/// <summary>Which skills auto-fight may use: a file for each career, with a flag for each skill
/// group that the player has changed.</summary>
public sealed class SkillSettingSaveFile : RoleStore<SkillSettingSaveFile>
{
    readonly OrderedDictionary<int, bool> dic = [];
    CommonEnum.Career_Type? _career;

    public static string cur_path => Path.Combine(Files.Data, Helpers.PlayerInfo.m_career switch
    {
        CommonEnum.Career_Type.Warrior => "ZsSkillJson.json",
        CommonEnum.Career_Type.Master => "FsSkillJson.json",
        _ => "DsSkillJson.json",
    });

    /// <summary>Read once for each career.</summary>
    OrderedDictionary<int, bool> Flags
    {
        get
        {
            if (_career != Helpers.PlayerInfo.m_career)
                FromJson();
            return dic;
        }
    }

    public bool IsAllowed(SkillDef row) => !Flags.TryGetValue(row.Group, out bool isAllowed) || isAllowed;

    public void SaveOrRemoveJson(SkillDef row, bool isAllowed)
    {
        Flags[row.Group] = isAllowed;
        Write();
    }

    public void CreateFile()
    {
        if (!Files.Exists(cur_path))
            Write();
    }

    /// <summary>A damaged file is set aside, and all skills are allowed.</summary>
    void FromJson()
    {
        _career = Helpers.PlayerInfo.m_career;
        dic.Clear();
        if (!Files.Exists(cur_path) || Files.Read(cur_path) is not { } bytes || TryParse(bytes))
            return;
        dic.Clear();
        Files.SetAside(cur_path);
    }

    bool TryParse(byte[] bytes)
    {
        try
        {
            using var json = JsonDocument.Parse(bytes);
            var (groups, flags) = (json.RootElement.GetProperty("id_arr"), json.RootElement.GetProperty("val_arr"));
            foreach (var (group, flag) in groups.EnumerateArray().Zip(flags.EnumerateArray()))
                dic[group.GetInt32()] = flag.GetBoolean();
            return groups.GetArrayLength() == flags.GetArrayLength();
        }
        // No JSON, a field missing, or a value of another kind.
        catch (Exception e) when (e is JsonException or KeyNotFoundException or InvalidOperationException or FormatException)
        {
            return false;
        }
    }

    void Write()
    {
        using var bytes = new MemoryStream();
        using (var json = new Utf8JsonWriter(bytes, new() { Indented = true }))
        {
            json.WriteStartObject();
            json.WriteStartArray("id_arr");
            foreach (int group in Flags.Keys)
                json.WriteNumberValue(group);
            json.WriteEndArray();
            json.WriteStartArray("val_arr");
            foreach (bool flag in Flags.Values)
                json.WriteBooleanValue(flag);
            json.WriteEndArray();
            json.WriteEndObject();
        }
        Files.Write(cur_path, bytes.ToArray());
    }
}

/// <summary>The health in percent at which auto-fight casts a healing skill, stored under the skill's id.</summary>
public static class HealThresholds
{
    const int Default = 80;

    /// <summary>Stands for 0 %, since a stored 0 means that nothing is set.</summary>
    const int Never = 1000;

    public static int Of(int skill) => Prefs.Int($"{skill}") switch { 0 => Default, Never => 0, var percent => percent };

    public static void Set(int skill, int percent) => Prefs.Set($"{skill}", percent == 0 ? Never : percent);

    /// <summary>A raised skill has a new id. What the player has set for that id stays.</summary>
    internal static void CarryOver(SkillDef raised)
    {
        if (!SkillChoice.IsHealing(raised) || Prefs.Has($"{raised.m_id}"))
            return;
        for (int lower = raised.m_id - 1; lower / 10 == raised.Group; lower--)
            if (Prefs.Has($"{lower}"))
            {
                Set(raised.m_id, Of(lower));
                return;
            }
    }
}
