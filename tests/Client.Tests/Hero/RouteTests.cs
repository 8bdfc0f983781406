namespace Willowgate.Tests.Hero;

/// <summary>Whoever is sent to a place arrives there.</summary>
public sealed class RouteTests : Combat.InFight
{
    const double LongFrame = 0.1;

    static AutoRealize Routes => AutoRealize.instance;

    /// <summary>The shortest way leads over the door beside which he stands.</summary>
    [Fact]
    public void A_way_across_a_door_stays_on_its_map()
    {
        var goal = new Cell(85, 13);
        Enter();
        Command($"map {Wastes} 13 8");
        Assert.True(Routes.WalkTo(new(Wastes, goal)));
        for (double end = Clock.Time + 60; Routes.IsAutoMove && Clock.Time < end;)
            Wait(1, LongFrame);
        Assert.Equal((Wastes, goal), (GameGlobalData.instance.mapData.m_mapID, Hero.At));
    }

    [Fact]
    public void Whoever_attacks_an_enemy_behind_a_door_fights_on_this_map()
    {
        var door = TransdoorsDefManager.GetTransdoorsInfo(Wastes).Values.Single();
        EnterWastes(SampleRole.Warrior);
        Command($"place {door.X - 1} {door.Z - 4}");
        Spawn(Dummy);
        Command($"place {door.X} {door.Z + 3}");
        Press(Button(0));
        Until(() => Sent<c2gs_use_skill>().Count > 0, 5);
        Assert.Equal(Wastes, GameGlobalData.instance.mapData.m_mapID);
    }

    /// <summary>A route to a place of the map's lists begins a moment after the press.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Neither_a_blow_nor_a_cast_keeps_him_from_setting_out(bool isStruck)
    {
        EnterWastes(SampleRole.Warrior);
        var monster = (MessageCharacterController)Spawn(Dummy);
        var goal = Hero.At with { X = Hero.At.X - 8 };
        if (!isStruck)
            HeroCasts.instance.Order(new(0, CastSource.Hand));
        bool hasArrived = false;
        TaskAutoRoute.instance.AutoRoute(new(Wastes, goal), null, () => hasArrived = true);
        if (isStruck)
            HeroCasts.instance.BeatBack(monster);
        Until(() => hasArrived, 10);
        Assert.Equal((goal, false), (Hero.At, Routes.AutoFightState));
    }

    /// <summary>He has chosen the place while he could not help running about.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Whoever_is_afraid_sets_out_afterwards(bool isTask)
    {
        EnterWastes(SampleRole.Warrior);
        Command("task none");
        StepAside(-5, 0);
        Command("condition 17");
        var goal = new Cell(30, 10);
        if (isTask)
            TaskAutoRoute.instance.AutoRoute(new(Wastes, goal), null, null);
        else
            Routes.WalkTo(new(Wastes, goal));
        Wait(0.5);
        Command("condition");
        Until(() => Hero.At == goal, 15);
    }
}
