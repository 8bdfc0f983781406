namespace Willowgate;

/// <summary>Plays pooled effects by name, and knows which cells the fire walls on screen cover.</summary>
public sealed class EffectManager : SingleInstance<EffectManager>
{
    /// <summary>By name; null when there is no such template.</summary>
    readonly Dictionary<string, Template?> _templates = [];

    /// <summary>The centre of each fire wall, and the cells whose flames it shows.</summary>
    readonly Dictionary<Cell, Cell[]> hot_wall_effect_dic = [];
    readonly HashSet<string> effectInitDic = [];
    SceneObject? m_root;

    /// <summary>The parent of free-standing effects.</summary>
    public SceneObject root => m_root = m_root.Live() ?? new SceneObject(nameof(EffectManager)) { Persistent = true };

    internal static void Register()
    {
        IUnitEffects.Current = new UnitEffects();
        SceneHelper.At(Stage.Load, Reset);
        WorldReset.Register(ResetStep.Effects, Reset);
    }

    static void Reset()
    {
        instance.Remove();
        instance.effectInitDic.Clear();
        ParticleSystemManager.instance.ClearPools();
        HUDText.instance.HideAll();
    }

    /// <summary>Null for an empty or unknown name, and while the effect is being downloaded. Place the
    /// unit, then choose its removal rule.</summary>
    public T? Play<T>(string name, float speed = 1, bool isPlayers = true) where T : ParticleSystemBase, new()
    {
        if (TemplateOf(name) is not { } template)
        {
            if (name.Length == 0)
                DebugHelper.Log(DebugTypeEnum.RunningLog, "Name of effect is the empty string.");
            else if (_templates.ContainsKey(name))
                DebugHelper.Log(DebugTypeEnum.RunningLog, $"effect {name} get null.");
            return null;
        }
        var unit = ParticleSystemManager.instance.Play<T>(name, template, root, speed);
        unit.Owner.Scale = new(Define.skillEffectScale);
        return unit;
    }

    /// <summary>Fills an effect's pool, so that its first use has nothing to load.</summary>
    public void LoadInitEffect(string name) => LoadInitEffect<DirEffectEX>(name);

    public void LoadInitEffect<T>(string name) where T : ParticleSystemBase, new()
    {
        if (name.Length > 0 && !effectInitDic.Contains(name) && Play<T>(name) is { } unit)
        {
            effectInitDic.Add(name);
            unit.Remove();
        }
    }

    internal Template? TemplateOf(string name)
    {
        if (name.Length == 0)
            return null;
        if (_templates.TryGetValue(name, out var template) && template is not { IsAlive: false })
            return template;
        return StartDownload(name) ? null : _templates[name] = Assets.Load<Template>(name);
    }

    /// <summary>False when the effect is on the device already.</summary>
    public static bool StartDownload(string name)
    {
        var patch = HotPatchManager.instance;
        if (name.Length == 0 || !patch.IsNeedDownInGameAssets(name))
            return false;
        patch.DownLoadAssetBundleThread(Crc32.GetCrc32(patch.GetFullPathByResourceType(ResourceType.DownEffectRes, name)), name, null);
        return true;
    }

    /// <summary>Removes every effect.</summary>
    public void Remove() => ParticleSystemManager.instance.Remove();

    // Fire walls

    public bool IsExistHotWallEffectPos(Cell centre) => hot_wall_effect_dic.ContainsKey(centre);

    /// <summary>Shows the flames of those cells that no older wall covers. False when a wall has that centre
    /// already: this one then shows nothing.</summary>
    internal bool AddHotWall(Cell centre, HotWallEffect wall)
    {
        wall.HideAll();
        if (IsExistHotWallEffectPos(centre))
            return false;
        var shown = new List<Cell>();
        foreach (var (part, cell) in HotWallEffect.PartsAround(centre))
            if (!hot_wall_effect_dic.Values.Any(cells => cells.Contains(cell)))
            {
                shown.Add(cell);
                wall.EffectStateShow(part);
            }
        hot_wall_effect_dic[centre] = [.. shown];
        return true;
    }

    internal void RemoveHotWall(Cell centre) => hot_wall_effect_dic.Remove(centre);
}
