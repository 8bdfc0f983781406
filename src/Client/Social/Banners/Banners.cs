namespace Willowgate;

/// <summary>A band across the screen that shows the entries of a queue, and fades when it has none.</summary>
public abstract class Banner : Component
{
    [Field] protected Sprite m_background = null!;

    float _fadeDelay, _fadeSeconds;

    /// <summary>It shows an entry and does not fade yet.</summary>
    protected bool IsShowing { get; private set; }

    /// <summary>Since the entry appeared, or since the fade began.</summary>
    protected float Seconds { get; private set; }

    protected abstract UIEvent StartEvent { get; }

    /// <summary>Takes what is queued, if there is room for it.</summary>
    protected abstract void Flush();

    /// <summary>Each frame while it shows an entry.</summary>
    protected abstract void Advance();

    protected override void OnCreated()
    {
        m_background.Owner.Active = false;
        ListenAlways(StartEvent, Flush);
    }

    protected void Appear()
    {
        IsShowing = m_background.Owner.Active = true;
        m_background.Alpha = 1;
        Seconds = 0;
    }

    protected void FadeOut(float delay, float seconds)
    {
        (_fadeDelay, _fadeSeconds) = (delay, seconds);
        IsShowing = false;
        Seconds = 0;
    }

    /// <summary>Centres a text of one or more lines in the band. The other labels stand in its first line.</summary>
    protected static void Centre(Label text, params ReadOnlySpan<Label> firstLine)
    {
        float top = Math.Max(text.Height, firstLine[0].Height) / 2f;
        text.Owner.Position = text.Owner.Position with { Y = top };
        foreach (var label in firstLine)
            label.Owner.Position = label.Owner.Position with { Y = top - label.Height / 2f };
    }

    protected override void OnFrame()
    {
        if (!m_background.Owner.Active)
            return;
        Seconds += Clock.RealDelta;
        if (IsShowing)
        {
            Advance();
            return;
        }
        m_background.Alpha = Math.Clamp(1 - (Seconds - _fadeDelay) / _fadeSeconds, 0, 1);
        if (m_background.Alpha > 0)
            return;
        m_background.Owner.Active = false;
        Flush();
    }
}

/// <summary>Broadcasts that run from right to left, as many at once as it has labels.</summary>
public sealed class Marquee : Banner
{
    /// <summary>Units a second, and the least gap between two texts.</summary>
    public float m_speed = 128, m_padding = 128;

    /// <summary>The parent of the labels, whose pivot is their left end.</summary>
    [Field] SceneObject m_tableSort = null!;

    readonly List<Label> m_canUseList = [], m_useList = [];

    protected override UIEvent StartEvent => UIEventEnum.MarqueeQueued;

    protected override void OnCreated()
    {
        m_tableSort.AllBelow(m_canUseList);
        base.OnCreated();
    }

    protected override void Flush()
    {
        while (m_canUseList is [var label, ..] && MarqueeData.instance.Pop() is { } text)
        {
            Appear();
            float behindLast = m_useList is [.., var last] ? RightEnd(last) + m_padding : 0;
            label.Text = text.ReplaceLineEndings(" ");
            label.Owner.Position = new(Math.Max(m_background.Width / 2f, behindLast), 0, 0);
            m_canUseList.Remove(label);
            m_useList.Add(label);
        }
    }

    protected override void Advance()
    {
        foreach (var label in m_useList)
            label.Owner.Position -= new Vector3(m_speed * Clock.RealDelta, 0, 0);
        if (RightEnd(m_useList[0]) > -m_background.Width / 2f)
            return;
        m_useList[0].Text = "";
        m_canUseList.Add(m_useList[0]);
        m_useList.RemoveAt(0);
        Flush();
        if (m_useList.Count == 0)
            FadeOut(delay: 1, seconds: 3);
    }

    static float RightEnd(Label label) => label.Owner.Position.X + label.Width;
}

/// <summary>Notices that stand still, one at a time.</summary>
public sealed class MarqueeOther : Banner
{
    const float ShownSeconds = 2;

    [Field] Label m_label = null!;

    protected override UIEvent StartEvent => UIEventEnum.NoticeQueued;

    protected override void Flush()
    {
        if (IsShowing || MarqueeData.instance.PopOtherData() is not { } text)
            return;
        m_label.Text = text;
        Appear();
    }

    protected override void Advance()
    {
        if (Seconds < ShownSeconds)
            return;
        FadeOut(delay: 0, seconds: 1);
        Flush();
    }
}

/// <summary>A player's horn, which grows in and fades out. The next one waits until it has gone.</summary>
public sealed class MarqueeHorn : Banner
{
    const int Gap = 6;

    /// <summary>Seconds of growing and of fading; how long it stands while another horn waits, and alone.</summary>
    public float showAnimTime = 0.6f, hideAnimTime = 1, countTime = 3, oneTime = 5;

    [Field] Label vipLabel = null!, nameLabel = null!, desLabel = null!;

    protected override UIEvent StartEvent => UIEventEnum.HornQueued;

    protected override void Flush()
    {
        if (IsShowing || MarqueeData.instance.PopHornData() is not { } message)
            return;
        vipLabel.Text = ChatLine.VipMark(message);
        nameLabel.Text = message.self ? "我：" : $"{ChatText.Name(message.name)}:";
        nameLabel.Owner.Position = vipLabel.Owner.Position + new Vector3(message.vip > 0 ? vipLabel.Width + Gap : 0, 0, 0);
        desLabel.Indent = (int)(nameLabel.Owner.Position.X - vipLabel.Owner.Position.X) + nameLabel.Width + Gap;
        desLabel.Text = message.text;
        Centre(desLabel, nameLabel, vipLabel);
        m_background.Owner.Scale = Vector3.Zero;
        Appear();
    }

    protected override void Advance()
    {
        m_background.Owner.Scale = new(Math.Min(Seconds / showAnimTime, 1));
        if (Seconds >= (MarqueeData.instance.HornCount > 0 ? countTime : oneTime))
            FadeOut(delay: 0.1f, hideAnimTime);
    }
}

/// <summary>Horns that may be voice messages.</summary>
public sealed class Horn : Banner
{
    const float ShownSeconds = 3;
    const int VoiceText = 30117, Gap = 6;

    [Field] Label _nameLab = null!, m_horn = null!, m_voiceTime = null!;
    [Field] SceneObject m_voice = null!;

    protected override UIEvent StartEvent => UIEventEnum.HornQueued;

    protected override void Flush()
    {
        if (IsShowing || HornData.instance.Pop() is not { } message)
            return;
        string name = ChatText.Name(message.name);
        _nameLab.Text = message.voice ? string.Format(Helpers.Language(VoiceText), name, "") : $"{name}:";
        m_horn.Indent = _nameLab.Width + Gap;
        m_horn.Text = message.voice ? "" : message.text;
        Centre(m_horn, _nameLab);
        m_voice.Active = message.voice;
        m_voiceTime.Text = $"{VoiceReference.Of(message)?.Seconds}s";
        Appear();
    }

    protected override void Advance()
    {
        if (Seconds < ShownSeconds)
            return;
        FadeOut(delay: 1, seconds: 3);
        Flush();
    }
}
