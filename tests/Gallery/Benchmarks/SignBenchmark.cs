namespace Willowgate.Gallery;

/// <summary>The cost of two hundred overhead signs, and of their figures' materials.</summary>
static class SignBenchmark
{
    const int Players = 140, Monsters = 60, Bodies = 100, Changed = 20, Frames = 120, SignLayer = 5;

    static readonly List<Panel> s_panels = [];

    [Benchmark("signs")]
    static void Measure(Bench bench)
    {
        Configure.LoadConfigure();
        var stage = Stage.Build(world: true);
        UnitScenes.Begin(Players);
        UIBind.Register();
        Define.MapFactorInit(1001);
        var units = Crowd(stage);
        while (units.Any(static unit => unit.mBind is null))
            App.Step();
        for (int i = 0; i < Frames; i++)
            App.Step();

        var (calls, quads) = Calls();
        Bench.Tell("letters, bars and marks over heads", quads, "");
        bench.Count("draw calls for all signs", calls, 12);
        bench.Count("signs rebuilt while no value changes", Rebuilt(static () => { }), 0);
        bench.Count($"signs drawn anew for {Changed} changed values", Rebuilt(() =>
        {
            for (int i = 0; i < Changed; i++)
                units[i * 7].ChangeStates((int)Property_Type.Hp, 40 + i, false);
        }), Changed);
        bench.Count("bytes for a frame in which all walk", Bench.Allocated(static () =>
        {
            for (int i = 0; i < Frames; i++)
                App.Step();
        }) / (double)Frames, 0);
        Bench.Tell("such a frame takes", Bench.Time(Frames, static () => App.Step()), "ms");
        bench.Count($"sets of materials that {Bodies} equal bodies wear in three surfaces", Materials(stage), 3);
    }

    /// <summary>They walk slowly enough to stay in view.</summary>
    static List<CharacterBase> Crowd(SceneObject stage)
    {
        List<CharacterBase> units = [];
        for (int i = 0; i < Players + Monsters; i++)
        {
            int x = i % 20 - 10, z = i / 20 - 5;
            MessageCharacterController unit;
            if (i < Players)
            {
                var player = UnitScenes.Player(stage, i + 1, x, z, i % 3 + 1, i % 2);
                (player.m_info.m_titleID, player.m_info.m_leagueName, player.m_info.m_vipLevel) = (i % 3, "青柳会", i % 8);
                unit = player;
            }
            else
            {
                unit = MonsterManager.instance.Create(i + 1,
                    new() { id = i + 1, monster_data_id = 2003, x = x * 100000, y = z * 100000, hp = 50, hpmax = 60 })!;
                unit.Owner.SetParent(stage);
            }
            unit.m_info.m_speed = 0.02f;
            unit.Move(new(x, 0, z), new(x + 5, 0, z), 0, 0, MoveOrWalkState.Walk);
            units.Add(unit);
        }
        return units;
    }

    /// <summary>As the camera that sees only signs would make them.</summary>
    static (int Calls, int Quads) Calls()
    {
        var eye = new SceneObject("signs", Camera.Main!.Owner).Add<Camera>();
        eye.CopyFrom(Camera.Main);
        eye.Mask = 1 << SignLayer;
        var calls = new DrawList();
        Signs.Fill(calls, new(eye, (float)Screen.Width / Screen.Height));
        eye.Owner.DestroyNow();
        int corners = 0;
        foreach (var call in calls.Calls)
            corners += call.Count;
        return (calls.Count, corners / 6);
    }

    /// <summary>How many signs a frame rebuilds after that action. The animated bars do not count: they have panels of their own.</summary>
    static int Rebuilt(Action happens)
    {
        s_panels.Clear();
        foreach (var panel in Panels.Signs)
            if (panel.Owner.Name == "Up")
                s_panels.Add(panel);
        int before = s_panels.Sum(Changes);
        happens();
        App.Step();
        return s_panels.Sum(Changes) - before;
    }

    static int Changes(Panel panel) => panel.Sheets.Sum(static sheet => sheet.Changes);

    static int Materials(SceneObject stage)
    {
        CharacterManager.instance.Clear();
        var worn = new HashSet<(Material, Material)>();
        var units = Enumerable.Range(1, Bodies).Select(id => UnitScenes.Player(stage, id, id % 10, id / 10, 1, 1)).ToArray();
        while (units.Any(static unit => unit.MeshController?.Owner.Below<Weapon>()?.resObj is null))
            App.Step();
        foreach (var surface in Enum.GetValues<Surface>())
            foreach (var unit in units)
            {
                var figure = unit.MeshController!;
                figure.SwitchMaterial(surface != Surface.Own, again: false, (int)surface);
                worn.Add((figure.Owner.Child("body")!.Get<MeshRenderer>()!.Shared[0], figure.Owner.Below<Weapon>()!.resObj!.Get<MeshRenderer>()!.Shared[0]));
            }
        return worn.Count;
    }
}
