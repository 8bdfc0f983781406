using System.Globalization;

namespace Willowgate;

/// <summary>A row of buff icons: the main buffs, or up to twelve of the others behind them.</summary>
public sealed class UIBuffList : UINodeList<UIBuffNode>
{
    const int MaxCount = 12;

    public bool ismainBuff;

    [Field] UIBuffInfoPanel m_panel = null!;

    protected override void OnEnabled()
    {
        Listen(UIEventEnum.BuffsChanged, Ref);
        Ref();
        m_panel.ClosePanel();
    }

    void Ref()
    {
        var byKind = MainCharacterBuffs.instance.GetBuffList().Where(buff => buff.def is not null)
            .ToLookup(buff => Helpers.instance.mainBuffId.Contains(buff.m_id));
        Buff[] shown = [.. byKind[ismainBuff].Take(MaxCount)];
        Owner.Position = new(ismainBuff ? 0 : byKind[true].Count() * m_width, 0, 0);
        CreateNode1(shown.Length, null);
        for (int i = 0; i < shown.Length; i++)
            Rows.Take(m_node, i).SetBuff(shown[i], m_panel);
    }
}

/// <summary>A buff's icon, with its elapsed time as a shade and the rest as a number. Holding it shows the description.</summary>
public sealed class UIBuffNode : Component, IPointer
{
    const int Minute = 60, Hour = 60 * Minute, Day = 24 * Hour, Year = 365 * Day;

    [Field] Sprite m_icon = null!;
    [Field] Sprite m_mask = null!;
    [Field] Label m_timeLabel = null!;

    UIBuffInfoPanel? infoPanel;
    Buff? m_data;
    Drawn<int> _seconds;
    bool _isHeld;

    public void SetBuff(Buff buff, UIBuffInfoPanel panel)
    {
        (m_data, infoPanel) = (buff, panel);
        m_icon.Picture = buff.GetSpriteName();
        m_mask.Owner.Active = buff.m_totalTime > 0;
        m_timeLabel.Owner.Active = buff.m_totalTime is > 0 and < Year;
        SetTime(buff);
    }

    protected override void OnFrame()
    {
        if (m_data is { m_totalTime: > 0 } buff)
            SetTime(buff);
    }

    /// <summary>The shade moves in hundredths, so that a long buff is hardly ever drawn anew.</summary>
    void SetTime(Buff buff)
    {
        m_mask.Fill = MathF.Round(buff.GetPre(), 2);
        int seconds = Math.Max((int)buff.GetTime(), 0);
        if (_seconds.Update(seconds))
            m_timeLabel.Text = seconds switch
            {
                >= Day => $"{seconds / Day}d",
                >= Hour => $"{seconds / Hour}h",
                >= Minute => $"{seconds / Minute}m",
                _ => $"{seconds}s",
            };
    }

    public void OnPointer(in PointerEvent e)
    {
        if (e.Kind is PointerKind.Press or PointerKind.DragOut)
            OpenBuffDes(e.On);
    }

    protected override void OnDisabled() => OpenBuffDes(false);

    void OpenBuffDes(bool isHeld)
    {
        if (isHeld && m_data is not null)
            infoPanel?.Ref(m_data);
        else if (_isHeld)
            infoPanel.Live()?.ClosePanel();
        _isHeld = isHeld;
    }
}

/// <summary>The box that describes one buff.</summary>
public sealed class UIBuffInfoPanel : Component
{
    [Field] Sprite m_icon = null!;
    [Field] Label m_name = null!;
    [Field] Label m_label = null!;

    public void Ref(Buff buff)
    {
        m_icon.Picture = buff.GetSpriteName();
        m_name.Text = buff.def?.m_name ?? "";
        m_label.Text = Describe(buff);
        Owner.Active = true;
    }

    public void ClosePanel() => Owner.Active = false;

    /// <summary>Some types fill in the time left, and the strength. A text whose placeholders do not fit is shown as it is.</summary>
    internal static string Describe(Buff buff)
    {
        var (hours, minutes) = Math.DivRem(Math.Max((int)buff.GetTime(), 0) / 60, 60);
        try
        {
            return buff.def?.m_type switch
            {
                "30" => string.Format(CultureInfo.InvariantCulture, buff.GetInfo(), hours, minutes),
                "36" or "42" => string.Format(CultureInfo.InvariantCulture, buff.GetInfo(), buff.param, hours, minutes),
                _ => buff.GetInfo(),
            };
        }
        catch (FormatException)
        {
            return buff.GetInfo();
        }
    }
}
