using System.Globalization;
using System.Numerics;

namespace Willowgate.Tests.World;

/// <summary>The world without a window and without a server: the test sends the server's messages, and moves the clock.</summary>
public abstract class InWorld : ClientTest
{
    protected InWorld()
    {
        WinMain.C_LocalTimeMs = 1_700_000_000_000;
        // Timed tasks run on the game's first object, which would also begin to look for a server.
        new SceneObject("clock").Add<TaskClock>();
    }

    /// <summary>Handles a message as if the server had sent it.</summary>
    protected static void Tell(IMessage message) => MessageRoutes.All.First(route => route.Id == message.MessageId).Handle(message);

    protected static void Run(double seconds, double frame = 1 / 60.0)
    {
        for (int i = 0; i < Math.Round(seconds / frame); i++)
            App.Step(frame);
    }

    protected static int Wire(double cell) => (int)Math.Round(cell * 100000);

    protected static gs2c_look_info_player Player(long id, int x, int z) => new()
    {
        id = id, name = $"行者{id}", leaguename = "", x = Wire(x), y = Wire(z), hp = 100, hpmax = 100, move_speed = 200, value_flags = 5, level = 1, coat = 10111,
    };

    protected static gs2c_look_info_monster Monster(long id, int x, int z, int row = 2003) =>
        new() { id = id, monster_data_id = row, x = Wire(x), y = Wire(z), hp = 100, hpmax = 100, move_speed = 260 };

    protected static Vector2 PlaceOf(CharacterBase unit) => new(unit.Owner.Position.X / Define.MapGridX, unit.Owner.Position.Z / Define.MapGridZ);

    protected static double Number(string text) => double.Parse(text, CultureInfo.InvariantCulture);
}

public sealed class TaskClock : Component
{
    protected override void OnStep() => TimeTaskManager.instance.Update();
}

/// <summary>A stationary hero, placed by the test.</summary>
public sealed class StandingHero : CharacterBase, IHeroUnit
{
    public CharacterBase? Unit => this;
    public bool IsAutoFighting { get; set; }
    public bool IsInDeadState { get; set; }
    public int Hits { get; private set; }

    public static StandingHero At(float x, float z, long id = 1)
    {
        var hero = GameUnitCreater.CreateGameUnit<StandingHero>();
        hero.m_info.m_ID = id;
        hero.m_info.m_objType = OBJECT_TYPE.NTYPE_PLAYER;
        hero.m_info.m_HP = 100;
        hero.m_info.m_pos = new(x, 0, z);
        hero.Owner.Position = new(x * Define.MapGridX, 0, z * Define.MapGridZ);
        hero.mMainCharacter = true;
        IHeroUnit.Current = hero;
        return hero;
    }

    public void Stop() { }
    public void RoleDeadState() { }
    public override void OnHit(long caster) => Hits++;
    public override void OnDead(long caster) { }
    public override void OnAnimationDead(long caster) { }
    public override void ResetAlive() { }
    public override void OnPushMove(long caster, Vector3 cell, int skill, Vector3 casterCell) { }
    public override void OnSkillMove(Vector3 cell, int skill) { }
    public override void Teleport(Vector3 cell) { }
}
