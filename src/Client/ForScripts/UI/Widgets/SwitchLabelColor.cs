namespace Willowgate;

/// <summary>The two styles of a tab's caption and background.</summary>
public sealed class SwitchLabelColor : Component
{
    public Label? txt_label;
    public Sprite? selectecd;
    public SceneObject? selectedObj;

    public Vector4 normalColor = Vector4.One, normalOutLineColor, normalGradientTop = Vector4.One, normalGradientBottom = Vector4.One;
    public Vector4 selectColor = Vector4.One, selectOutLineColor, gradientTop = Vector4.One, gradientBottom = Vector4.One;
    public string nomalBgName = "", selectBgName = "";

    /// <summary>The plain pair, for captions without outline.</summary>
    public Vector4 chooseColor = Vector4.One, nomalColor = new(96 / 255f, 110 / 255f, 146 / 255f, 1);

    public void Select(bool _) => ApplyStyle(selectColor, selectOutLineColor, gradientTop, gradientBottom, true, selectBgName);

    public void ResetColor(bool isGradient) =>
        ApplyStyle(normalColor, normalOutLineColor, normalGradientTop, normalGradientBottom, isGradient, nomalBgName);

    public void SwitchColor() => Choose(chooseColor, true);
    public void RecoverColor() => Choose(nomalColor, false);

    public void SetLabDes(string text)
    {
        if (txt_label is { } label)
            label.Text = text;
    }

    void ApplyStyle(Vector4 color, Vector4 outline, Vector4 top, Vector4 bottom, bool gradient, string picture)
    {
        if (selectecd is { } back)
            back.Picture = picture;
        if (txt_label is not { } label)
            return;
        (label.Color, label.Outline, label.Gradient) = (color, outline, gradient);
        if (gradient)
            (label.TopColor, label.BottomColor) = (top, bottom);
        label.Owner.Position = Vector3.Zero;
    }

    void Choose(Vector4 color, bool chosen)
    {
        if (txt_label is { } label)
            label.Color = color;
        if (selectecd is { } back)
            back.Owner.Active = chosen;
        if (selectedObj is { } mark)
            mark.Active = chosen;
    }
}
