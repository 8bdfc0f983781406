namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>Makes people from their recipes: a build, part names and colours.</summary>
static class People
{
    static readonly Dictionary<string, Action<Figure>> s_parts = new()
    {
        ["armour"] = Bodies.Armour, ["robe"] = Bodies.Robe, ["tunic"] = Bodies.Tunic,
        ["skeleton"] = UndeadBodies.Skeleton, ["plate"] = UndeadBodies.Plate, ["dummy"] = Dummies.Dummy,
        ["cloak"] = Accessories.Cloak, ["sheath"] = Accessories.Sheath, ["fur"] = Accessories.Fur, ["shawl"] = Accessories.Shawl, ["stole"] = Accessories.Stole,
        ["ribbon"] = Accessories.Ribbon,
        ["beard"] = Heads.Beard, ["long.beard"] = Heads.LongBeard,
        ["short"] = Hair.Short, ["topknot"] = Hair.Topknot, ["bun"] = Hair.Bun, ["crown"] = Hair.Crown,
        ["long"] = Hair.Long, ["twin"] = Hair.Twin, ["tail"] = Hair.Tail, ["braid"] = Hair.Braid,
        ["band"] = Hats.Band, ["cap"] = Hats.Cap, ["helmet"] = Hats.Helmet, ["straw"] = Hats.Straw, ["circlet"] = Hats.Circlet, ["plumes"] = Hats.Plumes,
        ["lotus"] = Hats.Lotus,
    };

    /// <summary>The set of clips: as the recipe says, else by what the right hand holds.</summary>
    public static Grip GripOf(Recipe recipe) =>
        recipe["moves"] is [var moves, ..]
            ? Enum.TryParse(moves, true, out Grip grip) ? grip : throw new FormatException($"no moves are called '{moves}'")
        : recipe.Word("right", "") switch
        {
            "" => Grip.Empty,
            "spear" or "cane" => Grip.Pole,
            _ => Grip.Blade,
        };

    /// <summary>The levels of detail of one person may share a palette.</summary>
    public static Figure Make(Recipe recipe, Colours colours, float detail, Palette? palette = null)
    {
        recipe.Expect(word => word is "build" or "wears" or "right" or "left" or "moves" or "speed" || colours.Has(word));
        string build = recipe.Word("build", "man");
        var figure = new Figure(Skeleton.Person, palette ?? colours.For(recipe), detail,
            Stature.Known.TryGetValue(build, out var known) ? known : throw new FormatException($"no build is called '{build}'"));
        if (figure.Stature.HasFace)
            Heads.Face(figure);
        foreach (string part in recipe["wears"])
            if (s_parts.TryGetValue(part, out var shape))
                shape(figure);
            else
                throw new FormatException($"no part is called '{part}'");
        foreach (var (hand, joint) in (ReadOnlySpan<(string, string)>)[("right", "weapon"), ("left", "offhand")])
            if (recipe[hand] is [var what, ..])
                Weapons.Shape(what)(figure.On(joint));
        return figure;
    }
}
