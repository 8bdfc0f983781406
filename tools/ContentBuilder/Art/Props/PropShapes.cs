namespace Willowgate.ContentBuilder.Art.Props;

/// Makes trees, buildings and things of their texts.
static class PropShapes
{
    static readonly Dictionary<string, Action<MeshBuilder, Recipe>> s_shapes = new()
    {
        ["tree"] = Plants.Tree, ["willow"] = Plants.Willow, ["bush"] = Plants.Bush, ["rocks"] = Plants.Rocks, ["herbs"] = Plants.Herbs,
        ["gate"] = Buildings.Gate, ["house"] = Buildings.House, ["pagoda"] = Buildings.Pagoda, ["wall"] = Buildings.Wall,
        ["stall"] = Things.Stall, ["jars"] = Things.Jars, ["lamp.post"] = Things.LampPost, ["fence"] = Things.Fence,
        ["banner"] = Things.Banner, ["rail"] = Things.Rail,
    };

    /// Grown things look different for each `variant`.
    public static MeshBuilder Make(Recipe recipe, Colours colours, float detail, int variant = 0)
    {
        recipe.Expect(word => word is "shape" or "size" or "seed" or "long" or "tiers" || colours.Has(word));
        string name = recipe.Word("shape", "");
        if (!s_shapes.TryGetValue(name, out var shape))
            throw new FormatException($"no shape is called '{name}'");
        var clay = new MeshBuilder(colours.For(recipe), detail);
        shape(clay, recipe.Grown(variant));
        float size = recipe.Number("size", 1);
        for (int i = 0; i < clay.Vertices.Count; i++)
            clay.Vertices[i] = clay.Vertices[i] with { Place = clay.Vertices[i].Place * size };
        return clay;
    }
}
