namespace Willowgate.ContentBuilder.Art.Figures;

/// <summary>The proportions of a four-legged figure: they make it a wolf cub, a boar or a horse. `Long` is half the trunk, `Tall` the height of its middle,
/// `Speed` how fast it runs when its feet do not slide, in scene units a second; it walks half as fast. `Ears` is their size, 1 for a wolf's.</summary>
sealed record Beast(string Kind, float Long, float Tall, float Thick, float Neck, float Snout, float Speed, float Ears = 1)
{
    public static readonly Beast Wolf = new("wolf", .36f, .42f, .17f, .14f, .20f, 2.6f), Horse = new("horse", .46f, .66f, .20f, .35f, .20f, 6);

    // Fawns and young kirins are small, with large heads.
    static readonly Beast[] s_kinds =
        [Wolf, Horse, new("deer", .21f, .38f, .105f, .20f, .10f, 3.5f), new("kirin", .25f, .35f, .125f, .17f, .10f, 3.5f)];

    /// <summary>It carries people.</summary>
    public bool IsHorse => Kind == "horse";
    public bool HasHooves => Kind != "wolf";
    public float Leg => Tall - .05f;

    /// <summary>The height of its foot joints above the ground.</summary>
    public const float Sole = .04f;

    /// <summary>The end of a fore or hind leg, seen from its middle joint.</summary>
    public Vector3 Foot(bool fore) => new(0, .02f - Leg * .5f, fore ? -.02f : .035f);

    public Stride Walk => Step(Speed / 2, .56f, .22f, .22f, IsHorse ? .10f : .05f, .5f);
    public Stride Run => Step(Speed, .44f, .22f, .24f, IsHorse ? .20f : .09f, .26f);

    /// <summary>As far as the legs reach; slow beasts take shorter steps, so that no foot stands longer than its share of the cycle.</summary>
    Stride Step(float speed, float seconds, float front, float back, float lift, float longest)
    {
        float size = MathF.Min(Leg / Horse.Leg, longest * speed * seconds / (front + back));
        return new(speed, seconds, front * size, back * size, lift);
    }

    public static Beast Read(Recipe recipe)
    {
        string kind = recipe.Word("kind", Wolf.Kind);
        var usual = Array.Find(s_kinds, known => known.Kind == kind) ?? throw new FormatException($"no kind of beast is called '{kind}'");
        return new(usual.Kind, recipe.Number("long", usual.Long), recipe.Number("tall", usual.Tall), recipe.Number("thick", usual.Thick),
            recipe.Number("neck", usual.Neck), recipe.Number("snout", usual.Snout), recipe.Number("speed", usual.Speed),
            recipe.Number("ears", usual.Ears));
    }

    public Skeleton Skeleton()
    {
        var (neck, head) = Kind switch
        {
            "wolf" => (new Vector3(0, .085f, Long * .70f), new Vector3(0, .17f, Long + .10f)),
            "horse" => (new(0, .04f, Long * .72f), new(0, .10f + Neck, Long + .20f)),
            _ => (new(0, Thick * .3f, Long * .74f), new(0, .08f + Neck, Long + .08f)),
        };
        float side = Thick * .62f, fore = Long * .74f, down = -Leg * .5f;
        return new(("ground", "", default), ("root", "ground", new(0, Tall, 0)),
            ("neck", "root", neck), ("head", "neck", head - neck), ("jaw", "head", IsHorse ? new(0, -.06f, .06f) : new(0, -.075f, .05f)),
            ("tail", "root", new(0, IsHorse ? .06f : .05f, -Long + .03f)),
            ("foreL", "root", new(side, -.03f, fore)), ("foreLowL", "foreL", new(0, down, .02f)),
            ("foreR", "root", new(-side, -.03f, fore)), ("foreLowR", "foreR", new(0, down, .02f)),
            ("hindL", "root", new(side, -.03f, -fore)), ("hindLowL", "hindL", new(0, down, -.035f)),
            ("hindR", "root", new(-side, -.03f, -fore)), ("hindLowR", "hindR", new(0, down, -.035f)),
            ("weapon", "head", new(0, -.05f, .20f)), ("hit", "root", new(0, .10f, Long * .6f)),
            ("top", "root", new(0, IsHorse ? .85f : .55f, Long * .5f)), ("saddle", "root", new(0, Thick + .05f, 0)));
    }
}
