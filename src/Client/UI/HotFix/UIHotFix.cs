using System.Globalization;

namespace Willowgate;

/// Shown while the game looks for newer resources and fetches them.
[Window(Band = WindowBand.Loading, Keep = true)]
public sealed class UIHotFix : UIPanelBase<HotFixPage, UIDataInfoBase>;

public sealed class HotFixPage : UIPanelControl
{
    const float KilobytesAMegabyte = 1024;

    public Slider m_slider = null!;

    /// Above the bar; below it; and the bundle that came last.
    public Label m_SliderTopTex = null!, m_Tex = null!, m_curDownLab = null!;

    double _seconds;

    protected override void OnFrame()
    {
        var patch = HotPatchManager.instance;
        if (!patch.IsFetching)
            return;
        _seconds += Clock.RealDelta;
        m_slider.Value = patch.AlreadyUnPackSize / patch.UnPackSumSize;
        m_SliderTopTex.Text = "资源加载进度...";
        m_Tex.Text = string.Create(CultureInfo.InvariantCulture,
            $"{patch.AlreadyUnPackSize / KilobytesAMegabyte:F}M/{patch.UnPackSumSize / KilobytesAMegabyte:F}M，速度:{patch.AlreadyUnPackSize / _seconds:F}kb/s");
        if (patch.CurDown is { } bundle)
            m_curDownLab.Text = string.Create(CultureInfo.InvariantCulture, $"{bundle.Name},{bundle.Size:F}kb");
    }
}
