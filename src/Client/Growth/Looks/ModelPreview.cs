namespace Willowgate;

/// A model in a window, which dragging turns. A new one replaces it, and one that arrives after that is dropped with its holder.
public sealed class ModelPreview : Component
{
    [Field] SceneObject turntable = null!;

    /// What is shown, to tell a repeated request from a new one.
    object? _shown;
    SceneObject? _holder;

    /// A player in these items, with the wings of that row.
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

    /// Null when that is shown already.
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

/// A weapon, mount or pet in a `ModelPreview`.
sealed class PreviewedModel : Attachment
{
    [Own] public ResourceType Type { get; set; }

    private protected override ResourceType Kind => Type;
}
