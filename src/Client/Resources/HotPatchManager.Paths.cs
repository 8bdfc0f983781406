namespace Willowgate;

/// <summary>Kinds of templates; the kind determines the folder.</summary>
public enum ResourceType
{
    UIRes = 0, LoginRes = 2, DownModelRes = 4, DownWeaponRes = 6, DownMountRes = 7, DownWingRes = 8, DownPetRes = 9,
    DownEffectRes = 10, DownMonsterRes = 11, DownNpcRes = 12, MusicRes = 13,
}

/// <summary>Paths of templates by their kind and short name.</summary>
public sealed partial class HotPatchManager
{
    const string DefaultFolder = "Character/DefalutModle/";

    static readonly Dictionary<ResourceType, string> s_folders = new()
    {
        [ResourceType.UIRes] = "UI/",
        [ResourceType.LoginRes] = DefaultFolder,
        [ResourceType.DownModelRes] = "Character/Player/",
        [ResourceType.DownWeaponRes] = "Weapon/",
        [ResourceType.DownMountRes] = "Character/Mount/",
        [ResourceType.DownWingRes] = "Character/Wing/",
        [ResourceType.DownPetRes] = "Character/BB/",
        [ResourceType.DownEffectRes] = "Effect/",
        [ResourceType.DownMonsterRes] = "Character/Monster/",
        [ResourceType.DownNpcRes] = "Character/Npc/",
        [ResourceType.MusicRes] = "",
    };

    /// <summary>Default models included in every installation, for any resource type.</summary>
    static readonly HashSet<string> s_defaults =
    [
        "L01_FS_Men_05", "L01_ZS_M_neiyi015", "L01_ZS_M_neiyi012", "L01_ZS_G_LuoMo", "L01_ZS_M_LuoMo", "FS02_LV01_BuYi015",
        "FS02_LV01_BuYi011", "FS02_LV01_BuYi010",
    ];

    /// <summary>The bundle table's path wins over the folder of the kind.</summary>
    public string GetFullPathByResourceType(ResourceType type, string name)
    {
        if (Catalogue.GetAssPathByabName(name) is { } known)
            return known;
        if (!s_folders.TryGetValue(type, out string? folder))
            throw new ArgumentOutOfRangeException(nameof(type));
        if (type == ResourceType.MusicRes)
            return "";
        if (s_defaults.Contains(name))
            folder = DefaultFolder;
        else if (type == ResourceType.DownEffectRes && IsFromTheStart(name.ToLowerInvariant()))
            folder = "BaseEffect/";
        return $"{Define.AssetRootPath}{folder}{name}.prefab";
    }

    /// <summary>The placeholder for a template that is still downloading; empty when there is none.</summary>
    public string GetDefaultPathByResourceType(ResourceType type, int sex) => type switch
    {
        ResourceType.DownModelRes => GetFullPathByResourceType(type, sex == 1 ? "L01_ZS_M_LuoMo" : "L01_ZS_G_LuoMo"),
        ResourceType.DownMonsterRes => GetFullPathByResourceType(ResourceType.LoginRes, "Default_Monster"),
        _ => s_folders.ContainsKey(type) ? "" : throw new ArgumentOutOfRangeException(nameof(type)),
    };

    bool IsFromTheStart(string bundle) =>
        _installed.GetValueOrDefault(bundle) is { IsOnDemand: false } || _remote.GetValueOrDefault(bundle) is { IsOnDemand: false };
}
