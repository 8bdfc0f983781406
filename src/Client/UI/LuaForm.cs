namespace Willowgate;

/// <summary>The component type as which a script accesses a part of its window.</summary>
public enum LuaComType
{
    SceneObject, Transform, UIButton, UISprite, Texture, UILabel, UIInput, UIPopupList, UISlider, UIScrollBar, UIScrollView, MultiScroller,
    Grid, UIToggle,
}

/// <summary>A part of a window that its script works with.</summary>
public sealed class LuaCom
{
    public string Name { get; set; } = "";
    public LuaComType Type { get; set; }

    /// <summary>Its path below the window.</summary>
    public string Path { get; set; } = "";
}

/// <summary>A window that consists of its template and a script: each lifecycle event calls a function of the script's table,
/// which has the window as "self".</summary>
public sealed class LuaForm : Component
{
    static readonly Func<SceneObject, Handle?>[] s_parts =
    [
        static part => part, static part => part, static part => part.Get<Button>(), static part => part.Get<Sprite>(),
        static part => part.Get<Image>(), static part => part.Get<Label>(), static part => part.Get<TextField>(),
        static part => part.Get<DropList>(), static part => part.Get<Slider>(), static part => part.Get<Slider>(),
        static part => part.Get<ScrollView>(), static part => part.Get<UIMultiScroller>(), static part => part.Get<Grid>(),
        static part => part.Get<Toggle>(),
    ];

    LuaUIProxy? _script;

    /// <summary>Handed to the script when the window opens.</summary>
    public string PlayerName { get; set; } = "";

    public LuaCom[] LuaComs { get; set; } = [];

    /// <summary>The part at that index of the list; a component of it, or the object itself.</summary>
    public Handle? GetLuaComs(int index) =>
        LuaComs.ElementAtOrDefault(index) is { } row && Owner.Child(row.Path) is { } part ? s_parts[(int)row.Type](part) : null;

    public void Init(string name) => PlayerName = name;

    /// <summary>Shows the window again and tells the script.</summary>
    public void Open()
    {
        Owner.Active = true;
        _script?.CallWith("OnStart", PlayerName);
    }

    /// <summary>Hides the window and tells the script.</summary>
    public void Close()
    {
        _script?.CallWith("OnClose");
        Owner.Active = false;
    }

    protected override void OnStart()
    {
        _script = new(Owner.Name, this, "OnAwake", "OnStart", "OnUpdate", "OnClose", "Enable", "Disable", "OnBeforDestroy");
        _script.CallWith("OnAwake", ScriptValue.FromAny(Owner), PlayerName);
        _script.CallWith("OnStart", PlayerName);
    }

    protected override void OnEnabled() => _script?.CallWith("Enable");
    protected override void OnDisabled() => _script?.CallWith("Disable");
    protected override void OnFrame() => _script?.CallWith("OnUpdate");
    protected override void OnDestroyed() => _script?.CallWith("OnBeforDestroy");
}
