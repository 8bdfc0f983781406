using System.Globalization;

namespace Willowgate;

/// <summary>The widgets of the loading screen.</summary>
public sealed class LoadingPage : UIPanelControl
{
    public Image Texture = null!;
    public Slider bar = null!;
    public Label Label = null!;
    public Label tip = null!;
}

/// <summary>The loading screen. It is removed when it closes, so that its picture takes no memory.</summary>
[Window(Template = "Loading", Band = WindowBand.Loading, Keep = true)]
public sealed class UILoading : UIPanelBase<LoadingPage, UIDataInfoBase>
{
    const float CloseDelaySeconds = 0.2f;
    const int FirstTip = 1001;

    static readonly string[] s_pictures = ["loading6"];

    public override void MeshSetOver()
    {
        base.MeshSetOver();
        m_meshController!.bar.Value = 0;
        if (Helpers.globalVariable?.m_loadingStringLength is > 0 and var tips)
            m_meshController.tip.Text = Helpers.Language(FirstTip + Maths.Random(0, tips));
        m_meshController.Texture.Texture = Assets.Load<Texture>(s_pictures[Maths.Random(0, s_pictures.Length)]);
    }

    /// <summary>`per` from 0 to 1; `des` says what is being done.</summary>
    public void SetPer(float per, string des)
    {
        if (m_meshController is not { } page)
            return;
        page.bar.Value = per;
        page.Label.Text = string.Create(CultureInfo.InvariantCulture, $"{des}...{per * 100:0.#}%");
    }

    /// <summary>Closes it when the player has seen the full bar.</summary>
    public void close() => After(CloseDelaySeconds, static () => UIManager.instance.CloseUI<UILoading>(), real: true);

    public override void Hide()
    {
        base.Hide();
        UIManager.instance.DelUI<UILoading>();
    }
}
