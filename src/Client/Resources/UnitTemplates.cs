namespace Willowgate;

/// The one road from a template's name to a copy that stands below a unit.
static class UnitTemplates
{
    /// Windows lie in one folder; the templates of all others are named by their place.
    static string PathOf(ResourceType type, string name) => type == ResourceType.UIRes ? "UI/" + name : name;

    public static bool Exists(ResourceType type, string name) => Assets.Load<Template>(PathOf(type, name)) is not null;

    /// Null when there is no such template, which is in the log then, or when it must be fetched first: `downOver` tells
    /// once that is done.
    public static SceneObject? Place(ResourceType type, string name, SceneObject parent, Component unit, Action? downOver, int sex)
    {
        if (HotPatchManager.instance.IsNeedDownInGameAssets(name))
        {
            HotPatchManager.instance.DownLoad(name, () =>
            {
                if (unit.IsAlive)
                    downOver?.Invoke();
            });
            return null;
        }
        if (Assets.Load<Template>(PathOf(type, name))?.Clone(parent) is not { } instance)
            return null;
        instance.ResetPose();
        instance.Active = true;
        return instance;
    }
}
