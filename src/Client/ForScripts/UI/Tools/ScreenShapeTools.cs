namespace Willowgate;

static class ScreenShape
{
    public const int DesignWidth = 1920, DesignHeight = 1080;

    public static float Aspect => (float)Screen.Width / Screen.Height;

    /// <summary>Above 1 on a screen that is narrower than 16:9.</summary>
    public static float Narrowness => (float)DesignWidth / DesignHeight / Aspect;
}

/// <summary>Puts the main camera in one of two positions, by the screen's aspect ratio.</summary>
public sealed class Tool_TransformSwitch : Component
{
    public Vector3 r_3_2, r_16_9;

    protected override void OnStart() => Camera.Main?.Owner.WorldPosition = ScreenShape.Aspect <= 1.5f ? r_3_2 : r_16_9;
}

public sealed class ChangeScale : Component
{
    public bool bChangeScale;

    /// <summary>Has no effect.</summary>
    public Image? texture;

    protected override void OnStart()
    {
        if (bChangeScale)
            Owner.Scale = (Owner.Scale * ScreenShape.Narrowness) with { Z = 1 };
    }
}

/// <summary>Corrects a position that was laid out for 16:9: one axis at once, the other a moment later.</summary>
public sealed class ChangePos : Component
{
    const float SecondAxisSeconds = 0.2f;

    bool b_changeY;

    public void setBool(bool changesY) => b_changeY = changesY;

    protected override void OnStart()
    {
        float r = ScreenShape.Narrowness;
        Owner.Position *= b_changeY ? new Vector3(1, r, r) : new Vector3(1 / r, 1, 0);
        if (b_changeY ? Screen.Width != ScreenShape.DesignWidth : Screen.Height != ScreenShape.DesignHeight)
            After(SecondAxisSeconds, () =>
                Owner.Position /= b_changeY ? new Vector3(ScreenShape.Narrowness, 1, 1) : new(1, ScreenShape.Narrowness, 1));
    }
}

/// <summary>A template's reference size. The height has no effect.</summary>
public sealed class AllScale : Component
{
    static float s_referenceWidth = 960;

    public float aspectRatioWidth = 960, aspectRatioHeight = 640;

    /// <summary>The interface's width in units, as a multiple of the reference width.</summary>
    public static float ResolutionScale => Ui.Root is { } root ? Screen.Width * root.UnitsPerPixel / s_referenceWidth : 1;

    /// <summary>From now on its width is the reference.</summary>
    public void GetScale() => s_referenceWidth = aspectRatioWidth;
}
