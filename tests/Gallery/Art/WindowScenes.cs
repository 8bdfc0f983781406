namespace Willowgate.Gallery.Art;

/// The three studies of the art direction, put together from shared templates and real widgets.
static class WindowScenes
{
    [Scene("art-window", Seconds = .2f)]
    static void Window(SceneObject stage) => Show(stage, "ArtWindow");

    [Scene("art-login", Seconds = .2f)]
    static void Login(SceneObject stage) => Show(stage, "ArtLogin");

    [Scene("art-bag", Seconds = .2f)]
    static void Bag(SceneObject stage) => Show(stage, "ArtBag");

    static void Show(SceneObject stage, string name) => Assets.Load<Template>("Gallery/" + name)?.Clone(stage);
}
