namespace Willowgate.ContentBuilder.Art;

/// <summary>A list of colours that every palette of its kind holds, in its order.</summary>
sealed class Colours
{
    readonly List<(string Name, Surface Surface, string[] Value)> _cells = [];
    readonly Tokens _tokens;

    public Colours(string file, Tokens tokens)
    {
        _tokens = tokens;
        // Reads each colour once here, where the line of a fault is known.
        var names = new Tokens(tokens);
        foreach (var line in FeatureFiles.Lines([file]))
            if (line.Text.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var name, var word, _, ..] words
                && Enum.TryParse(word, true, out Surface surface))
                _cells.Add(FeatureFiles.At(line.Place, () =>
                {
                    names.Take([name, .. words[2..]]);
                    return (name, surface, words[2..]);
                }));
            else
                throw new FormatException($"{line.Place}: '{line.Text}' is no name with its surface and colour");
    }

    public bool Has(string name) => _cells.Exists(cell => cell.Name == name);

    /// <summary>The palette of one model: its own colours, and for the rest the list's defaults.</summary>
    public Palette For(Recipe recipe)
    {
        var palette = new Palette();
        var names = new Tokens(_tokens);
        foreach (var (name, surface, value) in _cells)
        {
            names.Take([name, .. recipe[name] is [_, ..] own ? own : value]);
            palette.Name(name, names.Colour(name), surface);
        }
        return palette;
    }
}
