namespace Willowgate;

/// The plate over a door, with the name of the map behind it.
public sealed class UIPortal : Component
{
    const string Name = nameof(UIPortal), RootName = "Set [UIProtal]";
    const float Height = 2;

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

    public void SetLabel(string text, Vector3 position) => (label.Text, Owner.Position) = (text, position);
}
