namespace Willowgate.Gallery.Art;

/// The three studies of the art direction, put together from shared templates and real widgets.
static class WindowScenes
{
    [Scene("art-window", Seconds = .2f)]
    static void Window(SceneObject stage) => Show(stage, "ArtWindow");

    [Scene("art-dialog", Seconds = .2f)]
    static void Dialog(SceneObject stage) =>
        Assets.Load<Template>("Shared/Dialog")!.Clone(stage).Child("text")!.Get<Label>()!.Text = "背包已满，要先整理一下吗？\n未领取的奖励会寄到邮箱。";

    [Scene("art-login", Seconds = .2f)]
    static void Login(SceneObject stage) => Show(stage, "ArtLogin").Child("board/password")!.Get<TextField>()!.Focused = true;

    [Scene("art-bag", Seconds = .2f)]
    static void Bag(SceneObject stage)
    {
        var world = Make.At(stage, "world", 0, 0).Add<Image>();
        world.Texture = Assets.Load<Texture>("village");
        world.Width = 1920;
        world.Height = 1080;
        world.Depth = -1;
        var bag = Show(stage, "ArtBag");
        var stand = new SceneObject("stand", bag) { Position = new(-410, -156, -300), Angles = new(-9, 0, 0) };
        var hero = Put.Figure(stand, "people/warrior_man_1", 0, 0, animator: "people/blade");
        Put.Hang(hero, "weapon", "weapons/sabre");
        (hero.Angles, hero.Scale) = (new(0, 166, 0), new(141));
    }

    static SceneObject Show(SceneObject stage, string name) => Assets.Load<Template>("Gallery/" + name)!.Clone(stage);
}
