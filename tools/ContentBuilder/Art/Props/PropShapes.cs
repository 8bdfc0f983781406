namespace Willowgate.ContentBuilder.Art.Props;

/// <summary>Builds the mesh of a prop from its file.</summary>
static class PropShapes
{
    static readonly string[] s_settings = ["shape", "size", "seed", "long", "high", "tiers", "bays", "roof", "sign", "goods", "timber", "lamp"];

    static readonly Dictionary<string, Action<MeshBuilder, Recipe>> s_shapes = new()
    {
        ["tree"] = Plants.Tree, ["willow"] = Plants.Willow, ["pine"] = Plants.Pine, ["bamboo"] = Plants.Bamboo, ["dead.tree"] = Plants.DeadTree,
        ["bush"] = Plants.Bush, ["herbs"] = Plants.Herbs, ["log"] = Plants.Log, ["mushrooms"] = Plants.Mushrooms, ["crops"] = Plants.Crops,
        ["rocks"] = Stones.Boulders, ["cliff"] = Stones.Cliff, ["cave.mouth"] = Stones.CaveMouth, ["spikes"] = Stones.Spikes,
        ["grave"] = Stones.Grave, ["bones"] = Stones.Bones, ["ribs"] = Stones.Ribs,
        ["gate"] = Buildings.Gate, ["archway"] = Buildings.Archway, ["moon.gate"] = Buildings.MoonGate, ["wall"] = Buildings.Wall,
        ["pagoda"] = Buildings.Pagoda, ["pavilion"] = Buildings.Pavilion, ["house"] = Houses.House, ["tent"] = Houses.Tent,
        ["jars"] = Furniture.Jars, ["lamp.post"] = Furniture.LampPost, ["stone.lantern"] = Furniture.StoneLantern, ["fence"] = Furniture.Fence,
        ["banner"] = Furniture.Banner, ["rail"] = Furniture.Rail, ["brazier"] = Furniture.Brazier, ["campfire"] = Furniture.Campfire,
        ["well"] = Furniture.Well, ["censer"] = Furniture.Censer, ["table"] = Furniture.Table, ["lantern.string"] = Furniture.LanternString,
        ["signpost"] = Furniture.Signpost,
        ["stall"] = Trades.Stall, ["crates"] = Trades.Crates, ["cart"] = Trades.Cart, ["haystack"] = Trades.Haystack, ["forge"] = Trades.Forge,
        ["drying.rack"] = Trades.DryingRack, ["weapon.rack"] = Trades.WeaponRack, ["target"] = Trades.Target, ["drum"] = Trades.Drum,
        ["bridge"] = Timberwork.Bridge, ["pier"] = Timberwork.Pier, ["boat"] = Timberwork.Boat, ["stands"] = Timberwork.Stands,
        ["palisade"] = Timberwork.Palisade,
    };

    /// <summary>Shapes that use `seed` look different for each `variant`.</summary>
    public static MeshBuilder Make(Recipe recipe, Colours colours, float detail, int variant = 0)
    {
        recipe.Expect(word => s_settings.Contains(word) || colours.Has(word));
        string name = recipe.Word("shape", "");
        if (!s_shapes.TryGetValue(name, out var shape))
            throw new FormatException($"no shape is called '{name}'");
        var mesh = new MeshBuilder(colours.For(recipe), detail);
        shape(mesh, recipe.WithSeed(variant));
        float size = recipe.Number("size", 1);
        for (int i = 0; i < mesh.Vertices.Count; i++)
            mesh.Vertices[i] = mesh.Vertices[i] with { Place = mesh.Vertices[i].Place * size };
        return mesh;
    }
}
