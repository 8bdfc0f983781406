namespace Willowgate;

/// <summary>The widgets over a unit's head, stacked upwards; empty ones take no room.</summary>
public sealed class HUDHead : Component
{
    const int RagingTitle = 11;

    /// <summary>All job icons have this scale, whatever their rows say.</summary>
    const int JobIconPercent = 50;

    /// <summary>The time in which the pale trailing bar catches up with the health.</summary>
    const float TrailSeconds = 0.5f;

    /// <summary>Between two lines, in interface units.</summary>
    const float Gap = 4;

    const float BarHalfWidth = 48;

    /// <summary>A boss has a longer and thicker bar.</summary>
    static readonly Vector3 s_bossBar = new(0.72f, 0.61f, 1);

    [Field] Label m_name = null!;
    [Field] Label m_facName = null!;
    [Field] Label m_vip = null!;
    [Field] Label hpNum = null!;
    [Field] SceneObject hpBar = null!;
    [Field] Sprite m_hp = null!;
    [Field] Sprite m_hpbed = null!;
    [Field] SceneObject besizeName = null!;
    [Field] FramePlayer jobIconAni = null!;
    [Field] Sprite donationState = null!;
    [Field] Sprite enemyFlag = null!;
    [Field] SceneObject titles = null!;
    [Field] FramePlayer m_title = null!;
    [Field] FramePlayer rankTitle = null!;
    [Field] FramePlayer funcTitle = null!;
    [Field] FramePlayer kuangbaoTitle = null!;
    [Field] Sprite huangState = null!;

    SignView _shown;
    float _trail;

    /// <summary>Half the width of the widest line, and the height of all lines, in interface units.</summary>
    internal Vector2 Extent { get; private set; }

    /// <summary>The height of the lines below the titles.</summary>
    internal float TitlesFrom { get; private set; }

    /// <summary>Draws what differs from before.</summary>
    internal void Show(in SignView view)
    {
        var old = _shown;
        _shown = view;
        Line(m_name, view.Name, old.Name);
        if (view.Colour != old.Colour)
            m_name.Color = view.Colour;
        Line(m_facName, view.Guild, old.Guild);
        Line(m_vip, view.Vip, old.Vip);
        Line(hpNum, view.Numbers, old.Numbers);
        hpBar.Active = view.HasBar;
        if (view.IsBoss)
            hpBar.Scale = s_bossBar;
        m_hp.Picture = view.IsFriend ? "xuetiao_4" : "xuetiao_1";
        // The first fill is not animated.
        bool isFirst = old.Name is null;
        if (view.Fill != old.Fill || isFirst)
        {
            m_hp.Fill = view.Fill;
            _trail = isFirst ? 0 : Math.Max(m_hpbed.Fill - view.Fill, 0);
            if (_trail == 0)
                m_hpbed.Fill = view.Fill;
            Enabled = _trail > 0;
        }
        if ((view.Title, view.RankTitle, view.FuncTitle, view.IsRaging) != (old.Title, old.RankTitle, old.FuncTitle, old.IsRaging))
        {
            Title(m_title, view.Title);
            Title(kuangbaoTitle, view.IsRaging ? RagingTitle : 0);
            Title(rankTitle, view.RankTitle);
            Title(funcTitle, view.FuncTitle);
        }
        if (view.Job != old.Job || isFirst)
        {
            var row = view.Job > 0 ? OfficialtitleDefManager.GetDataByID(view.Job) : null;
            Show(jobIconAni, row is null ? "" : row.m_iconAnimation.Length > 0 ? row.m_iconAnimation : row.m_icon, JobIconPercent);
        }
        donationState.Owner.Active = view.HasDonated;
        enemyFlag.Owner.Active = view.IsEnemy;
        huangState.Owner.Active = view.FuncTitle > 0;
        titles.Active = view.IsRaging || view.Title > 0 || view.RankTitle > 0 || view.FuncTitle > 0;
        // The dead show no badges.
        besizeName.Active = view.Fill > 0;
        Stack(view);
    }

    /// <summary>Runs only while the trailing bar is catching up.</summary>
    protected override void OnFrame()
    {
        m_hpbed.Fill = Math.Max(m_hpbed.Fill - _trail * Clock.Delta / TrailSeconds, _shown.Fill);
        if (m_hpbed.Fill <= _shown.Fill)
            Enabled = false;
    }

    /// <summary>Names are player input: their labels have markup switched off.</summary>
    static void Line(Label label, string text, string? before)
    {
        if (text == before)
            return;
        label.Text = text;
        label.Owner.Active = text.Length > 0;
    }

    static void Title(FramePlayer player, int id)
    {
        var row = id > 0 ? TitleDefManager.GetDataByID(id) : null;
        Show(player, row?.m_icon ?? "", row?.m_scale ?? 0);
    }

    static void Show(FramePlayer player, string frames, int percent)
    {
        player.Owner.Active = frames.Length > 0;
        player.Frames = frames;
        player.Owner.Scale = new(percent / 100f);
    }

    void Stack(in SignView view)
    {
        float y = view.HasBar ? 12 : 0;
        y = Place(hpNum, y);
        y = Place(m_name, y);
        float edge = m_name.Width / 2f, middle = m_name.Owner.Position.Y;
        m_vip.Owner.Position = new(-edge - Gap, middle, 0);
        edge = Beside(jobIconAni.Owner, edge, middle);
        edge = Beside(donationState.Owner, edge, middle);
        edge = Beside(enemyFlag.Owner, edge, middle);
        TitlesFrom = y = Place(m_facName, y);
        // Titles keep the heights of their rows, whatever their pictures are.
        foreach (var (player, id) in (ReadOnlySpan<(FramePlayer, int)>)
            [(m_title, view.Title), (kuangbaoTitle, view.IsRaging ? RagingTitle : 0), (rankTitle, view.RankTitle),
                (funcTitle, view.FuncTitle)])
        {
            player.Owner.Position = new(0, y + 15, 0);
            y += id > 0 ? TitleDefManager.GetDataByID(id)?.m_height ?? 0 : 0;
        }
        Beside(huangState.Owner, WidthOf(funcTitle.Owner) / 2, funcTitle.Owner.Position.Y);
        Extent = new(Math.Max(Math.Max(edge, BarHalfWidth), Math.Max(HalfWidth(hpNum), HalfWidth(m_facName))), y);
    }

    /// <summary>Places the mark right of an edge and returns its own right edge. The pictures include their margins.</summary>
    static float Beside(SceneObject mark, float edge, float middle)
    {
        float width = WidthOf(mark);
        if (width > 0)
            mark.Position = new(edge + width / 2, middle, 0);
        return edge + width;
    }

    static float WidthOf(SceneObject mark) => mark.Active && mark.Get<Sprite>() is { } sprite ? sprite.Width * mark.Scale.X : 0;

    static float HalfWidth(Label label) => label.Owner.Active ? label.Width / 2f : 0;

    static float Place(Label label, float y)
    {
        if (!label.Owner.Active)
            return y;
        label.Owner.Position = new(0, y + label.Height / 2f, 0);
        return y + label.Height + Gap;
    }
}
