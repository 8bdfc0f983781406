namespace Engine.Tests.Interface;

public sealed class PickAndDropTests : Stage
{
    [Fact]
    public void A_drop_list_unfolds_is_picked_from_and_closes()
    {
        var header = Tile("header", Root, 0, 0, 200, 40);
        var drop = header.Add<DropList>();
        var list = Tile("list", header, 0, -25, 200, 40, depth: 1);
        list.Get<Image>()!.Pivot = Pivot.Top;
        var row = Tile("row", list, 0, -20, 200, 30, depth: 2);
        var picked = new List<int>();
        (drop.List, drop.Row, drop.Items) = (list, row, ["one", "two", "three"]);
        drop.Picked.Add((_, index) => picked.Add(index));
        Click(header);
        Assert.True(drop.IsOpen && list.Active);
        Assert.Equal(100, list.Get<Image>()!.Height);
        Click(list.Child("2")!);
        Assert.Equal(("three", false), (drop.Value, drop.IsOpen));
        Assert.Equal([2], picked);

        Click(header);
        Press(500, 0);
        Release();
        Assert.False(drop.IsOpen);

        drop.CloseOnPick = false;
        drop.Items = ["four"];
        Click(header);
        Click(list.Child("0")!);
        Assert.Equal(("four", true), (drop.Value, list.Active));
        Assert.False(list.Child("1")!.Active);
    }

    sealed class Item : DragItem
    {
        public bool Refuses;
        public readonly List<string?> Dropped = [];

        protected override void OnDragStart()
        {
            if (!Refuses)
                base.OnDragStart();
        }

        protected override void OnDrop(SceneObject? surface) => Dropped.Add(surface?.Name);
    }

    [Fact]
    public void A_dragged_item_follows_the_pointer_and_finds_its_drop_target()
    {
        var slot = Tile("slot", Root, 300, 0);
        var tile = Tile("item", Root, 0, 0, depth: 5);
        var item = tile.Add<Item>();
        Press(10, 0);
        Move(100, 40);
        Move(310, 0);
        Assert.Equal(new(300, 0, 0), tile.Position, (a, b) => Maths.Same(a, b));
        Assert.Equal(slot, Ui.Hovered);
        Release();
        Press(310, 0);
        Move(-300, 0);
        Release();
        Press(-300, 0);
        Move(0, 0);
        tile.Active = false;
        Release();
        Assert.Equal(["slot", "UI Root", null], item.Dropped);
        Assert.True(tile.Get<Box>()!.Enabled);

        tile.Active = true;
        item.Refuses = true;
        var before = tile.Position;
        Press(0, 0);
        Move(100, 0);
        Release();
        Assert.Equal(3, item.Dropped.Count);
        Assert.Equal(before, tile.Position);
    }

    [Fact]
    public void An_item_that_is_dragged_when_the_window_loses_the_focus_is_dropped_on_nothing()
    {
        Tile("slot", Root, 300, 0);
        var item = Tile("item", Root, 0, 0, depth: 5).Add<Item>();
        Press(10, 0);
        Move(310, 0);
        Pointer.Run(new() { Focused = false });
        Release();
        Assert.Equal([null], item.Dropped);
    }
}
