using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

/// <summary>What the hero was told outlasts what comes between. Double hit and strike-back are on, as every new player has them.</summary>
public sealed class OrderTests : InFight
{
    const int Boss = 30009, AllMode = 4, Stun = 27;

    static AutoRealize Auto => AutoRealize.instance;
    static long? Selected => GameGlobalData.instance.seleteCharacter?.m_info.m_ID;

    /// <summary>The targets of his casts, oldest first.</summary>
    List<long> Struck => [.. Sent<c2gs_use_skill>().Select(cast => cast.targetid)];

    static bool SeesCircle => EffectManager.instance.root.Child("ChangeSkillRange") is { Active: true };

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_wall_of_fire_can_be_placed_on_the_way_and_while_he_hunts(bool hunts)
    {
        EnterWastes(SampleRole.Mage);
        int slot = SlotOf(1206);
        if (hunts)
            Auto.Start();
        for (int press = 0; press < 5; press++)
        {
            Until(() => !Auto.IsPickUp && Skills.GetSlotSkill(slot)!.CooldownLeft == 0, 60);
            if (!hunts)
                WalkFar();
            ClearSent();
            Press(Button(slot));
            Wait(0.6);
            Assert.True(SeesCircle, $"Press {press + 1} lost its circle.");
            PressKey(Key.W);
            Until(() => Sent<c2gs_use_skill>().Exists(cast => cast.skill_id / 100 == 1206), 3);
        }
    }

    /// <summary>To a place that takes him some seconds.</summary>
    static Cell WalkFar()
    {
        while (!Auto.WalkTo(new(Wastes, MapControl.Instance.GetRangeNum())) || Auto.GetPathPosList.Count < 40)
            Auto.StopFindWay(false);
        return Auto.Target!.TargetPos;
    }

    [Fact]
    public void An_aim_outlasts_a_walk_by_hand()
    {
        EnterWastes(SampleRole.Mage);
        Press(Button(SlotOf(1206)));
        PressKey(Key.Left, 0.5);
        Assert.True(SeesCircle);
        PressKey(Key.W);
        Until(() => Sent<c2gs_use_skill>().Exists(cast => cast.skill_id / 100 == 1206), 3);
    }

    [Fact]
    public void An_aim_that_nobody_ends_does_not_stop_the_hunt()
    {
        EnterWastes(SampleRole.Mage);
        Auto.Start();
        Until(() => !Auto.IsPickUp);
        Press(Button(SlotOf(1206)));
        ClearSent();
        Until(() => Struck.Count > 0, 15);
        Assert.False(SeesCircle);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void He_turns_on_a_player_who_attacks_him_while_he_fights_a_monster(bool hunts)
    {
        EnterWastes(SampleRole.Warrior);
        Command($"prop 15 {AllMode}");
        long boss = Spawn(Boss).m_info.m_ID;
        if (hunts)
            Auto.Start();
        else
            Press(Button(0));
        Until(() => Struck.Contains(boss));
        Command("duel");
        Until(() => PlayerManager.instance.All.Any(player => player.m_info.m_ID == Selected), 4);
        long attacker = Selected!.Value;
        ClearSent();
        Until(() => Struck.Count > 0, 3);
        Assert.Equal(attacker, Struck[0]);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_stun_interrupts_a_fight_and_does_not_end_it(bool strikesBack)
    {
        EnterWastes(SampleRole.Warrior);
        LocallySaveFile.instance.ShowAutoBeatBack = strikesBack;
        long boss = Spawn(Boss).m_info.m_ID;
        Press(Button(0));
        Until(() => Struck.Contains(boss));
        Command($"condition {Stun}");
        Wait(2);
        ClearSent();
        Command("condition");
        Until(() => Struck.Count > 1, 3);
        Assert.Equal([boss], Struck.Distinct());
        Assert.False(Auto.AutoFightState);
    }

    [Fact]
    public void A_stun_interrupts_a_walk_and_does_not_end_it()
    {
        EnterWastes(SampleRole.Warrior);
        var goal = WalkFar();
        Wait(0.5);
        Command($"condition {Stun}");
        var held = Hero.At;
        Wait(1);
        Assert.Equal(held, Hero.At);
        Command("condition");
        Until(() => Hero.At == goal, 60);
    }

    [Fact]
    public void A_press_on_the_stick_ends_a_walk_but_no_hunt()
    {
        const string Stick = "run_Control/GameObject";
        EnterWastes(SampleRole.Warrior);
        WalkFar();
        Wait(0.5);
        Press(Stick);
        Wait(0.5);
        Assert.False(Auto.IsAutoMove || Hero.Next is not null);
        Auto.Start();
        Press(Stick);
        Wait(0.5);
        Assert.True(Auto.AutoFightState);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Tapping_the_attack_button_stays_with_the_enemy_whom_he_fights(bool doubleHit)
    {
        EnterWastes(SampleRole.Warrior);
        LocallySaveFile.instance.ShowAutoDoubleHit = doubleHit;
        Spawn(Dummy);
        Spawn(Dummy);
        for (int tap = 0; tap < 12; tap++)
        {
            PressDown(Button(0));
            Wait(0.1);
            Release();
            Wait(0.6);
        }
        Assert.True(Struck.Count > 5);
        Assert.Single(Struck.Distinct());
    }

    [Fact]
    public void The_thumb_on_the_stick_does_not_swipe_the_attack_button()
    {
        EnterWastes(SampleRole.Warrior);
        Command($"prop 15 {AllMode}");
        Command("partner");
        long boss = Spawn(Boss).m_info.m_ID;
        Until(() => PlayerManager.instance.All.Any());
        GameGlobalData.instance.mSeleteCharacter = MonsterManager.instance.Find(boss);
        Vector2 stick = UiQuery.CentreOf(Find("run_Control/GameObject")), attack = UiQuery.CentreOf(Find(Button(0)));
        Fake.Finger(1, stick);
        Step();
        Fake.Finger(2, attack);
        Step();
        Fake.Finger(1, stick with { Y = stick.Y + 40 });
        Step();
        Fake.Finger(2, null);
        Step();
        Assert.Equal(boss, Selected);
    }

    [Fact]
    public void Each_monster_of_a_pack_has_a_cell_of_its_own()
    {
        EnterWastes(SampleRole.Warrior);
        AssertApart();
        Command("spawn 30007 6");
        // A push may drive one into another.
        OnServer(_ =>
        {
            var pack = Server.Shared<Population>().Entities.OfType<WildMonster>().TakeLast(6).ToArray();
            Array.ForEach(pack, monster => monster.PlaceAt(pack[0].At, 0));
        });
        Wait(4);
        AssertApart();
    }

    void AssertApart()
    {
        var cells = OnServer(session => Server.Shared<Population>().Entities.OfType<WildMonster>()
            .Where(monster => monster.Health > 0 && monster.Map == session.Of<RoleLocation>().Map).Select(monster => monster.Next ?? monster.At).ToArray());
        Assert.True(cells.Length > 5);
        Assert.Equal(cells.Length, cells.Distinct().Count());
    }

    [Fact]
    public void However_many_strike_him_he_gets_away()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
        Command("spawn 30006 8");
        Until(() => Hero.FsmMachine.Is(CharacterStateType.HIT_STATE));
        Wait(2);
        var from = Hero.At;
        Fake.Hold(Key.Right, true);
        Wait(3);
        Fake.Hold(Key.Right, false);
        Assert.InRange(Hero.At.StepsTo(from), 8, 20);
    }

    [Theory]
    [InlineData(0)]
    [InlineData(500)]
    public void No_blow_of_a_hunt_is_refused_but_by_a_late_message(int late)
    {
        Enter();
        Command($"late 0 {late}");
        ServerPrinted += line =>
        {
            if (line.Contains("is refused", StringComparison.Ordinal))
                Refusals.Add(line);
        };
        for (int pack = 0; pack < 3; pack++)
        {
            Command("spawn 2003 10");
            if (!Auto.AutoFightState)
                Press("UIMain/挂机");
            Wait(12);
        }
        Assert.True(Struck.Count > 10);
        Assert.Empty(Refusals);
    }

    /// <summary>Two casts may come closer together than they were made.</summary>
    [Theory]
    [InlineData(SampleRole.Warrior)]
    [InlineData(SampleRole.Mage)]
    [InlineData(SampleRole.Taoist)]
    public void On_an_uneven_line_no_cast_is_refused(SampleRole role)
    {
        const int EmptyMap = 1006;
        EnterWastes(role, EmptyMap);
        Command("late 0 250");
        Command($"spawn {Boss}");
        Until(() => !Hero.IsHeld);
        Auto.Start();
        for (int i = 0; i < 15; i++)
        {
            Wait(2);
            Assert.True(Server.TryCommand("health 100%", out _));
        }
        Assert.True(Struck.Count > 20, $"{Struck.Count} casts");
        Assert.Empty(Refusals);
    }

    /// <summary>What is forgiven to an uneven line makes nobody faster.</summary>
    [Fact]
    public void Casts_that_always_come_too_early_are_refused()
    {
        const double Seconds = 12, TooEarly = 0.2;
        EnterWastes(SampleRole.Warrior);
        var target = Spawn(Dummy);
        var plain = Skills.GetSlotSkill(0)!.m_info;
        double cooldown = CastTimes.Of(plain, default).CooldownSeconds;
        int before = Casts();
        for (double end = Clock.Time + Seconds; Clock.Time < end; Wait(cooldown - TooEarly))
            GatewayClient.Inst.Send(new c2gs_use_skill { skill_id = plain.m_id, targetid = target.m_info.m_ID, time = WinMain.C_LocalTimeMs });
        Assert.InRange(Casts() - before, 1, Seconds / cooldown + 2);

        int Casts() => OnServer(session => session.Of<SkillBook>().Find(plain.m_id)!.Casts);
    }

    /// <summary>The target may walk away while it flies.</summary>
    [Fact]
    public void A_missile_needs_its_target_in_reach_when_it_is_cast_not_when_it_hits()
    {
        EnterWastes(SampleRole.Taoist);
        int missile = Skills.GetSlotSkill(SlotOf(1303))!.m_info.m_id;
        var target = Spawn(Dummy);
        var cell = MainCharacterController.Round(target.m_info.m_pos);
        GatewayClient.Inst.Send(new c2gs_skill_effect_req { skill_id = missile, posx = cell.X, posy = cell.Z });
        Flush();
        OnServer(session => session.Server.Shared<Population>().Entities.First(entity => entity.Id == target.m_info.m_ID)
            .PlaceAt(cell with { X = cell.X + 12 }, 0));
        Hit();
        Assert.Empty(Refusals);
        Assert.NotEmpty(Numbers);
        Hit();
        Assert.Contains("too far", Assert.Single(Refusals));

        void Hit()
        {
            GatewayClient.Inst.Send(new c2gs_use_skill { skill_id = missile, targetid = target.m_info.m_ID, time = WinMain.C_LocalTimeMs });
            Wait(2);
        }
    }

    /// <summary>A spell that is cast where no enemy is near needs the player's own choice.</summary>
    [Fact]
    public void Only_skills_that_the_hunt_can_choose_have_a_tick()
    {
        Enter();
        Open<UISetting>();
        Press("UISetting/挂机");
        var rows = FindAll("UISetting/row").FindAll(row => row.Get<ItemSkillSetting>() is not null);
        Assert.Contains(rows, row => Read(row).Contains("仅可手动释放"));
        Assert.All(rows, row => Assert.Equal(Read(row).Contains("仅可手动释放"), row.Child("selectObj")!.Active == false));
    }

    [Theory]
    [InlineData(1001)]
    [InlineData(1006)]
    public void No_scroll_is_spent_in_the_town_or_the_arena(int map)
    {
        Enter();
        Command($"map {map}");
        LocallySaveFile.instance.AutoHuiCheng = LocallySaveFile.instance.AutoRandomFly = true;
        static int Scrolls() => Helpers.GetPileNumber(50) + Helpers.GetPileNumber(51);
        int before = Scrolls();
        for (int second = 0; second < 12; second++)
        {
            Command("health 10%");
            Wait(0.5, 0.1);
        }
        Assert.True(before > 0);
        Assert.Equal(before, Scrolls());
    }

    /// <summary>The main screen opens them too.</summary>
    [Theory]
    [InlineData("UIKuangbao")]
    [InlineData("UIJob")]
    [InlineData("UIZhongjiHecheng")]
    public void A_look_at_a_window_that_npcs_open_too_does_not_end_a_fight(string window)
    {
        EnterWastes(SampleRole.Warrior);
        var enemy = GameGlobalData.instance.mSeleteCharacter = Spawn(Dummy);
        Press(Button(0));
        Open(window);
        Press($"{window}/close");
        Numbers.Clear();
        Wait(3);
        Assert.Same(enemy, GameGlobalData.instance.seleteCharacter);
        Assert.True(Numbers.Count > 2);
    }
}
