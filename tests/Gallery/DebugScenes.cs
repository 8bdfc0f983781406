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

    [Scene("tools-pictures", World = true, Seconds = 1)]
    static void PictureTools(SceneObject stage)
    {
        var items = Assets.Load<Atlas>("Items")!;
        var scrolled = Tile(0, nameof(test_uv));
        scrolled.Own[0].Texture = items.Texture;
        scrolled.Owner.Add<test_uv>().xspeed = 0.5f;
        var shadow = Tile(1, nameof(ShadowScript));
        var keeper = shadow.Owner.Add<ShadowScript>();
        (keeper.t, keeper.cur_renderer) = (items.Texture, shadow);
        ShowSword(Tile(2, nameof(Tool_MagnifyGlass))).Add<Tool_MagnifyGlass>();
        ShowSword(Tile(3, nameof(ScaleTexcoord)));
        Fake.Move(Camera.Main!.WorldToScreen(stage.Child(nameof(Tool_MagnifyGlass))!.WorldPosition).AsVector2());

        SceneObject ShowSword(MeshRenderer tile)
        {
            var cut = tile.Owner.Add<ScaleTexcoord>();
            (cut.atlas, cut.picture) = (items, "sword");
            return tile.Owner;
        }

        MeshRenderer Tile(int place, string caption)
        {
            var camera = Camera.Main!;
            var owner = new SceneObject(caption, stage)
            {
                WorldPosition = camera.ViewToWorld(new(0.2f + 0.2f * place, 0.55f, 5)),
                WorldRotation = camera.Owner.WorldRotation,
                Scale = new(camera.Size / 2),
            };
            var label = new SceneObject("caption", UIRootInstrance.instance[UIAnchorEnum.Center]) { Position = new((place - 1.5f) * 384, -190, 0) };
            label.SetLayer(label.Parent!.Layer, whole: false);
            label.Add<Label>().Text = caption;
            var tile = owner.Add<MeshRenderer>();
            (tile.Mesh, tile.Shared) = (Mesh.Quad, [new Material(Look.Plain)]);
            return tile;
        }
    }

    [Scene("tools", Seconds = 1.1f)]
    static void Tools(SceneObject stage)
    {
        Icon(0, "Tool_Rotate").Add<Tool_Rotate>().angle = new(0, 0, 2);
        Icon(1, "Rotate").Add<Rotate>();
        Icon(2, "Tool_Floating").Add<Tool_Floating>().radius = 0.05f;
        Icon(3, "Tool_Shake").Add<Tool_Shake>().aspect = new(30, 30, 0);
        var curve = Icon(4, "HelperCurve").Add<HelperCurve>();
        curve.EndPoint = new(0, 200, 0);
        curve.axis = HelperCurve.AXIS.Z;
        curve.Speed = 0.5f;

        var box = new GridBox<string>(3, 2, 120, 70);
        box.SetEntryList("甲 乙 丙 丁 戊".Split(' '));
        box.Draw(new("box", stage) { Position = new(0, -250, 0) });
        GUIUtil.DrawLine(stage, new(-600, -120), new(600, -100), Vector4.One, 3);

        SceneObject Icon(int place, string caption)
        {
            var holder = new SceneObject(caption, stage) { Position = new((place - 2) * 260, 150, 0) };
            new SceneObject("caption", holder) { Position = new(0, -110, 0) }.Add<Label>().Text = caption;
            var icon = new SceneObject("icon", holder).Add<Sprite>();
            icon.Atlas = Assets.Load<Atlas>("Items");
            icon.Picture = "sword";
            icon.UseOwnSize();
            return icon.Owner;
        }
    }
}
