using System.Globalization;

namespace Willowgate;

/// <summary>Shown while the game looks for newer resources and fetches them.</summary>
[Window(Band = WindowBand.Loading, Keep = true)]
public sealed class UIHotFix : UIPanelBase<HotFixPage, UIDataInfoBase>;

public sealed class HotFixPage : UIPanelControl
{
    const float KilobytesPerMegabyte = 1024;

    public Slider m_slider = null!;

    /// <summary>Above the bar; below it; and the name of the last downloaded bundle.</summary>
    public Label m_SliderTopTex = null!, m_Tex = null!, m_curDownLab = null!;

    public Image m_back = null!;

    double _seconds;

    static string Megabytes(float kilobytes) => (kilobytes / KilobytesPerMegabyte).ToString("F", CultureInfo.InvariantCulture) + "M";

    public override void Show() => HotPatchManager.instance.DownLoadPic(Define.iosAuditPackage ? "bg1" : "bg_neice_01", m_back);

    protected override void OnFrame()
    {
        var patch = HotPatchManager.instance;
        if (!patch.IsFetching)
        {
            if (_seconds > 0 && !patch.NeedsDownload)
                ShowEnd(patch.UnPackSumSize);
            return;
        }
        _seconds += Clock.RealDelta;
        m_slider.Value = patch.AlreadyUnPackSize / patch.UnPackSumSize;
        m_SliderTopTex.Text = "资源加载进度...";
        m_Tex.Text = string.Create(CultureInfo.InvariantCulture,
            $"{Megabytes(patch.AlreadyUnPackSize)}/{Megabytes(patch.UnPackSumSize)}，速度:{patch.AlreadyUnPackSize / _seconds:F}kb/s");
        if (patch.CurDown is { } bundle)
            m_curDownLab.Text = string.Create(CultureInfo.InvariantCulture, $"{bundle.Name},{bundle.Size:F}kb");
    }

    void ShowEnd(float size)
    {
        (_seconds, m_slider.Value) = (0, 1);
        m_curDownLab.Text = "资源下载完成";
        m_Tex.Text = $"{Megabytes(size)}/{Megabytes(size)}";
    }
}
