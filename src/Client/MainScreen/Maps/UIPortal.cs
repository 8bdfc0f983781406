namespace Willowgate;

/// <summary>The plate over a door, with the name of the map behind it. It is hidden under a control of the main screen, where it would look
/// like the control's caption, and on the hero's face and sign.</summary>
public sealed class UIPortal : Component
{
    const string Name = nameof(UIPortal), RootName = "Set [UIProtal]";
    const float Height = 2;

    [Field] Label label = null!;
    [Field] Sprite plate = null!;
    [Field] Panel panel = null!;

    int _testedVersion = -1;
    float _wantedAlpha = 1;

    /// <summary>Replaces the plates of the last map.</summary>
    public static void ShowAll()
    {
        SceneObject.Find(RootName)?.DestroyNow();
        var root = new SceneObject(RootName);
        foreach (var door in MapEntry.Doors(GameGlobalData.instance.mapData.m_mapID))
            Assets.Load<Template>("Maps/" + Name)?.Clone(root)
                .Get<UIPortal>()!.SetLabel(door.Name, Space.Raise(Define.CellToWorld(door.Cell), Height));
    }

    protected override void OnFrame()
    {
        if (_testedVersion != SignCovers.Version && Camera.Main is { } camera)
        {
            _testedVersion = SignCovers.Version;
            var size = new Vector2(plate.Width / 2f, plate.Height);
            _wantedAlpha = FaceArea.IsOnHero(Owner.ToWorld(new(0, -size.Y / 2, 0)), size, camera.Owner)
                || SignCovers.Cover(camera, Owner.WorldPosition, Owner.ToWorld(new(size.X, size.Y / 2, 0))) ? 0 : 1;
        }
        SignCovers.Fade(panel, _wantedAlpha);
    }

    public void SetLabel(string text, Vector3 position) => (label.Text, Owner.Position) = (text, position);
}
