using Willowgate.ContentBuilder.Art.Ground;
using Willowgate.ContentBuilder.Art.Props;

namespace Willowgate.ContentBuilder.Maps;

/// <summary>A map's terrain, and the blocked and hidden cells that follow from its letters and from the shapes of its props.</summary>
sealed class MapPlan
{
    // The sizes of the variants that letters scatter, and how far from the cell's centre they may stand, in cells.
    static readonly float[] s_variantSizes = [1, .86f, 1.16f];
    const float Jitter = .3f;

    readonly MapText _text;
    readonly Vector2 _cellSize;
    readonly byte[,] _codes;
    readonly Soil[,] _soils;

    public MapPlan(MapText text, Legend legend, PropLibrary props, string placesFolder, MapFactorDef measures)
    {
        _text = text;
        _cellSize = new Vector2(measures.m_mapBaseGridX, measures.m_mapBaseGridZ / PropLibrary.Foreshortening) / 100;
        _codes = new byte[text.Width, text.Height];
        _soils = new Soil[text.Width, text.Height];
        var layout = new Layout(props, placesFolder);
        layout.Read(text.File, text.LayoutLines, cell => cell * _cellSize);
        ReadLetters(legend, layout);
        foreach (var (pose, at) in layout.Props)
            foreach (var (from, to) in props.Footprint(pose).Outline)
                BlockLine(CellAt(at + from), CellAt(at + to));
        BlockUnreachable();
        foreach (var (pose, at) in layout.Props)
            MarkHidden(props.Footprint(pose), at);
        Terrain = new(text.Resource, (x, z) => _soils[Math.Clamp(x, 0, text.Width - 1), Math.Clamp(z, 0, text.Height - 1)], _cellSize, layout);
    }

    public Terrain Terrain { get; }

    /// <summary>One of the codes of `MapGrid`.</summary>
    public byte Code(int x, int z) => _codes[x, z];

    void ReadLetters(Legend legend, Layout layout)
    {
        for (int z = 0; z < _text.Height; z++)
            for (int x = 0; x < _text.Width; x++)
            {
                var entry = legend[_text[x, z]]
                    ?? throw new FormatException($"{_text.File}({_text.FirstLine + z}): '{_text[x, z]}' in column {x} is not in the legend");
                _soils[x, z] = entry.Soil;
                _codes[x, z] = entry.IsFree ? MapGrid.Free : MapGrid.Blocked;
                if (entry.Props.Length == 0)
                    continue;
                var random = new GridRandom(_text.Seed, 40, x, z);
                int variant = random.Below(s_variantSizes.Length);
                var at = new Vector2(x + random.Between(-Jitter, Jitter), z + random.Between(-Jitter, Jitter));
                layout.Props.Add(new(new(random.Pick(entry.Props), variant, Size: s_variantSizes[variant]), at * _cellSize));
            }
    }

    Cell CellAt(Vector2 point) => new((int)MathF.Round(point.X / _cellSize.X), (int)MathF.Round(point.Y / _cellSize.Y));

    bool IsInside(int x, int z) => (uint)x < _text.Width && (uint)z < _text.Height;

    // Units may step between two blocked corners, so the line has no diagonal steps.
    void BlockLine(Cell from, Cell to)
    {
        int columns = Math.Abs(to.X - from.X), rows = Math.Abs(to.Z - from.Z);
        for (int across = 0, down = 0; across + down <= columns + rows;)
        {
            int x = from.X + across * Math.Sign(to.X - from.X), z = from.Z + down * Math.Sign(to.Z - from.Z);
            if (IsInside(x, z))
                _codes[x, z] = MapGrid.Blocked;
            if ((2 * across + 1) * rows < (2 * down + 1) * columns)
                across++;
            else
                down++;
        }
    }

    // Closes the insides of houses and the pockets between trees, where a teleported unit would be stuck.
    void BlockUnreachable()
    {
        if (_text.WalkableFrom.Count == 0)
            throw new FormatException($"{_text.File}: a line 'walkable X,Z' is missing");
        var isReached = new bool[_text.Width, _text.Height];
        var open = new Stack<Cell>(_text.WalkableFrom);
        while (open.TryPop(out var cell))
        {
            if (!IsInside(cell.X, cell.Z) || isReached[cell.X, cell.Z] || _codes[cell.X, cell.Z] == MapGrid.Blocked)
                continue;
            isReached[cell.X, cell.Z] = true;
            foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(1, 0), (-1, 0), (0, 1), (0, -1)])
                open.Push(new(cell.X + x, cell.Z + z));
        }
        for (int z = 0; z < _text.Height; z++)
            for (int x = 0; x < _text.Width; x++)
                if (!isReached[x, z])
                    _codes[x, z] = MapGrid.Blocked;
    }

    void MarkHidden(Footprint footprint, Vector2 at)
    {
        // A person up to three rows in front of the covered ground can still have the head behind the prop.
        var (from, to) = (CellAt(at + footprint.From), CellAt(at + footprint.To));
        for (int z = from.Z; z <= to.Z + 3; z++)
            for (int x = from.X; x <= to.X; x++)
                if (IsInside(x, z) && _codes[x, z] == MapGrid.Free && footprint.Hides(new Vector2(x, z) * _cellSize - at))
                    _codes[x, z] = MapGrid.SeeThrough;
    }
}
