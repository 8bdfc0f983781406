namespace Willowgate;

/// <summary>The atlases from which window code picks sprites by name.</summary>
public sealed class TextureManager : SingleInstance<TextureManager>
{
    /// <summary>The atlases loaded at start-up.</summary>
    static readonly string[] s_first =
    [
        "AutoFightAtlas", "BackGroundAtlas", "QuvenaAtlas", "BingHunAtlas", "ButtonAtlas", "equipPartAtlas", "GodRingAnimationAtlas",
        "GUI_GM", "GUI_Head", "UINewMallAtlas", "NPCAtlas", "TitleAnimationAtlas", "TitleRankAnimationAtlas", "NewCharacterAtlas",
        "NewUILoginAtlas", "MainUINewAtlas", "GUI_Social", "SystemSettingAtlas", "JobAnimationAtlas", "NewSkillAtlas", "NewActivityAtlas",
        "sixiangAtlas",
    ];

    readonly Dictionary<string, Atlas> _atlases = [];

    public bool LoadAtlas()
    {
        foreach (string name in s_first)
            GetAtlasByName(name);
        return true;
    }

    /// <summary>Null when it cannot be loaded; the next call retries.</summary>
    public Atlas? GetAtlasByName(string name)
    {
        if (!_atlases.TryGetValue(name, out var atlas)
            && ResourceManager.instance.LoadResource<Atlas>(string.Format(null, Define.AtlasPath, name)) is { } loaded)
            _atlases[name] = atlas = loaded;
        return atlas;
    }

    /// <summary>Despite the method's name, the argument names an atlas.</summary>
    public Atlas? FindAtlasByTextureName(string name)
    {
        if (_atlases.TryGetValue(name, out var atlas))
            return atlas;
        Log.Info($"TextureName: {name} is not exist in XMLConfig, its name is replaced by <Normal_600004>.");
        return null;
    }

    /// <summary>False when there is no such atlas.</summary>
    public bool ChangeSpriteByName(Sprite sprite, string name)
    {
        if (FindAtlasByTextureName(name) is not { } atlas)
            return false;
        (sprite.Atlas, sprite.Picture) = (atlas, name);
        return true;
    }

    public void Release() => Destroy();
}
