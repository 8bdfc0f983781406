namespace Willowgate.ContentBuilder.Art.Figures;

/// Makes people of their texts: a build, part names and colours.
static class People
{
    static readonly Dictionary<string, Action<Figure>> s_parts = new()
    {
        ["armour"] = Bodies.Armour, ["robe"] = Bodies.Robe, ["tunic"] = Bodies.Tunic,
        ["bones"] = Bones.Skeleton, ["plate"] = Bones.Plate,
        ["cloak"] = Bodies.Cloak, ["sheath"] = Bodies.Sheath,
        ["beard"] = Heads.Beard, ["long.beard"] = Heads.LongBeard,
        ["short"] = Hair.Short, ["topknot"] = Hair.Topknot, ["bun"] = Hair.Bun, ["crown"] = Hair.Crown,
        ["long"] = Hair.Long, ["twin"] = Hair.Twin, ["tail"] = Hair.Tail, ["braid"] = Hair.Braid,
        ["band"] = Hats.Band, ["cap"] = Hats.Cap, ["helmet"] = Hats.Helmet, ["straw"] = Hats.Straw,
    };

    public static Figure Make(Recipe recipe, Colours colours, float detail)
    {
        recipe.Expect(word => word is "build" or "wears" or "right" or "left" || colours.Has(word));
        string build = recipe.Word("build", "man");
        var figure = new Figure(Skeleton.Person, colours.For(recipe), detail,
            Build.Known.TryGetValue(build, out var known) ? known : throw new FormatException($"no build is called '{build}'"));
        if (!recipe["wears"].Contains("bones"))
            Heads.Face(figure);
        foreach (string part in recipe["wears"])
            if (s_parts.TryGetValue(part, out var shape))
                shape(figure);
            else
                throw new FormatException($"no part is called '{part}'");
        Hold(figure, "weapon", recipe.Word("right", ""));
        Hold(figure, "offhand", recipe.Word("left", ""));
        return figure;
    }

    static void Hold(Figure figure, string hand, string what)
    {
        if (what == "")
            return;
        if (!Weapons.Shapes.TryGetValue(what, out var shape))
            throw new FormatException($"no weapon is called '{what}'");
        shape(figure.On(hand));
    }
}
