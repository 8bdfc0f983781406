namespace Willowgate;

/// <summary>Jump point search on a grid: scans straight and diagonal lines and stops only where a path may turn.</summary>
public sealed class PathFinder(MapGrid grid)
{
    const uint Untouched = 0, Open = 1, Closed = 2;

    // Straight and diagonal neighbours of the start, in the order in which they are tried.
    static readonly (int X, int Z)[] s_straight = [(0, -1), (1, 0), (0, 1), (-1, 0)];
    static readonly (int X, int Z)[] s_diagonal = [(-1, -1), (1, -1), (1, 1), (-1, 1)];

    readonly BlockedLines _rows = grid.Rows, _columns = grid.Columns;
    readonly float[] _costs = new float[grid.Width * grid.Height];

    /// <summary>For each cell, from the highest bits down: 8 for the search that wrote it, 22 for the cell before it + 1, 2 for its state.
    /// So a new search need not clean up after the last one.</summary>
    readonly uint[] _nodes = new uint[grid.Width * grid.Height];
    uint _search;

    // Rarely is more than a tenth of a map open at once.
    readonly OpenNodes _open = new(grid.Width * grid.Height / 4);
    Cell _goal;

    public MapGrid Grid => grid;

    /// <summary>How many nodes the last search expanded.</summary>
    public int Taken { get; private set; }

    /// <summary>The path, goal first, start last. False when there is none or it has no length.</summary>
    public bool Find(Cell from, Cell to, List<Cell> route)
    {
        route.Clear();
        Taken = 0;
        if (from == to || !grid.AreJoined(from, to))
            return false;
        Begin();
        _goal = to;
        Add(from, null);
        while (_open.Take() is int index and >= 0)
        {
            Taken++;
            _nodes[index] += Closed - Open;
            var node = CellOf(index);
            if (node == to)
            {
                Collect(index, route);
                return true;
            }
            Expand(node, index);
        }
        return false;
    }

    void Begin()
    {
        _open.Clear();
        if (++_search < 256)
            return;
        Array.Clear(_nodes);
        _search = 1;
    }

    void Expand(Cell node, int index)
    {
        int parentIndex = ParentOf(index);
        if (parentIndex < 0)
        {
            foreach (var (x, z) in s_straight)
                GoStraight(node, x, z);
            foreach (var (x, z) in s_diagonal)
                GoDiagonal(node, x, z);
            return;
        }
        var parent = CellOf(parentIndex);
        int stepX = Math.Sign(node.X - parent.X), stepZ = Math.Sign(node.Z - parent.Z);
        if (stepZ != 0)
            GoStraight(node, 0, stepZ);
        if (stepX != 0)
            GoStraight(node, stepX, 0);
        if (stepX != 0 && stepZ != 0)
        {
            GoDiagonal(node, stepX, stepZ);
            if (TurnsBehind(node, stepX, stepZ, -stepX, stepZ))
                GoDiagonal(node, -stepX, stepZ);
            if (TurnsBehind(node, stepX, stepZ, stepX, -stepZ))
                GoDiagonal(node, stepX, -stepZ);
        }
        else if (stepX != 0)
        {
            if (TurnsBeside(node, stepX, 0, 0, 1))
                GoDiagonal(node, stepX, 1);
            if (TurnsBeside(node, stepX, 0, 0, -1))
                GoDiagonal(node, stepX, -1);
        }
        else
        {
            if (TurnsBeside(node, 0, stepZ, 1, 0))
                GoDiagonal(node, 1, stepZ);
            if (TurnsBeside(node, 0, stepZ, -1, 0))
                GoDiagonal(node, -1, stepZ);
        }
    }

    /// <summary>Adds the neighbour if a path may turn there, and the first such cell beyond it.</summary>
    void GoStraight(Cell node, int stepX, int stepZ)
    {
        var next = new Cell(node.X + stepX, node.Z + stepZ);
        if (IsBlocked(next.X, next.Z) || StateOf(next) != Untouched)
            return;
        if (next == _goal || TurnsOnLine(next, stepX, stepZ))
            Add(next, node);
        if (stepX != 0)
        {
            if (Scan(_rows, next.Z, next.X, stepX, isRow: true) is int column and >= 0)
                Add(next with { X = column }, node);
        }
        else if (Scan(_columns, next.X, next.Z, stepZ, isRow: false) is int row and >= 0)
            Add(next with { Z = row }, node);
    }

    /// <summary>Adds the first cell on the diagonal at which a path may turn, or from which a straight line leads to such a cell.</summary>
    void GoDiagonal(Cell node, int stepX, int stepZ)
    {
        for (var next = new Cell(node.X + stepX, node.Z + stepZ); !IsBlocked(next.X, next.Z); next = new(next.X + stepX, next.Z + stepZ))
        {
            if (StateOf(next) != Untouched)
                return;
            if (next == _goal
                || TurnsBehind(next, stepX, stepZ, -stepX, stepZ) || TurnsBehind(next, stepX, stepZ, stepX, -stepZ)
                || Scan(_columns, next.X, next.Z, stepZ, isRow: false) >= 0 || Scan(_rows, next.Z, next.X, stepX, isRow: true) >= 0)
            {
                Add(next, node);
                return;
            }
        }
    }

    /// <summary>The first cell of a row or column at which a path may turn, or -1. Visited cells are skipped.</summary>
    int Scan(BlockedLines lines, int line, int at, int step, bool isRow)
    {
        int goal = isRow ? _goal.X : _goal.Z;
        bool isGoalHere = (isRow ? _goal.Z : _goal.X) == line && (goal - at) * step > 0 && StateOf(_goal) == Untouched;
        while (true)
        {
            int turn = lines.NextTurn(line, at, step, out bool isBlocked);
            if (isGoalHere && (turn - goal) * step >= 0)
                return goal;
            if (isBlocked)
                return -1;
            if (StateOf(isRow ? new(turn, line) : new(line, turn)) == Untouched)
                return turn;
            at = turn;
        }
    }

    bool TurnsOnLine(Cell at, int stepX, int stepZ) =>
        TurnsBeside(at, stepX, stepZ, stepZ, stepX) || TurnsBeside(at, stepX, stepZ, -stepZ, -stepX);

    /// <summary>A blocked cell ends beside this one.</summary>
    bool TurnsBeside(Cell at, int stepX, int stepZ, int sideX, int sideZ) =>
        IsBlocked(at.X + sideX, at.Z + sideZ) && !IsBlocked(at.X + sideX + stepX, at.Z + sideZ + stepZ);

    /// <summary>After a diagonal step: the cell beside the last one is blocked, and the one behind that,
    /// to which `turn` leads, is free.</summary>
    bool TurnsBehind(Cell at, int stepX, int stepZ, int turnX, int turnZ) =>
        IsBlocked(at.X + (turnX - stepX) / 2, at.Z + (turnZ - stepZ) / 2) && !IsBlocked(at.X + turnX, at.Z + turnZ);

    bool IsBlocked(int x, int z) => _rows.Has(z, x);

    void Add(Cell cell, Cell? parent)
    {
        int index = IndexOf(cell);
        float cost = 0, estimate = 0;
        int parentIndex = -1;
        if (parent is { } last)
        {
            double x = last.X - cell.X, z = last.Z - cell.Z;
            parentIndex = IndexOf(last);
            cost = _costs[parentIndex] + (float)Math.Sqrt(x * x + z * z);
            estimate = Math.Abs(cell.X - _goal.X) + Math.Abs(cell.Z - _goal.Z);
        }
        _costs[index] = cost;
        _nodes[index] = _search << 24 | (uint)(parentIndex + 1) << 2 | Open;
        _open.Add(index, cost + estimate);
    }

    /// <summary>Fills in the cells between the nodes.</summary>
    void Collect(int end, List<Cell> route)
    {
        var last = CellOf(end);
        route.Add(last);
        for (int index = ParentOf(end); index >= 0; index = ParentOf(index))
            for (var node = CellOf(index); last != node;)
            {
                last = new(last.X + Math.Sign(node.X - last.X), last.Z + Math.Sign(node.Z - last.Z));
                route.Add(last);
            }
    }

    uint StateOf(Cell cell)
    {
        uint node = _nodes[IndexOf(cell)];
        return node >> 24 == _search ? node & 3 : Untouched;
    }

    int ParentOf(int index) => (int)(_nodes[index] >> 2 & 0x3FFFFF) - 1;
    int IndexOf(Cell cell) => cell.Z * grid.Width + cell.X;
    Cell CellOf(int index) => new(index % grid.Width, index / grid.Width);
}
