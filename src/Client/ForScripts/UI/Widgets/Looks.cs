namespace Willowgate;

/// <summary>One object for each state of a button. The button's signals call the states by their names.</summary>
public sealed class UIButtonExtend : Component
{
    public enum State { Normal, Hover, Pressed, Disabled = 4 }

    public SceneObject? m_normal, m_hover, m_pressed, m_disabled, m_disabled1;

    public void Button(State state)
    {
        Show(m_normal, state == State.Normal);
        Show(m_hover, state == State.Hover);
        Show(m_pressed, state == State.Pressed);
        Show(m_disabled, state == State.Disabled);
        Show(m_disabled1, state == State.Disabled);
    }

    static void Show(SceneObject? part, bool on)
    {
        if (part is not null)
            part.Active = on;
    }

    void Normal() => Button(State.Normal);
    void Hover() => Button(State.Hover);
    void Pressed() => Button(State.Pressed);
    void Disabled() => Button(State.Disabled);
}

/// <summary>Another picture and text colour while something is pressed or selected.</summary>
public sealed class ScaleButton : Component
{
    public Sprite? m_back;
    public Label? m_text;
    public string m_clickSpriteName = "", m_nomalSpriteName = "";
    public Vector4 m_normalColor = Vector4.One, m_clickColor = Vector4.One;

    protected override void OnCreated()
    {
        if (m_nomalSpriteName.Length == 0)
            m_nomalSpriteName = m_back?.Picture ?? "";
    }

    public void Click() => Show(m_clickSpriteName, m_clickColor);
    public void Release() => Show(m_nomalSpriteName, m_normalColor);
    public void ClickState() => Click();
    public void NormalState() => Release();

    void Show(string picture, Vector4 color)
    {
        if (m_back is { } back && picture.Length > 0)
        {
            back.Picture = picture;
            back.UseOwnSize();
        }
        if (m_text is { } text)
            text.Color = color;
    }
}

/// <summary>The colours of several labels that go grey together.</summary>
public sealed class UILabelGroup : Component
{
    public sealed class LabelGroup
    {
        public Label? m_target;
        public Vector4 m_normalColor = Vector4.One, m_disabledColor = Vector4.One;
    }

    public List<LabelGroup> m_group = [];

    public void Normal() => Show(static part => part.m_normalColor);
    public void Disabled() => Show(static part => part.m_disabledColor);

    void Show(Func<LabelGroup, Vector4> color)
    {
        foreach (var part in m_group)
            if (part.m_target is { } label)
                label.Color = color(part);
    }
}

/// <summary>The same for pictures, together with the button that they belong to.</summary>
public sealed class UISpriteGroup : Component
{
    public sealed class SpriteGroup
    {
        public Sprite? m_target;
        public string m_normal = "", m_disabled = "";
        public Vector4 m_normalColor = Vector4.One, m_disabledColor = Vector4.One;
    }

    public Button? m_button;
    public List<SpriteGroup> m_group = [];

    public void Normal() => Show(true);
    public void Disabled() => Show(false);

    void Show(bool usable)
    {
        if (m_button is { } button)
            button.Enabled = usable;
        foreach (var part in m_group)
            if (part.m_target is { } sprite)
                (sprite.Picture, sprite.Color) = usable ? (part.m_normal, part.m_normalColor) : (part.m_disabled, part.m_disabledColor);
    }
}
