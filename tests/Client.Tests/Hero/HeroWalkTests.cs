using System.Globalization;
using System.Numerics;
using Willowgate.PracticeServer;

namespace Willowgate.Tests.Hero;

/// <summary>The hero walks through the town, and the practice server validates each step.</summary>
public sealed class HeroWalkTests : WithServer
{
    const int Refusal = gs2c_player_sync_pos.Id;
    const long Role = 7;

    /// <summary>Bytes of a step's message and of the place in it.</summary>
    const int Message = 160;

    static readonly Cell s_start = new(50, 50);

    readonly MapGrid _town;
    readonly Func<int, Cell, bool> _free = Ground.IsFree;
    MainCharacterController _hero = null!;

    public HeroWalkTests() : base(new MovementFeature())
    {
        GameGlobalData.instance.mapData.m_mapID = 1001;
        _town = MapGridFile.Read(File.ReadAllBytes(Path.Combine(FileHost.Content, "Maps2D", "MapObstruct", "1001.bytes")));
        MapControl.Instance.Use(_town);
        Ground.IsFree = (_, cell) => _town.IsFree(cell.X, cell.Z);
        Assert.True(Result(FakeLogin.Reach(1)));
        WinMain.C_LocalTimeMs = 1_700_000_000_000;
        Server.Invoke(() =>
        {
            Server.Sessions[^1].Role = Role;
            Server.Sessions[^1].Of<RoleLocation>().Arrive(1001, s_start);
        });
        Make();
    }

    void Make()
    {
        var record = GameGlobalData.instance.playerData.m_info;
        record.m_ID = Role;
        record.m_HP = 100;
        record.m_speed = 4;
        record.m_pos = new(s_start.X, 0, s_start.Z);
        _hero = GameUnitCreater.CreateGameUnit<MainCharacterController>();
        _hero.Owner.Add<MainCharacter>();
        _hero.OnInit();
        IHeroUnit.Current = new HeroUnit();
    }

    protected override void Stop()
    {
        base.Stop();
        Ground.IsFree = _free;
    }

    /// <summary>The hero's cell according to the server.</summary>
    Cell ServersCell()
    {
        var cell = s_start;
        Server.Invoke(() => cell = Server.Sessions[^1].Of<RoleLocation>().At);
        return cell;
    }

    [Theory]
    [InlineData(20)]
    [InlineData(30)]
    [InlineData(60)]
    public void No_step_of_a_long_walk_is_refused(int rate)
    {
        var random = new Random(rate);
        for (int turn = 0; turn < 600; turn++)
        {
            var way = Direction.All[random.Next(8)];
            switch (random.Next(7))
            {
                case 0 or 1 or 2:
                    _hero.MoveState(random.Next(3) == 0 ? MoveOrWalkState.Walk : MoveOrWalkState.Run);
                    _hero.Move(way.Vector);
                    break;
                case 3: _hero.Press(way.Vector); break;
                case 4: _hero.OnHit(0); break;
                case 5:
                    _hero.Stop(-1, -1);
                    AutoRealize.instance.WalkTo(new(1001, FreeCell(random)));
                    break;
                default: _hero.Stop(-1, -1); break;
            }
            for (int frame = 0; frame < rate; frame++)
            {
                App.Step(1.0 / rate);
                Assert.True(_town.IsFree(_hero.At.X, _hero.At.Z));
            }
            if (_hero.Next is null)
                AssertServerAgrees();
        }
        AutoRealize.instance.StopFindWay(false);
        _hero.Stop(-1, -1);
        for (int frame = 0; frame < rate; frame++)
            App.Step(1.0 / rate);
        Assert.Null(_hero.Next);
        Assert.Equal(Define.CellToWorld(_hero.At), _hero.Owner.Position);
        AssertServerAgrees();
        Assert.Null(Lines.Find(static line => line.Contains("refused", StringComparison.Ordinal)));
        Assert.True(Server.Record.Count(c2gs_player_move.Id) > 500);
        Assert.Equal(0, Server.Record.Count(Refusal));
    }

    /// <summary>Waits without a frame, so that the hero stays where he is. Equal cells do not end the wait: he may have crossed his cell before.</summary>
    void AssertServerAgrees()
    {
        IFrameLink link = null!;
        Server.Invoke(() => link = Server.Sessions[^1].Link);
        Assert.True(SpinWait.SpinUntil(() => link.FramesReceived >= GatewayClient.Inst.Link!.FramesSent, TimeSpan.FromMinutes(1)));
        Assert.Equal(_hero.At, ServersCell());
    }

    Cell FreeCell(Random random)
    {
        while (true)
            if (new Cell(random.Next(_town.Width), random.Next(_town.Height)) is var cell && _town.IsFree(cell.X, cell.Z))
                return cell;
    }

    /// <summary>An empty map.</summary>
    static void Open(int columns, int rows = 3)
    {
        MapControl.Instance.Use(MapGrid.Of([.. Enumerable.Repeat(new string('.', columns), rows)]));
        Ground.IsFree = static (_, _) => true;
    }

    [Fact]
    public void A_hundred_cells_take_the_same_time_at_every_rate()
    {
        Open(160);
        double Needs(int rate)
        {
            _hero.PlaceAt(new(10, 1));
            App.Step(0.001);
            _hero.MoveState(MoveOrWalkState.Run);
            _hero.Move(Vector3.UnitX);
            double time = 0;
            while (_hero.At.X < 110)
            {
                App.Step(1.0 / rate);
                time += _hero.Next is null ? 0 : 1.0 / rate;
                Assert.True(Clock.Time < 200, "He does not get there.");
            }
            _hero.Stop(-1, -1);
            while (_hero.Next is not null)
                App.Step();
            return time;
        }
        double exact = 100 * 0.48 / 4;
        foreach (int rate in (int[])[20, 30, 60])
            Assert.InRange(Needs(rate), exact - 1e-3, exact + 1.001 / rate);
    }

    static void Run(double seconds)
    {
        for (int i = 0; i < Math.Round(seconds * 60); i++)
            App.Step(1 / 60.0);
    }

    static void AddJoystick() => Assets.Load<Template>("UI/run_Control")!.Clone(UIRootInstrance.instance[UIAnchorEnum.BottomLeft]);

    [Fact]
    public void After_a_correction_the_hero_keeps_running_while_a_key_is_held()
    {
        Open(160, 60);
        AddJoystick();
        Fake.Hold(Key.Right, true);
        Run(0.5);
        Cell corrected = new(100, 20);
        var correction = new gs2c_player_sync_pos { player_id = Role, pos_x = corrected.X * 100000, pos_y = corrected.Z * 100000 };
        MessageRoutes.All.First(route => route.Id == correction.MessageId).Handle(correction);
        Assert.Equal(corrected, _hero.At);
        Run(1.2);
        Assert.Equal(corrected.Z, _hero.At.Z);
        Assert.InRange(_hero.At.X, 104, 110);
    }

    /// <summary>The hero starts on 50,50. A number waits that many seconds.</summary>
    [Theory]
    [InlineData("push 0.1 teleport", 30, 40)]
    [InlineData("push teleport", 30, 40)]
    [InlineData("push hit", 47, 50)]
    [InlineData("push 0.05 stop", 47, 50)]
    [InlineData("push run stop", 47, 50)]
    [InlineData("push die revive", 47, 50)]
    [InlineData("run 0.05 hit push stop", 47, 50)]
    [InlineData("run 0.05 hit die 0.1 revive", 51, 50)]
    public void The_hero_ends_on_the_servers_last_cell_with_no_flinch_pending(string story, int x, int z)
    {
        Open(160, 60);
        foreach (string word in story.Split(' '))
            switch (word)
            {
                case "push": _hero.OnPushMove(0, new(47, 0, 50), 0, default); break;
                case "teleport": _hero.Teleport(new(30, 0, 40)); break;
                case "hit": _hero.OnHit(0); break;
                case "run": _hero.Move(Vector3.UnitX); break;
                case "stop": _hero.Stop(-1, -1); break;
                case "die": _hero.OnDead(0); break;
                case "revive": _hero.ResetAlive(); break;
                default: Run(double.Parse(word, CultureInfo.InvariantCulture)); break;
            }
        Run(1);
        Assert.Equal((new(x, z), Define.CellToWorld(new Cell(x, z))), (_hero.At, _hero.Owner.Position));

        _hero.Move(Vector3.UnitX);
        Run(0.4);
        Assert.True(_hero.FsmMachine.Is(CharacterStateType.MOVE_STATE));
    }

    [Theory]
    [InlineData(47, 55, 0)]
    [InlineData(0, 0, 90)]      // no caster: back to where he stood
    public void A_pushed_hero_faces_the_caster(int casterX, int casterZ, float yaw)
    {
        _hero.Face(Direction.Of(EightDirection.Left), atOnce: true);
        _hero.OnPushMove(0, new(47, 0, 50), 0, new(casterX, 0, casterZ));
        Run(1);
        Assert.Equal(yaw, _hero.Owner.Angles.Y, 0.1);
    }

    [Fact]
    public void A_stop_during_a_cast_releases_the_stick()
    {
        _hero.Move(Vector3.UnitX);
        _hero.FsmMachine.NextState(new HeroPoseState(CharacterStateType.SKILL_STATE, Pose.Cast(1), 0.5f, allowsActions: false));
        Run(0.1);
        _hero.Stop(-1, -1);
        Run(0.1);
        Assert.True(_hero.FsmMachine.Is(CharacterStateType.SKILL_STATE));
        Run(1);
        Assert.Equal(s_start, _hero.At);
    }

    [Fact]
    public void Fear_outlasts_a_teleport()
    {
        _hero.SwitchState(GameDefaultSet.fear);
        _hero.Teleport(new(52, 0, 50));
        Run(0.1);
        Assert.NotNull(_hero.Next);
    }

    [Theory]
    [InlineData("", "arrived")]
    [InlineData("before the start", "broken")]
    [InlineData("by the joystick's end", "broken")]
    public void A_task_route_reports_its_end_once(string interruption, string expected)
    {
        Open(160, 60);
        AddJoystick();
        new SceneObject("clock").Add<World.TaskClock>();
        Cell goal = new(58, 50);
        List<string> ends = [];
        TaskAutoRoute.instance.AutoRoute(new(1001, goal), () => ends.Add("broken"), () => ends.Add("arrived"));
        if (interruption == "before the start")
            AutoRealize.instance.StopFindWay(false);
        Run(0.4);
        if (interruption == "by the joystick's end")
            UIEventManager.instance.OnEvent(UIEventEnum.ControlKeyEnd);
        Run(2);
        Assert.Equal([expected], ends);
        Assert.Equal(expected == "arrived", _hero.At == goal);
    }

    [Fact]
    public void Entering_and_leaving_a_safe_area_shows_one_tip_each()
    {
        List<string> tips = [];
        SafeAreas.SetSafeAreaInfo();
        _hero.PlaceAt(new(0, 0));
        UIEventManager.instance.AddEvent<string>(UIEventEnum.NewMessage, tips.Add);
        foreach (var cell in (Cell[])[s_start, new(s_start.X + 1, s_start.Z), new(0, 0)])
            _hero.PlaceAt(cell);
        UIEventManager.instance.RemoveEvent<string>(UIEventEnum.NewMessage, tips.Add);
        Assert.Equal(["进入安全区", "离开安全区"], tips);
    }

    [Theory]
    [InlineData(false, true)]
    [InlineData(true, false)]
    public void A_press_at_the_side_of_the_screen_walks_by_mouse_but_not_by_finger(bool isFinger, bool walks)
    {
        Open(160, 60);
        AddJoystick();
        var camera = new SceneObject("camera") { Tag = "MainCamera", Position = _hero.Owner.Position + new Vector3(0, 5, -5) }.Add<Camera>();
        camera.Owner.LookAt(_hero.Owner.Position);
        _ = ClickCheck.instance;
        Run(0.1);
        Vector2 side = new(Screen.Width * 0.95f, Screen.Height * 0.5f);
        if (isFinger)
            Fake.Finger(1, side);
        else
            Fake.Press(side);
        Run(1);
        Assert.Equal(walks, _hero.At != s_start);
    }

    [Theory]
    [InlineData(3, 20)]
    [InlineData(1, 12)]     // there is no room beside him
    public void The_hero_sidesteps_a_blocking_player(int rows, int reaches)
    {
        Open(160, rows);
        Cell other = new(13, rows / 2);
        _hero.PlaceAt(new(10, rows / 2));
        PlayerManager.instance.Create(8, new() { id = 8, name = "", leaguename = "", hp = 1, hpmax = 1, x = other.X * 100000, y = other.Z * 100000 });
        _hero.MoveState(MoveOrWalkState.Run);
        _hero.Move(Vector3.UnitX);
        for (int i = 0; i < 100 && _hero.At.X < 20; i++)
        {
            App.Step(0.02);
            Assert.NotEqual(other, _hero.At);
        }
        CharacterManager.instance.Clear();
        Assert.Equal(reaches, _hero.At.X);
    }

    [Fact]
    public void The_hero_shows_through_scenery_and_monsters()
    {
        const int Monster = 8, Wolf = 2003, WideBoss = 80014, NarrowBoss = 30009;
        MapControl.Instance.Use(MapGrid.Of("....~~~~"));
        Surface Seen()
        {
            App.Step(0.1);
            return ((PlayerMeshControl)_hero.MeshController!).Surface;
        }
        _hero.PlaceAt(new(1, 0));
        Assert.Equal(Surface.Own, Seen());
        _hero.PlaceAt(new(6, 0));
        Assert.Equal(Surface.SeeThrough, Seen());
        foreach (var (row, x, z, seen) in new[]
        {
            (Wolf, 6, 0, Surface.Outline), (Wolf, 6, 1, Surface.SeeThrough),
            (WideBoss, 5, 1, Surface.Outline), (NarrowBoss, 5, 1, Surface.SeeThrough),
            (WideBoss, 6, 2, Surface.Outline), (WideBoss, 5, 2, Surface.SeeThrough), (WideBoss, 5, 0, Surface.SeeThrough),
            (WideBoss, 6, -1, Surface.Outline), (NarrowBoss, 6, -1, Surface.SeeThrough),
            (WideBoss, 5, -1, Surface.SeeThrough),
        })
        {
            MonsterManager.instance.Create(Monster,
                new() { id = Monster, monster_data_id = row, x = x * 100000, y = z * 100000, hp = 1, hpmax = 1 });
            Assert.Equal((row, x, z, seen), (row, x, z, Seen()));
            if (x == 5 && z <= 0)
            {
                // It covers him when it turns to him.
                MonsterManager.instance.All.Single().Face(new(6, 0, 0));
                Assert.Equal(Surface.Outline, Seen());
            }
            // It is gone, the tree is not.
            CharacterManager.instance.DelCharacterUnit(Monster);
            Assert.Equal(Surface.SeeThrough, Seen());
        }
    }

    [Fact]
    public void Arrow_keys_steer_unless_a_text_field_has_the_focus()
    {
        var root = UIRootInstrance.instance;
        AddJoystick();
        var field = new SceneObject("field", root[UIAnchorEnum.Center]).Add<TextField>();
        void Hold(double seconds)
        {
            Fake.Hold(Key.Right, true);
            for (; seconds > 0; seconds -= 0.05)
                App.Step(0.05);
            Fake.Hold(Key.Right, false);
            for (int i = 0; i < 10; i++)
                App.Step(0.05);
        }
        App.Step();
        field.Focused = true;
        Hold(0.5);
        Assert.Equal(s_start, _hero.At);
        field.Focused = false;
        Hold(0.5);
        Assert.InRange(_hero.At.X, s_start.X + 3, s_start.X + 6);
        Assert.Equal(s_start.Z, _hero.At.Z);
        Assert.Null(_hero.Next);
    }

    [Theory]
    [InlineData(0, 6, 6, true)]
    [InlineData(0, 0, 7, false)]    // six cells, when the skill's row says nothing
    [InlineData(3, 4, 0, false)]
    public void A_ground_skill_is_limited_to_its_range(int reach, int x, int z, bool reaches) =>
        Assert.Equal(reaches, ClickCheck.IsWithin(s_start, new(s_start.X + x, s_start.Z - z), reach));

    [Fact]
    public void Standing_allocates_nothing()
    {
        // The first frames compile code and fill caches.
        const int WarmUpFrames = 300;
        int allocating = 0;
        for (int i = 0; i < WarmUpFrames + 1000; i++)
        {
            long before = GC.GetAllocatedBytesForCurrentThread();
            App.Step();
            if (i >= WarmUpFrames && GC.GetAllocatedBytesForCurrentThread() > before)
                allocating++;
        }
        // A load in the background may end in one of them.
        Assert.InRange(allocating, 0, 2);
    }

    [Fact]
    public void Running_allocates_nothing_but_its_messages()
    {
        Open(300, 60);
        _hero.MoveState(MoveOrWalkState.Run);
        _hero.Move(Vector3.UnitX);
        // Heartbeats are messages too, and would be counted against a frame.
        WinMain.CloseHeartBest(true);
        // The first frames compile code and fill caches.
        const int WarmUpFrames = 300;
        List<long> stepBytes = [];
        int steps = 0, otherFrames = 0;
        for (int i = 0; i < WarmUpFrames + 600; i++)
        {
            var next = _hero.Next;
            long before = GC.GetAllocatedBytesForCurrentThread();
            App.Step();
            long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
            bool beginsStep = next != _hero.Next;
            steps += beginsStep ? 1 : 0;
            if (i >= WarmUpFrames && beginsStep)
                stepBytes.Add(allocated);
            else if (i >= WarmUpFrames && allocated > 0)
                otherFrames++;
            // Frames run far faster here than in the game: without this wait the send queue would grow.
            Assert.True(SpinWait.SpinUntil(() => Server.Record.Count(c2gs_player_move.Id) >= steps, TimeSpan.FromMinutes(1)));
        }
        Assert.True(stepBytes.Count > 60);
        // A load in the background may end in one of them.
        Assert.InRange(otherFrames, 0, 2);
        // A send now and then allocates a few hundred bytes more, depending on the other threads.
        Assert.InRange(stepBytes.Sum(), 0, stepBytes.Count * Message + 2000);
    }

    [Theory]
    [InlineData(5, 5, 6, 5, 2, 6, 80)]
    [InlineData(5, 5, 6, 5, 1, 6, 160)]
    [InlineData(5, 5, 7, 5, 2, 6, 160)]
    [InlineData(5, 5, 6, 5, 2, 4.8f, 99)]
    [InlineData(5, 5, 6, 6, 2, 1, 735)]
    [InlineData(5, 5, 5, 4, 2, 1, 556)]
    [InlineData(1, 1, 1, 0, 2, 1, 556)]     // row 0 is a valid row
    [InlineData(5, 5, 6, 5, 2, 0, null)]
    [InlineData(5, 5, 5, 5, 2, 4, null)]
    public void A_step_message_carries_its_arrival_time(int x, int z, int toX, int toZ, int gait, float speed, int? lasts)
    {
        var message = MoveMessage.For(1001, new(x, z), new(toX, toZ), (MoveOrWalkState)gait, speed, 1000);
        Assert.Equal(lasts, (int?)(message?.pos_infos.time - 1000));
        if (message is not null)
            Assert.Equal((x * 100000, z * 100000, gait - 1, toX * 100000, toZ * 100000, gait),
                (message.pos_x, message.pos_y, message.pos_z, message.pos_infos.x, message.pos_infos.y, message.state));
    }
}
