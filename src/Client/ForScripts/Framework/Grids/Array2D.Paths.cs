namespace Willowgate;

/// <summary>A cell that a search has reached: `G` is the cost from the start, `H` the estimate to the goal.</summary>
public sealed class PathNode(int index, OffsetCoord cell, PathNode? from)
{
    public int Index => index;
    public int row => cell.row;
    public int col => cell.col;
    public PathNode? parent => from;
    public int G { get; internal set; }
    public int H { get; internal set; }
    public int F => G + H;
}

/// <summary>The best-first search. A cell keeps the cost with which it was first reached, so a route need not be the shortest.</summary>
public abstract partial class Array2D<T>
{
    protected const int StraightCost = 10, DiagonalCost = 14;

    /// <summary>The cells that the last search has reached.</summary>
    public Dictionary<int, PathNode> Nodes { get; } = [];

    /// <summary>The cost of one step.</summary>
    public abstract int CalcG(PathNode from, PathNode to);

    public virtual int CalcH(PathNode current, PathNode end) =>
        StraightCost * (Math.Abs(current.row - end.row) + Math.Abs(current.col - end.col));

    /// <summary>From start to goal, both included; empty when there is no route.</summary>
    public List<int> FindPath(int start, int goal)
    {
        Nodes.Clear();
        if (IndexToCoord(start).IsInvalid || IndexToCoord(goal).IsInvalid)
            return [];
        var end = new PathNode(goal, IndexToCoord(goal), null);

        // Of cells with equal costs, the one reached first comes first.
        var open = new PriorityQueue<PathNode, (int Cost, int Order)>();
        open.Enqueue(Nodes[start] = new(start, IndexToCoord(start), null), default);
        while (!Nodes.ContainsKey(goal) && open.TryDequeue(out var current, out _))
            foreach (int index in GettIndex_Around(current.Index))
            {
                if (Nodes.ContainsKey(index) || !Walkable(index))
                    continue;
                var next = Nodes[index] = new(index, IndexToCoord(index), current);
                next.G = current.G + CalcG(current, next);
                next.H = CalcH(next, end);
                open.Enqueue(next, (next.F, Nodes.Count));
            }

        List<int> path = [];
        for (var node = Nodes.GetValueOrDefault(goal); node is not null; node = node.parent)
            path.Add(node.Index);
        path.Reverse();
        return path;
    }

    public List<int> FindPath(int row1, int col1, int row2, int col2) => FindPath(CoordToIndex(row1, col1), CoordToIndex(row2, col2));

    /// <summary>The number of steps; -1 without a route.</summary>
    public int FindPathDistance(int start, int goal) => FindPath(start, goal).Count - 1;

    public bool IsOnTheSameLine(int start, int goal) => IsLine(FindPath(start, goal));
    public bool IsOnTheSameLine(int row1, int col1, int row2, int col2) => IsLine(FindPath(row1, col1, row2, col2));
}
