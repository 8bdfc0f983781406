using System.Collections;

namespace Willowgate;

/// <summary>The lists in the middle of the screen.</summary>
public sealed class TipLists : UIPanelControl
{
    // The lines that others are copied from, and where the copies rise.
    public NoticeColumn centerTips = null!, gainTips = null!, attrTips = null!;
    public NewsTipsItem centerLb = null!, gainLb = null!;
    public NewsAttrTipsItem attrLb = null!;
}

/// <summary>Short lines that rise from the middle of the screen and fade. Lines added before it is open, or
/// while the list is full, are dropped.</summary>
[Window(Band = WindowBand.Tips, Keep = true, Y = 200)]
public sealed class UIMessageNew : UIPanelBase<TipLists, UIDataInfoBase>
{
    public const string Name = nameof(UIMessageNew);

    const string StillDue = "正在等待服务器答复，请稍候", DeedLost = "连接中断，刚才的操作可能没有完成", Failed = "操作失败";
    const int MaxLines = 10;
    const float Seconds = 1.5f;

    /// <summary>The same text may be shown again once the previous one is this old.</summary>
    const float RepeatDelaySeconds = 0.5f;

    static readonly object s_wait = Wait.Seconds(0.01f);

    protected override void OnCreated()
    {
        base.OnCreated();
        ListenAlways(UIEventEnum.NewMessage, AddString);
        ListenAlways(UIEventEnum.RequestBlocked, static () => AddString(StillDue));
        ListenAlways(UIEventEnum.DeedLost, static () => AddString(DeedLost));
        ListenAlways(UIEventEnum.OperationFailed, static () => AddString(Failed));
    }

    static TipLists? Lists => UIManager.instance.GetUI<UIMessageNew>()?.MeshController;

    public static void AddString(string text)
    {
        if (Lists is not { } lists || lists.centerTips.Owner.ChildCount >= MaxLines || IsSameStr(text))
            return;
        Place(lists.centerLb, lists.centerTips).SetText(text, Seconds);
    }

    /// <summary>Items and money that the player got. They are frequent in a fight, so they rise beside the
    /// hero and do not cover the name.</summary>
    public static void AddGain(string text)
    {
        if (!GainNews.Postpone(() => AddGain(text)) && Lists is { } lists && lists.gainTips.Owner.ChildCount < MaxLines
            && !WasJustShown(lists.gainTips, text))
            Place(lists.gainLb, lists.gainTips).SetText(text, Seconds);
    }

    /// <summary>`AddString` as a coroutine, for showing several in a row.</summary>
    public static IEnumerator IEAddString(string text)
    {
        AddString(text);
        yield return s_wait;
    }

    /// <summary>Shows an attribute gain; white when `temC` is not 0.</summary>
    public static void AddAttrString(string text, int temC)
    {
        if (Lists is { } lists && !IsSameAttrStr(text))
            Place(lists.attrLb, lists.attrTips).SetText(text, temC != 0);
    }

    /// <summary>Whether it has only just been shown.</summary>
    public static bool IsSameStr(string text) => WasJustShown(Lists?.centerTips, text);

    public static bool IsSameAttrStr(string text) => Find<NewsAttrTipsItem>(Lists?.attrTips, text) is not null;

    static bool WasJustShown(NoticeColumn? among, string text) =>
        Find<NewsTipsItem>(among, text) is { Left: > Seconds - RepeatDelaySeconds };

    /// <summary>The latest line with that text.</summary>
    static T? Find<T>(NoticeColumn? among, string text) where T : RisingLine
    {
        for (int i = (among?.Owner.ChildCount ?? 0) - 1; i >= 0; i--)
            if (among!.Owner.Child(i).Get<T>() is { } line && line.text == text)
                return line;
        return null;
    }

    static T Place<T>(T template, NoticeColumn list) where T : RisingLine
    {
        var line = MessAgePool.Instance.GetObject(template.Owner);
        line.SetParent(list.Owner);
        line.ResetPose();
        return line.Get<T>()!;
    }
}
