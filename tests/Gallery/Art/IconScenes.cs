namespace Willowgate.Gallery.Art;

/// <summary>All icons on their quality backgrounds.</summary>
static class IconScenes
{
    // The sizes in which the game shows them.
    static readonly int[] s_sizes = [104, 64, 40];

    [Scene("icons", Seconds = .1f)]
    static void Icons(SceneObject stage)
    {
        stage = Page(stage);
        Atlas items = Assets.Load<Atlas>("Items")!, skills = Assets.Load<Atlas>("Skills")!;
        string[] shapes = [.. items.Pictures.Select(picture => picture.Name).Where(name => !IsGraded(name))];
        float top = 530;
        foreach (int size in s_sizes)
        {
            top = Rows(stage, items, shapes, size, top);
            top = Rows(stage, skills, [.. skills.Pictures.Select(picture => picture.Name)], size, top) - 8;
        }
    }

    [Scene("icons by quality", Seconds = .1f)]
    static void Grades(SceneObject stage)
    {
        var items = Assets.Load<Atlas>("Items")!;
        Rows(Page(stage), items, [.. items.Pictures.Select(picture => picture.Name).Where(IsGraded)], 84, 530);
    }

    /// <summary>Fills the screen, and scrolls.</summary>
    static SceneObject Page(SceneObject stage)
    {
        var page = Make.At(stage, "page", 0, 0);
        var panel = page.Add<Panel>();
        (panel.Depth, panel.Clip, panel.ClipRect) = (1, Clip.Cut, new(0, 0, 1920, 1080));
        page.Add<Box>();
        page.Add<ScrollView>();
        return page;
    }

    static bool IsGraded(string name) => char.IsDigit(name[^1]);

    /// <summary>Returns where the next row begins.</summary>
    static float Rows(SceneObject stage, Atlas atlas, string[] names, int size, float top)
    {
        float pitch = size * 1.06f;
        int line = (int)(1880 / pitch);
        for (int i = 0; i < names.Length; i++)
            Cell(stage, atlas, names[i], (i % line + .5f) * pitch - 940, top - (i / line + .5f) * pitch, size, i);
        return top - (names.Length + line - 1) / line * pitch;
    }

    static void Cell(SceneObject stage, Atlas atlas, string name, float x, float y, int size, int number)
    {
        bool skill = atlas.Name == "Skills";
        int grade = IsGraded(name) ? name[^1] - '1' : number % 7;
        var ground = Make.Picture(stage, skill ? "round" : "quality" + grade, x, y, size, size);
        ground.Form = SpriteForm.Simple;
        var icon = Make.At(ground.Owner, name, 0, 0).Add<Sprite>();
        (icon.Atlas, icon.Picture, icon.Depth) = (atlas, atlas.Find($"{name}.{grade + 1}")?.Name ?? name, 1);
        icon.Width = icon.Height = (int)(size * (skill ? .83f : .92f));
    }
}
