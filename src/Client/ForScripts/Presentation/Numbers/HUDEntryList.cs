namespace Willowgate;

/// <summary>How an entry is placed: `CENTER` and `TALK` stack in the middle, the corner kinds drift aside.</summary>
public enum ShowHUDType { CENTER, TOPLEFT, TOPRIGHT, BOTTOMLEFT, BOTTOMRIGHT, TALK }

/// <summary>Texts that pop up below this object, wait, and then rise and fade. For templates and scripts; hits use `HUDText`.</summary>
public sealed class HUDEntryList : Component
{
    const float MoveSeconds = 3, Travel = 40, GrowSeconds = 0.25f, MinScale = 0.1f, CentreY = -50;

    public sealed class Entry(Label label)
    {
        public Label label { get; } = label;
        public double time { get; internal set; }

        /// <summary>Seconds before it starts to move.</summary>
        public float stay { get; set; }
        public float offsetXRandom { get; set; }
        public float offsetYRandom { get; set; }
        public ShowHUDType showType { get; set; }
        public double MovementStart => time + stay;
    }

    readonly List<Entry> _shown = [];
    readonly Stack<Entry> _free = [];
    int _depth, _made;

    public bool isVisible => _shown.Count > 0;

    public static int Comparison(Entry a, Entry b) => a.MovementStart.CompareTo(b.MovementStart);

    public void Init(int depth)
    {
        _depth = depth;
        Owner.Active = true;
    }

    /// <summary>The caller sets the text and the look of its label.</summary>
    public Entry Create()
    {
        var entry = new Entry(_free.TryPop(out var free)
            ? free.label
            : new SceneObject($"{_made++}", Owner) { Layer = Owner.Layer }.Add<Label>())
        {
            time = Clock.Time,
        };
        entry.label.Depth = _depth;
        entry.label.Owner.Active = true;
        _shown.Add(entry);
        return entry;
    }

    public void Delete(Entry entry)
    {
        if (!_shown.Remove(entry))
            return;
        entry.label.Owner.Active = false;
        _free.Push(entry);
    }

    public void ClearAll()
    {
        while (_shown is [.., var last])
            Delete(last);
    }

    protected override void OnDisabled() => ClearAll();

    /// <summary>From the newest to the oldest, each above the one before.</summary>
    protected override void OnFrame()
    {
        float height = 0;
        for (int i = _shown.Count - 1; i >= 0; i--)
        {
            var entry = _shown[i];
            float moved = (float)Math.Max(Clock.Time - entry.MovementStart, 0) / MoveSeconds;
            if (moved > 1)
            {
                Delete(entry);
                continue;
            }
            var label = entry.label;
            bool isStacked = entry.showType is ShowHUDType.CENTER or ShowHUDType.TALK;
            height = Math.Max(height, Travel * moved);
            label.Color = label.Color with { W = Math.Min(1.5f * (1 - moved), 1) };
            label.Owner.Scale = new(Math.Clamp((float)(Clock.Time - entry.time) / GrowSeconds, MinScale, 1));
            label.Owner.Position = isStacked
                ? new(0, height + CentreY, 0)
                : new(Travel * moved + entry.offsetXRandom, height + entry.offsetYRandom, 0);
            if (isStacked)
                height += label.Size * label.Owner.Scale.Y;
        }
    }
}
