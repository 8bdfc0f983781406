using System.Numerics;
using Willowgate.ContentBuilder.Maps;
using Willowgate.PracticeServer;
using Willowgate.Tests.Art;
using Willowgate.Tests.Config;

namespace Willowgate.Tests.Hero;

/// The hero walks through the town, and the practice server looks at each of his steps.
public sealed class HeroWalkTests : WithServer
{
    const int Refusal = gs2c_player_sync_pos.Id;
    const long Role = 7;

    /// Bytes of a step's message and of the place in it.
    const int Message = 160;

    static readonly Cell s_start = new(50, 50);

    readonly MapGrid _town;
    readonly Func<int, Cell, bool> _free = Ground.IsFree;
    MainCharacterController _hero = null!;

    public HeroWalkTests() : base(new Steps())
    {
        ContentTables.Load();
        GameGlobalData.instance.Destroy();
        GameGlobalData.instance.mapData.m_mapID = 1001;
        string maps = Path.Combine(FigureTests.Repository(), "content", "maps");
        var text = new MapText(Path.Combine(maps, "town.map"));
        var plan = new MapPlan(text, new(Path.Combine(maps, "legend.txt")), static _ => 1);
        _town = MapGridFile.Read(MapGridFile.Write(text.Width, text.Height, plan.Code));
        MapControl.Instance.Use(_town);
        Ground.IsFree = (_, cell) => _town.IsFree(cell.X, cell.Z);
        Assert.True(Result(Road.Reach(1)));
        WinMain.C_LocalTimeMs = 1_700_000_000_000;
        Server.Invoke(() =>
        {
            Server.Sessions[^1].Role = Role;
            Server.Sessions[^1].Of<Whereabouts>().Arrive(1001, s_start);
        });
        Make();
    }

    void Make()
    {
        // An earlier test may have lost its connection.
        HeroProbe.Reset();
        var record = GameGlobalData.instance.playerData.m_info;
        (record.m_ID, record.m_HP, record.m_speed, record.m_pos) = (Role, 100, 4, new(s_start.X, 0, s_start.Z));
        _hero = GameUnitCreater.CreateGameUnit<MainCharacterController>();
        _hero.Owner.Add<MainCharacter>();
        _hero.OnInit();
    }

    public override void Dispose()
    {
        Ground.IsFree = _free;
        AutoRealize.instance.Destroy();
        base.Dispose();
    }

    /// Where the server has him, as far as it has heard.
    Cell ServersCell()
    {
        var cell = s_start;
        Server.Invoke(() => cell = Server.Sessions[^1].Of<Whereabouts>().At);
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
        }
        AutoRealize.instance.StopFindWay(false);
        _hero.Stop(-1, -1);
        for (int frame = 0; frame < rate; frame++)
            App.Step(1.0 / rate);
        Assert.Null(_hero.Next);
        Assert.Equal(Define.CellToWorld(_hero.At), _hero.Owner.Position);
        Until(() => Server.Record.Count(Refusal) > 0 || ServersCell() == _hero.At);
        Assert.Null(Lines.Find(static line => line.Contains("refused", StringComparison.Ordinal)));
        Assert.True(Server.Record.Count(c2gs_player_move.Id) > 500);
        Assert.Equal(0, Server.Record.Count(Refusal));
    }

    Cell FreeCell(Random random)
    {
        while (true)
            if (new Cell(random.Next(_town.Width), random.Next(_town.Height)) is var cell && _town.IsFree(cell.X, cell.Z))
                return cell;
    }

    /// A meadow without anything on it.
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

    [Fact]
    public void Set_down_elsewhere_he_runs_on_under_a_held_stick()
    {
        Open(160);
        void Put(Cell cell)
        {
            Server.Invoke(() => Server.Sessions[^1].Of<Whereabouts>().Arrive(1001, cell));
            _hero.PlaceAt(cell);
        }
        Put(new(10, 1));
        _hero.MoveState(MoveOrWalkState.Run);
        void Run(int times)
        {
            for (; times > 0; times--)
            {
                _hero.Move(Vector3.UnitX);
                App.Step(0.1);
            }
        }
        Run(8);
        Put(new(100, 1));
        Run(10);
        Assert.InRange(_hero.At.X, 104, 110);
    }

    [Theory]
    [InlineData(3, 20)]
    [InlineData(1, 12)]     // there is no room beside him
    public void He_goes_round_a_player_who_stands_in_his_way(int rows, int reaches)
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
    public void Whatever_hides_him_lets_him_show()
    {
        const int Wolf = 8;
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
        MonsterManager.instance.Create(Wolf, new() { id = Wolf, monster_data_id = 2003, x = 600000, hp = 1, hpmax = 1 });
        Assert.Equal(Surface.Outline, Seen());
        // It is gone, the tree is not.
        CharacterManager.instance.DelCharacterUnit(Wolf);
        Assert.Equal(Surface.SeeThrough, Seen());
    }

    [Fact]
    public void Keys_lead_him_unless_somebody_writes()
    {
        var root = UIRootInstrance.instance;
        Assets.Load<Template>("UI/run_Control")!.Clone(root[UIAnchorEnum.BottomLeft]);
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
    public void A_spell_reaches_so_many_cells(int reach, int x, int z, bool reaches) =>
        Assert.Equal(reaches, ClickCheck.IsWithin(s_start, new(s_start.X + x, s_start.Z - z), reach));

    [Fact]
    public void Standing_allocates_nothing()
    {
        for (int i = 0; i < 200; i++)
            App.Step();
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int i = 0; i < 100; i++)
            App.Step();
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Running_allocates_nothing_but_its_messages()
    {
        Open(900);
        _hero.PlaceAt(new(10, 1));
        _hero.MoveState(MoveOrWalkState.Run);
        _hero.Move(Vector3.UnitX);
        // The runtime betters its code as he runs: only then no frame costs more than it must.
        Until(() =>
        {
            int steps = 0;
            bool isLean = true;
            for (int i = 0; i < 30; i++)
            {
                var next = _hero.Next;
                long before = GC.GetAllocatedBytesForCurrentThread();
                App.Step();
                long allocated = GC.GetAllocatedBytesForCurrentThread() - before;
                bool begins = next != _hero.Next;
                steps += begins ? 1 : 0;
                isLean &= allocated <= (begins ? Message : 0);
            }
            return steps > 3 && isLean;
        });
    }

    [Theory]
    [InlineData(5, 5, 6, 5, 2, 6, 80)]
    [InlineData(5, 5, 6, 5, 1, 6, 160)]
    [InlineData(5, 5, 7, 5, 2, 6, 160)]
    [InlineData(5, 5, 6, 5, 2, 4.8f, 99)]
    [InlineData(5, 5, 6, 6, 2, 1, 735)]
    [InlineData(5, 5, 5, 4, 2, 1, 556)]
    [InlineData(1, 1, 1, 0, 2, 1, 556)]     // the first row is a row
    [InlineData(5, 5, 6, 5, 2, 0, null)]
    [InlineData(5, 5, 5, 5, 2, 4, null)]
    public void A_step_is_told_with_its_arrival(int x, int z, int toX, int toZ, int gait, float speed, int? lasts)
    {
        var message = MoveMessage.For(1001, new(x, z), new(toX, toZ), (MoveOrWalkState)gait, speed, 1000);
        Assert.Equal(lasts, (int?)(message?.pos_infos.time - 1000));
        if (message is not null)
            Assert.Equal((x * 100000, z * 100000, gait - 1, toX * 100000, toZ * 100000, gait),
                (message.pos_x, message.pos_y, message.pos_z, message.pos_infos.x, message.pos_infos.y, message.state));
    }
}
