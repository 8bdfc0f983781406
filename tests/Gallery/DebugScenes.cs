namespace Willowgate.Gallery;

static class DebugScenes
{
    [Scene("debug-overlay")]
    static void Overlay(Driver game)
    {
        game.Enter();
        game.Open<UIGMPanel>();
        game.Open<UIDebugView>();
    }

    [Scene("debug-notes")]
    static void Notes(SceneObject stage)
    {
        DebugHelper.Log(DebugTypeEnum.ResourseLog, "UI/UIMain loaded");
        UIManager.instance.OpenUI<DebugWindows>();
    }
}
