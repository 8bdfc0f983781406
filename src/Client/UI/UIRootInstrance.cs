namespace Willowgate;

/// The root below which every window hangs, with the nine points to which windows are fastened.
public sealed class UIRootInstrance : MonoSingleInstanceDontDestroy<UIRootInstrance>
{
    const string AnchorPath = "Camera/Anchor/Panel";

    readonly SceneObject?[] _anchors = new SceneObject?[9];

    public SceneObject Root { get; private set; } = null!;

    protected override void OnCreated()
    {
        base.OnCreated();
        Root = SceneObject.Find("UI Root") ?? new SceneObject("UI Root") { Layer = 5 };
        Root.Persistent = true;
        foreach (var anchor in Enum.GetValues<UIAnchorEnum>())
            _anchors[(int)anchor] = Root.Child($"{AnchorPath}/Anchor({anchor})");
    }

    public void JoinPanel(SceneObject go, UIAnchorEnum anchor) => go.SetParent(_anchors[(int)anchor] ?? Root);
}
