namespace Willowgate;

/// <summary>The first screen: a picture, the versions, and a bar that shows the loading progress.</summary>
public sealed class UISplash : Component
{
    const string RootPath = "UI Root", Place = "Camera/Anchor/Panel/Anchor(Center)", Name = "UI/UISplash";

    /// <summary>The glow's distance from the bar's end in the template, and how far it gets ahead of the progress at each step.</summary>
    const int GlowInset = 15, GlowStep = 4;

    [Field] SceneObject effect = null!;
    [Field] Slider m_slider = null!;
    [Field] Label m_lable = null!;
    [Field] Image m_texture = null!;
    [Field] Label m_version = null!;
    [Field] Label resourceVersion = null!;

    float _progress, _glow;

    /// <summary>Null when it has been removed, or there is no interface.</summary>
    public static UISplash? Current { get; private set; }

    float Length => m_slider.Owner.Get<Widget>()?.Width ?? 0;

    /// <summary>Shows the splash with its pictures already loaded.</summary>
    public static async Task Appear()
    {
        if (SceneObject.Find(RootPath) is not null)
            await Assets.LoadAsync<Template>(Name);
        Show();
    }

    public static void Show()
    {
        if (Current.Live() is null && SceneObject.Find(RootPath)?.Child(Place) is { } place && Assets.Load<Template>(Name) is { } template)
            Current = template.Clone(place).Get<UISplash>();
        Current?.Owner.Active = true;
    }

    public static void Hide() => Current.Live()?.Owner.Active = false;

    public static void Remove()
    {
        Current.Live()?.Owner.DestroyNow();
        Current = null;
    }

    /// <summary>Sets the progress, 0 to 1, and the caption of the current step.</summary>
    public void SetPre(float per, string des)
    {
        m_slider.Value = per;
        _glow += (per - _progress) * Length + GlowStep;
        _progress = per;
        effect.Position = effect.Position with { X = _glow };
        m_lable.Text = $"{des}...{Maths.Text(per * 100)}%";
    }

    /// <summary>Hidden during the hot update, it comes back with a newer version. The server may have a picture of its
    /// own, once it is known which server.</summary>
    protected override void OnEnabled()
    {
        resourceVersion.Text = $"资源版本号: {IHotUpdate.Current?.ResourceVersion ?? "0"}";
        if (Define.AssetBundleUrl.Length > 0)
            IHotUpdate.Current?.DownLoadPic(Define.iosAuditPackage ? "bg1" : "bg_neice_01", m_texture);
    }

    protected override void OnCreated()
    {
        _glow = effect.Position.X - (Length - GlowInset);
        effect.Position = effect.Position with { X = _glow };
        m_version.Text = $"版本号: {Define.AppVersion}.{Define.BuildNumber}";
    }
}
