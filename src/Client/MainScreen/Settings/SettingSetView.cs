namespace Willowgate;

/// <summary>The page 基础: volumes, zoom, how many other players are drawn, and the ways out.</summary>
public sealed class SettingSetView : Component
{
    const int minSameScreenPlayer = 2, maxSameScreenPlayer = 30;
    const float PlayerRange = maxSameScreenPlayer - minSameScreenPlayer, DefaultVolume = 0.85f, Middle = 0.5f;

    [Field] SettingSlider m_musicSlider = null!, m_soundSlider = null!, mapScale = null!, camearaAngle = null!, sameScreenPlayer = null!;

    static LocallySaveFile Saved => LocallySaveFile.instance;

    protected override void OnCreated()
    {
        Bind(m_musicSlider, static value => AudioPlayHelper.SetMusicVol(Saved.SoundVolume = value));
        Bind(m_soundSlider, static value => AudioPlayHelper.SetSFXVol(Saved.SfxVolume = value));
        Bind(sameScreenPlayer, static value => Saved.ScreenNumLevel = minSameScreenPlayer + Maths.Round(value * PlayerRange));
        Bind(mapScale, static value =>
        {
            Saved.MapScale = value;
            EventDeleManager.instance.uiEventEnum?.Invoke(UIEventEnum.MapScale);
        });
    }

    protected override void OnEnabled()
    {
        m_musicSlider.slider.SetQuietly(Saved.SoundVolume);
        m_soundSlider.slider.SetQuietly(Saved.SfxVolume);
        mapScale.slider.SetQuietly(Saved.MapScale);
        camearaAngle.slider.SetQuietly(Define.CameraAngle / 90);
        sameScreenPlayer.slider.SetQuietly((Saved.ScreenNumLevel - minSameScreenPlayer) / PlayerRange);
        ShowValues();
    }

    void Bind(SettingSlider row, Action<float> store) => row.slider.Changed.Add((_, value) =>
    {
        store(value);
        ShowValues();
    });

    void ShowValues()
    {
        foreach (var row in (ReadOnlySpan<SettingSlider>)[m_musicSlider, m_soundSlider, mapScale])
            row.value.Text = $"({row.Percent}%)";
        camearaAngle.value.Text = $"{Maths.Round(Define.CameraAngle)}°";
        sameScreenPlayer.value.Text = $"{Saved.ScreenNumLevel}人";
    }

    void ClickDefault()
    {
        m_musicSlider.slider.Value = m_soundSlider.slider.Value = DefaultVolume;
        mapScale.slider.Value = sameScreenPlayer.slider.Value = Middle;
    }

    async void QuiteGame()
    {
        if (!await IStage.Current.Confirm("是否退出游戏？"))
            return;
        UIManager.instance.CloseUI<UISetting>();
        IPlatformServices.Current.Quit();
    }
}
