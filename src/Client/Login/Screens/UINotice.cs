namespace Willowgate;

[Window]
public sealed class UINotice : UIPanelBase<Notice, UIDataInfoBase>;

/// <summary>The announcements: titles on the left, the chosen one on the right.</summary>
public sealed class Notice : UIPanelControl
{
    [Field] NoticeItem item = null!;
    [Field] Label m_title = null!;
    [Field] Label m_content = null!;
    [Field] ScrollView page = null!;

    NoticeItem? m_item;
    NoticeData[] _shown = [];

    public override async void Show()
    {
        Flush();
        // Whoever reads on in the same list keeps his place.
        if (await NoticeDataManager.instance.Fetch() && IsAlive && !NoticeDataManager.instance.notice.SequenceEqual(_shown))
            Flush();
    }

    void Flush()
    {
        _shown = [.. NoticeDataManager.instance.notice];
        Rows.Fill(item, _shown, static (row, notice) => row.Init(notice));
        item.Owner.Above<ScrollView>()!.ToStart();
        (m_title.Text, m_content.Text) = ("", "");
        if (_shown.Length > 0)
            NotickClick(Rows.Take(item, 0));
    }

    internal void NotickClick(NoticeItem chosen)
    {
        m_item.Live()?.Select(false);
        m_item = chosen;
        chosen.Select(true);
        m_title.Text = chosen.data!.title;
        m_content.Text = chosen.data.content.Replace("/n", "\n", StringComparison.Ordinal);
        page.ToStart();
        EventDeleManager.instance.noticeItemEvent?.Invoke(chosen);
    }
}

public sealed class NoticeItem : Component
{
    const int Hot = 1, New = 2;

    [Field] Label m_title = null!;
    [Field] SceneObject m_new = null!;
    [Field] SceneObject m_hot = null!;
    [Field] SceneObject chosen = null!;

    [Own] public NoticeData? data { get; private set; }

    public void Init(NoticeData notice)
    {
        data = notice;
        m_title.Text = notice.title;
        m_new.Active = notice.state == New;
        m_hot.Active = notice.state == Hot;
        Select(false);
    }

    public void Select(bool isChosen) => chosen.Active = isChosen;

    void ButtonOnClick()
    {
        if (!chosen.Active)
            Owner.Above<Notice>()?.NotickClick(this);
    }
}
