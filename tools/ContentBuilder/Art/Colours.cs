namespace Willowgate.ContentBuilder.Art;

/// A list of colours that every palette of its kind holds, in its order.
sealed class Colours
{
    readonly List<(string Name, Surface Surface, string[] Value)> _cells = [];
    readonly Tokens _tokens;

    public Colours(string file, Tokens tokens)
    {
        _tokens = tokens;
        foreach (string line in File.ReadLines(file))
            if (line.Split(' ', StringSplitOptions.RemoveEmptyEntries) is [var name, var surface, .. var value] && !name.StartsWith('#'))
                _cells.Add((name, Enum.Parse<Surface>(surface, true), value));
    }

    public bool Has(string name) => _cells.Exists(cell => cell.Name == name);

    /// The palette of one model: its own colours, and for the rest the list's defaults.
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
