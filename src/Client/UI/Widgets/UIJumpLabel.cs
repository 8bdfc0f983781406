namespace Willowgate;

/// <summary>A line whose characters hop one after another.</summary>
public sealed class UIJumpLabel : Component
{
    public enum Pivot { Left, Center }

    const int Steps = 9, Upward = 5;
    const double Interval = 0.03;
    const float Height = 3.6f;

    /// <summary>The first label. The others, one per character, are copied from it.</summary>
    public Label? label;
    public Pivot m_pivot = Pivot.Center;

    readonly List<Label> _letters = [];
    int _hops, _step;
    double _last;

    [Own] public bool bJump { get; set; }

    public void SetText(string text, bool jump)
    {
        if (!Owner.ActiveInScene || text.Length == 0 || label is not { } first)
            return;
        bJump = jump;
        _letters.Clear();
        if (jump)
            LayOutCharacters(text, first);
        else
            first.Text = text;
        if (!jump)
            first.Owner.Position = Vector3.Zero;
        Rows.HideFrom(first, Math.Max(_letters.Count, 1));
        (_hops, _step, _last) = (0, 0, Clock.Real);
    }

    /// <summary>Each character keeps the markup that surrounds the text.</summary>
    void LayOutCharacters(string text, Label first)
    {
        string plain = Markup.Strip(text);
        int at = text.IndexOf(plain, StringComparison.Ordinal);
        string before = at < 0 ? "" : text[..at], after = at < 0 ? "" : text[(at + plain.Length)..];
        float length = 0;
        for (int i = 0; i < plain.Length; i++)
        {
            var letter = Rows.Take(first, i);
            letter.Text = before + plain[i] + after;
            _letters.Add(letter);
            length += letter.Width;
        }
        float x = m_pivot == Pivot.Center ? -length / 2 : 0;
        foreach (var letter in _letters)
        {
            letter.Owner.Position = new(x + letter.Width / 2f, 0, 0);
            x += letter.Width;
        }
    }

    protected override void OnFrame()
    {
        if (!bJump || _letters.Count == 0 || Clock.Real - _last < Interval)
            return;
        _last = Clock.Real;
        var place = _letters[_hops].Owner;
        _step++;
        place.Position = place.Position with { Y = _step == Steps ? 0 : Height * Math.Min(_step, Upward * 2 - _step) };
        if (_step < Steps)
            return;
        _step = 0;
        _hops = (_hops + 1) % _letters.Count;
    }

    /// <summary>For templates.</summary>
    public void ExeWithTrue() => SetText("加载中...", true);

    /// <summary>For templates.</summary>
    public void ExeWithFalse() => SetText("加载中...", false);
}
