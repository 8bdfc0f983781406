using System.Globalization;
using System.Text.RegularExpressions;
using SkiaSharp;
using static Willowgate.ContentBuilder.Art.Brush;

namespace Willowgate.ContentBuilder.Art;

/// <summary>Icons and skill signs, painted from lines of text. `content/art/icons/Base.txt` explains the format.</summary>
sealed partial class Icons
{
    /// <summary>The side of an icon's picture in units of the layout; the drawing keeps a tenth free all around.</summary>
    public const float Size = 96;

    readonly record struct Layer(string Colour, SKPath Path);

    /// <summary>A drawing: its layers, the colour of "q", and the colours that replace others.</summary>
    sealed record Icon(Layer[] Layers, string Colour, Dictionary<string, string> Instead, (Icon Icon, string Colour)? Small = null);

    readonly Tokens _tokens;
    readonly Dictionary<string, Icon> _icons = [];
    readonly Dictionary<string, SKPath> _signs = [];
    readonly Dictionary<string, (SKPath Sign, string Element)> _skills = [];

    public IEnumerable<string> Names => _icons.Keys;
    public IEnumerable<string> Skills => _skills.Keys;

    public Icons(IEnumerable<string> files, Tokens tokens)
    {
        _tokens = tokens;
        var lines = FeatureFiles.Lines(files).ToList();
        var keys = new UniqueKeys();
        foreach (var line in lines)
            foreach (string key in KeysOf(line.Text))
                keys.Add(key, line);

        // A line may use what another file defines later, so lines with unresolved names are retried.
        while (lines.Count > 0)
        {
            var errors = new List<string>();
            if (lines.RemoveAll(line => TryTake(line, errors)) == 0)
                throw new FormatException(string.Join('\n', errors));
        }
    }

    static IEnumerable<string> KeysOf(string line) => line.Split(':')[0].Split(' ', StringSplitOptions.RemoveEmptyEntries) switch
    {
        ["grades", .. var names] => names.SelectMany(name => ButtonSprites.Grades.Select((_, grade) => $"icon '{name}.{grade + 1}'")),
        ["shape", var name, ..] => [$"icon '{name}'"],
        [var kind, var name, ..] => [$"{kind} '{name}'"],
        _ => [],
    };

    bool TryTake(SourceLine line, List<string> errors)
    {
        try
        {
            Take(line.Text);
            return true;
        }
        catch (Exception e) when (e is FormatException or KeyNotFoundException or IndexOutOfRangeException)
        {
            errors.Add($"{line.Place}: {(e is IndexOutOfRangeException ? "something is missing" : e.Message)}");
            return false;
        }
    }

    void Take(string line)
    {
        string[] parts = line.Split(':', 2);
        string[] head = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        switch (head[0])
        {
            case "shape":
                float turn = float.Parse(head[2], NumberStyles.Float, CultureInfo.InvariantCulture);
                _icons[head[1]] = new([.. parts[1].Split(';').Select(layer => Read(layer.Trim(), turn))], ColourToken(head[3]), []);
                break;
            case "icon":
                _icons[head[1]] = Variant(parts[1]);
                break;
            case "grades":
                foreach (string name in head[1..])
                    for (int grade = 0; grade < ButtonSprites.Grades.Length; grade++)
                        _icons[$"{name}.{grade + 1}"] = _icons[name] with { Colour = ButtonSprites.Grades[grade] };
                break;
            case "sign":
                _signs[head[1]] = Outline(parts[1].Trim(), 0);
                break;
            case "skill":
                string[] of = parts[1].Split(' ', StringSplitOptions.RemoveEmptyEntries);
                _ = _tokens[of[1]];
                _skills[head[1]] = (_signs[of[0]], of[1]);
                break;
            default:
                throw new FormatException($"'{head[0]}' is not known");
        }
    }

    // "sword red steel=orange + gem blue"
    Icon Variant(string text)
    {
        string[] parts = text.Split('+', 2);
        string[] words = parts[0].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var icon = _icons[words[0]];
        var instead = new Dictionary<string, string>(icon.Instead);
        foreach (string word in words[1..])
            if (word.Split('=') is [var material, var other])
                instead[material] = ColourToken(other);
            else
                icon = icon with { Colour = ColourToken(word) };
        icon = icon with { Instead = instead };
        if (parts.Length == 1)
            return icon;
        string[] small = parts[1].Split(' ', StringSplitOptions.RemoveEmptyEntries);
        var second = _signs.TryGetValue(small[0], out var sign) ? new Icon([new("q", sign)], "light", []) : _icons[small[0]];
        return icon with { Small = (second, small.Length > 1 ? ColourToken(small[1]) : second.Colour) };
    }

    // Quality colours are short for their tokens: "blue" is quality.blue.
    string ColourToken(string colour)
    {
        string name = _tokens.Colours.ContainsKey("quality." + colour) ? "quality." + colour : colour;
        if (name != "light")
            _ = _tokens[name];
        return name;
    }

    Layer Read(string text, float turn)
    {
        int blank = text.IndexOf(' ');
        if (blank < 0)
            throw new FormatException($"'{text}' is no colour with its path");
        string colour = text[..blank];
        if (colour is not ("q" or "light"))
            _ = _tokens[colour];
        return new(colour, Outline(text[(blank + 1)..], turn));
    }

    static SKPath Outline(string text, float turn)
    {
        bool twin = text.StartsWith('~');
        var path = Trace(Circle().Replace(text.TrimStart('~'), static match =>
        {
            float[] of = [.. match.Groups.Values.Skip(1).Select(group => float.Parse(group.Value, CultureInfo.InvariantCulture))];
            return FormattableString.Invariant($"M{of[0] - of[2]} {of[1]} a{of[2]} {of[2]} 0 1 0 {2 * of[2]} 0 a{of[2]} {of[2]} 0 1 0 {-2 * of[2]} 0 Z");
        }));
        if (twin)
        {
            using var both = new SKPathBuilder(path);
            both.AddPath(path, SKMatrix.CreateScale(-1, 1, 50, 0), SKPathAddMode.Append);
            path = both.Detach();
        }
        path.FillType = SKPathFillType.EvenOdd;
        path.Transform(SKMatrix.CreateRotationDegrees(turn, 50, 50));
        return path;
    }

    [GeneratedRegex(@"O([-\d.]+) ([-\d.]+) ([-\d.]+)")]
    private static partial Regex Circle();

    public void Paint(SKCanvas c, string name, SKRect box)
    {
        var icon = _icons[name];
        float size = box.Width;
        c.Save();
        c.Translate(box.Left + size * .11f, box.Top + size * .11f);
        c.Scale(size * .78f / 100);
        Paint(c, icon, icon.Colour);
        if (icon.Small is var (small, colour))
        {
            c.Translate(52, 52);
            c.Scale(.52f);
            Paint(c, small, colour);
        }
        c.Restore();
    }

    // An outline with a drop shadow around all layers, then each layer: lighter at the top, shaded where it turns away from the light,
    // pale where it faces it, with a thin line of its own.
    void Paint(SKCanvas c, Icon icon, string mainColour)
    {
        float outline = _tokens.Measure("outline.icon"), thin = _tokens.Measure("outline.layer");
        uint ink = _tokens["ink"];
        c.Save();
        c.Translate(2, 6);
        foreach (var layer in icon.Layers)
            c.Shape(layer.Path, Pen(_tokens["shadow"], outline, .35f));
        c.Restore();
        foreach (var layer in icon.Layers)
            c.Shape(layer.Path, Pen(ink, outline));
        foreach (var (material, path) in icon.Layers)
        {
            if (material == "light")
            {
                c.Shape(path, Fill(White, .42f));
                continue;
            }
            string name = material == "q" ? mainColour : icon.Instead.GetValueOrDefault(material, material);
            uint colour = name == "light" ? White : _tokens[name];
            c.Shape(path, Down(path.Bounds.Top, path.Bounds.Bottom, Tint.Mix(colour, 0xfff2d0, .26f), colour));
            using (var shade = Edge(path, -6, -7))
                if (shade is not null)
                    c.Shape(shade, Fill(Tint.Mix(colour, 0x3a2050, .42f)));
            using (var lit = Edge(path, 3.2f, 4.2f))
                if (lit is not null)
                    c.Shape(lit, Fill(White, .55f));
            c.Shape(path, Pen(ink, thin, .85f));
        }
    }

    /// <summary>A skill icon: its symbol in white with a glow, on a round dark background in its element's colour.</summary>
    public void PaintSkill(SKCanvas c, string name, SKRect box)
    {
        var (sign, element) = _skills[name];
        uint colour = _tokens[element];
        float r = box.Width / 2, x = box.MidX, y = box.MidY;
        c.Save();
        using (var disc = new SKRoundRect(box, r, r))
            c.ClipRoundRect(disc, SKClipOperation.Intersect, true);
        c.Disc(x, y, r, Around(new(x, y + r * .25f), r * 1.25f, (0, Hex(Tint.Mix(colour, White, .10f))),
            (.62f, Hex(Tint.Mix(colour, 0x241638, .55f))), (1, Hex(Tint.Mix(colour, 0x140c24, .85f)))));
        for (int i = 0; i < 9; i++)
        {
            float from = i * .698f + .2f, to = from + .22f, far = r * 1.3f;
            using var ray = new SKPathBuilder();
            ray.MoveTo(x, y);
            ray.LineTo(x + MathF.Cos(from) * far, y + MathF.Sin(from) * far);
            ray.LineTo(x + MathF.Cos(to) * far, y + MathF.Sin(to) * far);
            ray.Close();
            using var shape = ray.Detach();
            c.Shape(shape, Fill(Tint.Mix(colour, White, .4f), .16f));
        }
        float scale = r * 1.28f / 100;
        c.Translate(x - 50 * scale, y - 50 * scale);
        c.Scale(scale);
        c.Shape(sign, Pen(Tint.Mix(colour, White, .25f), 14, .8f).Soft(8));
        c.Shape(sign, Pen(Tint.Mix(colour, _tokens["ink"], .75f), 8));
        c.Shape(sign, Down(0, 100, White, Tint.Mix(colour, 0xfff6d8, .72f), Tint.Mix(colour, White, .15f)));
        using (var shade = Edge(sign, -5, -6))
            if (shade is not null)
                c.Shape(shade, Fill(Tint.Mix(colour, White, .1f), .65f));
        c.Restore();
    }
}
