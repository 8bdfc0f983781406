namespace Willowgate;

/// The plate over a door, with the name of the map behind it.
public sealed class UIPortal : Component
{
    const string Name = nameof(UIPortal), RootName = "Set [UIProtal]";
    const float Height = 2;

    /// Half of the plate, in its own units.
    static readonly Vector3 s_halfSize = new(75, 21, 0);

    [Field] Label label = null!;

    /// Replaces the plates of the last map.
    public static void ShowAll()
    {
        SceneObject.Find(RootName)?.DestroyNow();
        var root = new SceneObject(RootName);
        foreach (var door in MapEntry.Doors(GameGlobalData.instance.mapData.m_mapID))
            Assets.Load<Template>("Maps/" + Name)?.Clone(root)
                .Get<UIPortal>()!.SetLabel(door.Name, Space.Raise(Define.CellToWorld(door.Cell), Height));
    }

    /// Under a control of the main screen it would look like the control's caption.
    protected override void OnFrame()
    {
        if (Camera.Main is not { } camera)
            return;
        var middle = camera.WorldToScreen(Owner.WorldPosition).AsVector2();
        var corner = camera.WorldToScreen(Owner.ToWorld(s_halfSize)).AsVector2();
        Owner.Get<Panel>()!.Alpha = SignCovers.Overlap(middle, Vector2.Abs(corner - middle)) ? 0 : 1;
    }

    public void SetLabel(string text, Vector3 position) => (label.Text, Owner.Position) = (text, position);
}
