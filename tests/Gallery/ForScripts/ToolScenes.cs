namespace Willowgate.Gallery;

static class ToolScenes
{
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
            (tile.Mesh, tile.Shared) = (Mesh.Quad, [new Material(MaterialKind.Plain)]);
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

    /// <summary>From behind and above, as in cutscenes, where y is up.</summary>
    [Scene("side camera", World = true)]
    static void SideCamera(SceneObject stage)
    {
        var figure = Put.Figure(stage, "people/warrior_man_1", 0, 0, animator: "people/blade");
        figure.Angles = default;
        figure.Add<Tool_CameraFlow>();
        Camera.Main!.Owner.Add<ControllingCameraAspectScript>();
    }

    /// <summary>Two rows of tiles that must look alike: single meshes, and the same baked into one.</summary>
    [Scene("combined meshes", World = true)]
    static void CombinedMeshes(SceneObject stage)
    {
        var single = new SceneObject("single", stage) { Position = new(-1, 0.1f, -0.7f), Angles = new(90, 0, 0) };
        for (int i = 0; i < 3; i++)
        {
            var texture = new Texture(1, 2) { Filter = Filter.Point };
            texture.SetPixels([(byte)(120 * i), 0, 0, 255, 0, 255, (byte)(120 * i), 255]);
            var tile = new SceneObject("tile", single) { Position = new(1.1f * i, 0, 0) }.Add<MeshRenderer>();
            (tile.Mesh, tile.Shared) = (Mesh.Quad, [new Material { Texture = texture }]);
        }
        var baked = single.Clone(stage);
        baked.Active = false;
        baked.Position += new Vector3(0, 0, 1.4f);
        baked.Add<CombineMesh>().comGo = baked;
        baked.Active = true;
        _ = UIRootInstrance.instance;
        Viviri.ShowPfs = true;
    }

    /// <summary>The left wall has two figures behind it, the right one none.</summary>
    [Scene("see-through", World = true, Seconds = 1.2f)]
    static void SeeThrough(SceneObject stage)
    {
        foreach (int x in (int[])[-4, 4])
        {
            var wall = new SceneObject("wall", stage) { Position = Space.Raise(Put.Cell(x, 1), 0.8f) };
            var face = new SceneObject("face", wall) { Scale = new(2.6f, 1.6f, 1) };
            face.Add<FaceCamera>();
            var renderer = face.Add<MeshRenderer>();
            (renderer.Mesh, renderer.Shared) = (Mesh.Quad, [new(MaterialKind.Flat) { Color = Maths.Color("#B8604A") }]);
            var volume = wall.Add<Box>();
            volume.Size = new(2.6f, 4, 4);
            var building = wall.Add<BuildTransparency>();
            (building.m_collider, building.m_go) = ([volume], [face]);
        }
        foreach (int x in (int[])[-5, -3])
            Put.Figure(stage, "people/villager", x, 0).Add<Capsule>();
    }

    [Scene("client-pet")]
    static void ClientPet(Driver game)
    {
        game.Enter(SampleRole.Taoist);
        var at = Driver.Hero.At;
        var pet = GameUnitCreater.CreateGameUnit<PetCharacterController>();
        pet.m_info.SetInfo(new gs2c_look_info_pet
        {
            id = 77, data_id = 40003, master_id = Driver.Hero.m_info.m_ID, name = "镇山灵獒", hp = 1, hp_max = 1
        });
        pet.m_info.m_pos = new(at.X + 3, 0, at.Z);
        pet.SetGrow();
        game.Until(() => pet.m_info.m_pos.X == at.X + 1);
        var place = pet.m_info.m_pos;
        game.Push(new gs2c_look_info_monster { id = 78, monster_data_id = 2002, hp = 9, hpmax = 9 });
        game.Wait(0.1);
        MonsterManager.instance.Find(78)!.Teleport(place + Vector3.UnitX);
        pet.TrackMonster();
        pet.OnSkill();
    }

    [Scene("task-open")]
    static void Rebirth(Driver game)
    {
        game.Enter(SampleRole.Warrior);
        game.Open<UITaskOpen>();
    }
}
