namespace Willowgate.ContentBuilder.Art.Figures;

/// The measures of a beast: they make it a wolf cub, a boar or a horse. `Long` is half the trunk, `Tall` the height of its middle,
/// `Speed` how fast it runs when its feet do not slide, in scene units a second; it walks half as fast.
sealed record Beast(string Kind, float Long, float Tall, float Thick, float Neck, float Snout, float Speed)
{
    public static readonly Beast Wolf = new("wolf", .36f, .42f, .17f, .14f, .20f, 2.6f), Horse = new("horse", .46f, .66f, .20f, .35f, .20f, 5);

    public bool IsHorse => Kind == "horse";
    public float Leg => Tall - .05f;

    public Stride Walk => IsHorse ? new(Speed / 2, .8f, .30f, .34f, .10f) : new(Speed / 2, .56f, .13f * Leg / .37f, .15f * Leg / .37f, .05f);
    public Stride Run => IsHorse ? new(Speed, .56f, .34f, .40f, .20f) : new(Speed, .44f, .15f * Leg / .37f, .17f * Leg / .37f, .09f);

    public static Beast Read(Recipe recipe)
    {
        var usual = recipe.Word("kind", "wolf") switch
        {
            "wolf" => Wolf,
            "horse" => Horse,
            var kind => throw new FormatException($"no kind of beast is called '{kind}'"),
        };
        return new(usual.Kind, recipe.Number("long", usual.Long), recipe.Number("tall", usual.Tall), recipe.Number("thick", usual.Thick),
            recipe.Number("neck", usual.Neck), recipe.Number("snout", usual.Snout), recipe.Number("speed", usual.Speed));
    }

    public Skeleton Skeleton()
    {
        Vector3 neck = IsHorse ? new(0, .04f, Long * .72f) : new(0, .085f, Long * .70f);
        var head = (IsHorse ? new Vector3(0, .10f + Neck, Long + .20f) : new Vector3(0, .17f, Long + .10f)) - neck;
        float side = Thick * .62f, fore = Long * .74f, down = -Leg * .5f;
        return new(("ground", "", default), ("root", "ground", new(0, Tall, 0)),
            ("neck", "root", neck), ("head", "neck", head), ("jaw", "head", IsHorse ? new(0, -.06f, .06f) : new(0, -.075f, .05f)),
            ("tail", "root", new(0, IsHorse ? .06f : .05f, -Long + .03f)),
            ("foreL", "root", new(side, -.03f, fore)), ("foreLowL", "foreL", new(0, down, .02f)),
            ("foreR", "root", new(-side, -.03f, fore)), ("foreLowR", "foreR", new(0, down, .02f)),
            ("hindL", "root", new(side, -.03f, -fore)), ("hindLowL", "hindL", new(0, down, -.035f)),
            ("hindR", "root", new(-side, -.03f, -fore)), ("hindLowR", "hindR", new(0, down, -.035f)),
            ("weapon", "head", new(0, -.05f, .20f)), ("hit", "root", new(0, .10f, Long * .6f)),
            ("top", "root", new(0, IsHorse ? .85f : .55f, Long * .5f)), ("saddle", "root", new(0, Thick + .05f, 0)));
    }
}
