namespace Willowgate.PracticeServer;

/// <summary>A scripted player in the town, who shows within a minute everything that other players can do.</summary>
sealed class Stranger : PlayerEntity
{
    const int Town = 1001, Dummy = 401052, Horse = 1000, Strike = 100101, Bow = 2;
    const int Flinches = 3, Dies = 5, Revives = 7, Walks = 1, Runs = 2;
    const double FlinchSeconds = 0.6;
    const long Poisoned = 1L << 25, Frozen = 1L << 26;

    static readonly Cell s_home = new(57, 54), s_besideDummy = new(63, 54);

    public Stranger(Population world) : base(world, Town, s_home)
    {
        Speed = 400;
        Record.name = "远行客";
        Record.leaguename = "青柳会";
        Record.leaguerole = 1;
        Record.viplevel = 7;
        Record.level = 12;
        Record.titleid = 2;
        // A male warrior.
        Record.value_flags = 1 | 4;
        Record.coat = 10199;
        Record.weapon = 10212;
        Record.weapon_strong = 9;
        Record.wing = 101;
    }

    protected override IEnumerable<double> Behave()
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
            yield return StrikeDummy();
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
            SyncProperty(Property_Type.StateFlag, Record.charstate = condition);
            yield return Rest(condition == 0 ? 1 : 3);
        }
        At = s_home;
        World.Broadcast(this, new gs2c_teleport { id = Id, pos_x = Ground.Wire(At.X), pos_y = Ground.Wire(At.Z) });
        yield return Rest(2);

        Health = 0;
        TakeHit(Dies, 100);
        yield return Rest(4);
        Health = MaxHealth;
        TakeHit(Revives, 0);
        yield return Rest(3);
        IsVisible = false;
        yield return Rest(4);
        IsVisible = true;
        yield return Rest(2);
    }

    IEnumerable<double> StrikeDummy()
    {
        const double SwingSeconds = 0.3;
        long time = World.Timestamp(World.Now), dummy = World.Find(Dummy)?.Id ?? 0;
        World.Broadcast(this, new gs2c_use_skill { casterid = Id, skillid = Strike, targetid = dummy, time = time });
        yield return SwingSeconds;
        World.BroadcastHit(this, dummy, Id, Strike, time, 35, Flinches);
        yield return 1.2 - SwingSeconds;
    }

    void TakeHit(int effect, int damage)
    {
        if (effect == Flinches)
            Health -= damage;
        SyncProperty(Property_Type.Hp, Health);
        World.BroadcastHit(this, Id, World.Find(Dummy)?.Id ?? 0, Strike, World.Timestamp(World.Now), damage, effect);
    }

    /// <summary>He is hit between two cells, flinches, and finishes the step.</summary>
    IEnumerable<double> Stumble(Cell next)
    {
        double half = GoTo(next) / 2;
        yield return half;
        TakeHit(Flinches, 12);
        yield return FlinchSeconds + half;
        FinishStep();
    }

    void Push(Cell to)
    {
        At = to;
        var message = new gs2c_skill_push_role_list { castid = World.Find(Dummy)?.Id ?? 0, skill_id = Strike };
        message.affect_roles.Add(new() { id = Id, target_x = to.X, target_y = to.Z });
        World.Broadcast(this, message);
    }

    void Gesture(int action) => World.Broadcast(this, new gs2c_player_action_play { player_id = Id, action_type = 1, action_id = action });

    void Ride(int mount) => SyncProperty(Property_Type.Mount, Record.mount = mount);

    /// <summary>Two cells per message, in half the time.</summary>
    IEnumerable<double> Gallop(Cell to)
    {
        Gait = Runs;
        while (At != to)
        {
            yield return GoTo(new(At.X + Math.Clamp(to.X - At.X, -2, 2), At.Z), 2);
            FinishStep();
        }
    }
}
