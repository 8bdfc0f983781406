namespace Willowgate.Gallery.Art;

static class WindowScenes
{
    [Scene("art-window", Seconds = .2f)]
    static void Window(SceneObject stage) => Assets.Load<Template>("Gallery/ArtWindow")?.Clone(stage);
}
