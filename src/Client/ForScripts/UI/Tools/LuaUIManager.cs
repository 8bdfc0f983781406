namespace Willowgate;

/// <summary>Shows a template for a script, outside the window manager. The next one replaces it.</summary>
public sealed class LuaUIManager : GameUnitBase
{
    public static LuaUIManager instance => Viviri.SingletonRuntime.GetOrAdd<LuaUIManager>();

    public void OpenCreateUI(string name) =>
        InitResource(name, null, ResourceType.UIRes, parent: UIRootInstrance.instance[UIAnchorEnum.Center]);
}
