namespace Willowgate;

/// <summary>The cell from which the hero attacks an enemy.</summary>
public static class AttackSpot
{
    /// <summary>His own cell if the enemy is in line and in reach; else a free one in line with the enemy, on the hero's side first, and as
    /// far away as reach and their present distance allow. Null when there is none.</summary>
    public static Cell? Find(Cell hero, Cell enemy, int reach, Func<Cell, bool> isFree)
    {
        reach = Math.Max(reach, 1);
        int steps = Steps(hero, enemy);
        if (steps >= 1 && steps <= reach && IsInLine(hero, enemy) && isFree(hero))
            return hero;
        for (int distance = Math.Clamp(steps, 1, reach); distance >= 1; distance--)
            foreach (var side in Direction.Scan(StartSide(enemy.X - hero.X, enemy.Z - hero.Z, distance)))
            {
                // Here the top side is that of the higher rows.
                var way = Direction.Of(side);
                var spot = new Cell(enemy.X + way.X * distance, enemy.Z - way.Z * distance);
                if (spot != hero && isFree(spot))
                    return spot;
            }
        return null;
    }

    public static int Steps(Cell from, Cell to) => from.StepsTo(to);

    /// <summary>In one row, column or diagonal.</summary>
    public static bool IsInLine(Cell from, Cell to) =>
        from.X == to.X || from.Z == to.Z || Math.Abs(to.X - from.X) == Math.Abs(to.Z - from.Z);

    /// <summary>The side of the enemy on which the hero is; `x` and `z` lead from the hero to the enemy.</summary>
    static EightDirection StartSide(int x, int z, int distance)
    {
        if (Math.Abs(x) > distance && Math.Abs(z) > distance)
            return z < 0
                ? (x > 0 ? EightDirection.LeftTop : EightDirection.RightTop)
                : (x > 0 ? EightDirection.LeftDown : EightDirection.RightDown);
        if (Math.Abs(z) >= Math.Abs(x))
            return z < 0 ? EightDirection.Top : EightDirection.Down;
        return x > 0 ? EightDirection.Left : EightDirection.Right;
    }
}
