namespace Willowgate.Tests.ForScripts;

public sealed class GridTests
{
    sealed class Squares(int rows, int columns) : Array2DX4<bool>(rows, columns)
    {
        public override bool Walkable(int index) => GetValue(index);
    }

    sealed class Hexagons(int rows, int columns) : Array2DX6<bool>(rows, columns)
    {
        public override bool Walkable(int index) => GetValue(index);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_route_exists_exactly_when_a_flood_fill_reaches_the_goal(bool isHexagonal)
    {
        var random = new Random(1);
        for (int round = 0; round < 200; round++)
        {
            Array2D<bool> grid = isHexagonal ? new Hexagons(7, 9) : new Squares(7, 9);
            for (int index = 0; index < grid.Count; index++)
                grid.SetValue(index, index == 0 || random.Next(100) < 55);
            HashSet<int> flooded = [0];
            while (Enumerable.Range(0, grid.Count).Where(cell => grid.Walkable(cell) && flooded.Any(wet => Touch(grid, wet, cell))).Count(flooded.Add) > 0) { }

            int goal = random.Next(1, grid.Count);
            var path = grid.FindPath(0, goal);
            Assert.Equal(flooded.Contains(goal), path.Count > 0);
            Assert.All(path.Zip(path.Skip(1)), step => Assert.True(grid.Walkable(step.Second) && Touch(grid, step.First, step.Second)));
        }

        static bool Touch(Array2D<bool> grid, int a, int b) => grid.WhatDirectionAinB(a, b) is not (DirectionType.Other or DirectionType.Center);
    }

    [Fact]
    public void A_hexagonal_range_holds_the_cells_within_that_distance()
    {
        var grid = new Hexagons(7, 9);
        for (int centre = 0; centre < grid.Count; centre++)
            for (int range = 0; range < 4; range++)
                Assert.Equal(Enumerable.Range(0, grid.Count).Where(cell => grid.Distance(centre, cell) <= range), grid.GettIndex_XRange(centre, range).Order());
        Assert.ThrowsAny<ArgumentOutOfRangeException>(() => grid.GetValue(0, 9));
        Assert.Empty(grid.FindPath(-1, -1));
        Assert.False(grid.IsLine([0, 2, 4]));
    }

    [Theory]
    [InlineData(7, 9)]
    [InlineData(4, 3)]
    public void The_middle_of_each_cell_lies_in_that_cell(int columns, int rows)
    {
        var box = new GridBox<int>(columns, rows, 30, 20);
        Assert.All(Enumerable.Range(0, box.GridNum), index => Assert.Equal(index, box.PositionToIndex(box.IndexToPivot(index).X, box.IndexToPivot(index).Y)));
    }

    [Fact]
    public void Offset_and_cube_coordinates_convert_back_and_forth()
    {
        foreach (var layout in Enum.GetValues<HexLayout>())
            foreach (var cell in Enumerable.Range(0, 121).Select(index => new OffsetCoord(index / 11 - 5, index % 11 - 5)))
                Assert.Equal(cell, cell.ToCube(layout).ToOffset(layout));
        Assert.Equal(1, CubeCoord.Distance(default, new OffsetCoord(1, 1).ToCube(HexLayout.EvenRHorizontal)));
        Assert.Equal("layout", Assert.Throws<ArgumentOutOfRangeException>(() => default(OffsetCoord).ToCube((HexLayout)4)).ParamName);
    }
}
