namespace Willowgate;

/// <summary>A model in a window, which dragging turns. A new one replaces it, and one that arrives after
/// that is dropped with its holder.</summary>
public sealed class ModelPreview : Component
{
    [Field] SceneObject turntable = null!;

    /// <summary>What is shown, to tell a repeated request from a new one.</summary>
    object? _shown;
    SceneObject? _holder;

    /// <summary>A player in these items, with the wings of that row.</summary>
    public void ShowPlayer(int career, int sex, int clothes, int weapon, int wings = 0, int strongLevel = 0)
    {
        if (Replace((career, sex, clothes, weapon, strongLevel, ChibangDefManager.GetDataByID(wings)?.m_meshName)) is not { } holder)
            return;
        var figure = holder.Add<PlayerModel>();
        figure.m_info.m_career = (CommonEnum.Career_Type)career;
        figure.SetEquipment(sex, clothes, weapon, strongLevel, wings, 0);
    }

    public void ShowModel(string name, ResourceType type, Vector3 position = default, Vector3 angles = default, float scale = 1,
        float turn = 0)
    {
        if (Replace(name) is not { } holder || name.Length == 0)
            return;
        (holder.Position, holder.Angles, holder.Scale) = (position, angles, new(scale));
        turntable.Angles = new(0, turn, 0);
        var model = holder.Add<PreviewedModel>();
        model.Type = type;
        model.Load(name);
    }

    public void Clear()
    {
        _holder.Live()?.Active = false;
        _holder.Live()?.Destroy();
        (_holder, _shown) = (null, null);
    }

    protected override void OnDisabled() => Clear();

    /// <summary>Null when that is shown already.</summary>
    SceneObject? Replace(object what)
    {
        if (what.Equals(_shown))
            return null;
        Clear();
        _shown = what;
        turntable.Angles = default;
        return _holder = new("model", turntable) { Layer = LayerDefault.UILayer };
    }
}

/// <summary>A weapon, mount or pet in a `ModelPreview`.</summary>
sealed class PreviewedModel : Attachment
{
    [Own] public ResourceType Type { get; set; }

    private protected override ResourceType Kind => Type;
}
