namespace Willowgate.PracticeServer;

/// A warrior of a guild who spends his days in the town. Within a minute he shows all that other players can do.
sealed class Stranger : Actor
{
    const int Town = 1001, Dummy = 401052, Horse = 201, Life = 6, Conditions = 9, Mount = 36, Strike = 110101, Bow = 2;
    const int Reels = 3, Dies = 5, Revives = 7, Walks = 1, Runs = 2;
    const double Reeling = 0.6;
    const long Poisoned = 1L << 25, Frozen = 1L << 26;

    static readonly Cell s_home = new(57, 54), s_besideDummy = new(63, 54);

    public Stranger(Population world) : base(world, Town, s_home)
    {
        Speed = 400;
        (Record.name, Record.leaguename, Record.leaguerole, Record.viplevel, Record.level, Record.titleid) = ("远行客", "青柳会", 1, 7, 12, 2);
        // A warrior, and a man.
        Record.value_flags = 1 | 4;
        (Record.coat, Record.weapon, Record.weapon_strong, Record.wing) = (10199, 10212, 9, 101);
    }

    protected override IEnumerable<double> Live()
    {
        foreach (var part in Round())
            foreach (double seconds in part)
                yield return seconds;
    }

    static IEnumerable<double> Rest(double seconds) => [seconds];

    IEnumerable<IEnumerable<double>> Round()
    {
        yield return Go(s_besideDummy, Walks);
        yield return Rest(1.5);
        for (int blow = 0; blow < 3; blow++)
        {
            StrikeDummy();
            yield return Rest(1.2);
        }
        yield return Rest(3);

        yield return Go(new(53, 54), Runs);
        yield return Rest(2);
        // Struck in the middle of a run, and then pushed back two cells.
        yield return Go(new(56, 54), Runs);
        yield return Stumble(new(57, 54));
        yield return Go(new(60, 54), Runs);
        yield return Rest(1.5);
        Push(new(58, 54));
        yield return Rest(2);

        Gesture(Bow);
        yield return Rest(3);
        Gesture(0);
        yield return Rest(1);

        Ride(Horse);
        yield return Rest(1);
        yield return Gallop(new(50, 54));
        yield return Gallop(new(58, 54));
        yield return Rest(1);
        Ride(0);
        yield return Rest(1);

        foreach (long condition in (long[])[Poisoned, Frozen, 0])
        {
            Show(Conditions, Record.charstate = condition);
            yield return Rest(condition == 0 ? 1 : 3);
        }
        At = s_home;
        World.Tell(this, new gs2c_teleport { id = Id, pos_x = Ground.Wire(At.X), pos_y = Ground.Wire(At.Z) });
        yield return Rest(2);

        Health = 0;
        Suffer(Dies, 100);
        yield return Rest(4);
        Health = MostHealth;
        Suffer(Revives, 0);
        yield return Rest(3);
        IsIn = false;
        yield return Rest(4);
        IsIn = true;
        yield return Rest(2);
    }

    void StrikeDummy()
    {
        long time = World.Stamp(World.Now), dummy = World.Find(Dummy)?.Id ?? 0;
        World.Tell(this, new gs2c_use_skill { casterid = Id, skillid = Strike, targetid = dummy, time = time });
        World.TellHit(this, dummy, Id, Strike, time, 35, Reels);
    }

    void Suffer(int effect, int damage)
    {
        if (effect == Reels)
            Health -= damage;
        Show(Life, Health);
        World.TellHit(this, Id, World.Find(Dummy)?.Id ?? 0, Strike, World.Stamp(World.Now), damage, effect);
    }

    /// A blow meets him between two cells. He reels, then he finishes his step.
    IEnumerable<double> Stumble(Cell next)
    {
        double half = GoTo(next) / 2;
        yield return half;
        Suffer(Reels, 12);
        yield return Reeling + half;
        Land();
    }

    void Push(Cell to)
    {
        At = to;
        var message = new gs2c_skill_push_role_list { castid = World.Find(Dummy)?.Id ?? 0, skill_id = Strike };
        message.affect_roles.Add(new() { id = Id, target_x = to.X, target_y = to.Z });
        World.Tell(this, message);
    }

    void Gesture(int action) => World.Tell(this, new gs2c_player_action_play { player_id = Id, action_type = 1, action_id = action });

    void Ride(int mount) => Show(Mount, Record.mount = mount);

    /// Two cells a message, in half the time.
    IEnumerable<double> Gallop(Cell to)
    {
        Gait = Runs;
        while (At != to)
        {
            yield return GoTo(new(At.X + Math.Clamp(to.X - At.X, -2, 2), At.Z), 2);
            Land();
        }
    }
}
