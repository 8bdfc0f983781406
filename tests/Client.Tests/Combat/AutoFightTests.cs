using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

public sealed class AutoFightTests : InGame
{
    const int Wastes = 30001, Common = 30005, Boss = 30009, RandomScroll = 51;

    static AutoRealize Auto => AutoRealize.instance;

    /// <summary>The families of the skills that he has cast, oldest first.</summary>
    List<int> Families => [.. Sent<c2gs_use_skill>().Select(cast => cast.skill_id / 100)];

    List<int> UsedItems { get; } = [];

    /// <summary>On a map without monsters of its own. Blows do not start auto-fight.</summary>
    void EnterEmptyMap(SampleRole role)
    {
        Enter(role);
        LocallySaveFile.instance.ShowAutoBeatBack = false;
        Command("map 1006");
        UIEventEnum.ItemCountChanged.Subscribe((item, change) => UsedItems.AddRange(change < 0 ? [item] : []));
    }

    /// <summary>Fights a pack until it is dead, and returns the families that he used.</summary>
    List<int> FightPack(int monster, int count)
    {
        Auto.CloseAutoFight();
        Command($"spawn {monster} {count}");
        ClearSent();
        Auto.Start();
        Until(() => MonsterManager.instance.All.All(unit => unit.m_bDead), 90);
        return Families;
    }

    /// <summary>He never stands for a second with an enemy within reach. Returns the seconds that he has stood in all.</summary>
    double FightWithoutPause(double seconds, int reach)
    {
        const double Frame = 1 / 30.0;
        double pause = 0, pauses = 0;
        for (double end = Clock.Time + seconds; Clock.Time < end; Step(Frame))
        {
            // A boss stuns him now and then.
            bool isBusy = MonsterManager.instance.GetNearGridAll(Hero.m_info.m_pos, reach).Count == 0 || Hero.Next is not null
                || Hero.FsmMachine.Is(CharacterStateType.SKILL_STATE) || Hero.AreSkillsLocked;
            pause = isBusy ? 0 : pause + Frame;
            pauses += isBusy ? 0 : Frame;
            Assert.True(pause < 1, $"He stands at {Hero.At}: {AutoFight.instance.Current} after {string.Join(' ', Families)}");
        }
        return pauses;
    }

    [Fact]
    public void A_random_scroll_never_leads_into_a_closed_area()
    {
        Enter();
        Command($"map {Wastes}");
        var grid = MapGrids.Of(Wastes)!;
        Cell start = MapGrids.StartCell(Wastes), pen = new(43, 52), besidePen = MapGrids.FreeCellNear(Wastes, pen with { Z = pen.Z - 5 });
        Assert.Equal((false, true), (grid.AreJoined(start, pen), grid.AreJoined(start, besidePen)));
        Command($"give {RandomScroll} 60");
        for (int use = 0; use < 60; use++)
        {
            Assert.True(Server.TryCommand($"place {besidePen.X} {besidePen.Z}", out _));
            Flush();
            GatewayClient.Inst.Send(new c2gs_use_item { index = ItemManager.instance.GetPackageIDItem(RandomScroll)[0].PackagePos, num = 1 });
            Flush();
            Assert.True(Hero.At != besidePen && grid.AreJoined(start, Hero.At), $"{Hero.At}");
        }
    }

    [Fact]
    public void A_warrior_hunts_and_collects_without_a_sign_and_without_standing_beside_an_enemy()
    {
        Enter();
        Command($"map {Wastes}");
        int kills = 0, signs = 0;
        CharacterManager.instance.Died += (_, _) => kills++;
        UIEventEnum.FindWayShow.Subscribe(_ => signs++);
        Press("UIMain/挂机");
        FightWithoutPause(seconds: 60, reach: 1);
        Assert.True(kills >= 10, $"{kills} kills");
        Assert.NotEmpty(Sent<c2gs_pick_up_item>());
        Assert.Equal(0, signs);
    }

    [Fact]
    public void A_press_by_hand_comes_next_and_the_button_ends_it_after_the_blow_and_the_stick_at_once()
    {
        const int Cleave = 1104;
        EnterEmptyMap(SampleRole.Warrior);
        var cleave = MainCharacterSkills.instance.Find(Cleave * 100 + 1)!;
        SkillSettingSaveFile.instance.SaveOrRemoveJson(cleave.m_info, isAllowed: false);
        Command($"spawn {Boss}");
        Auto.Start();
        Wait(3);
        Until(() => HeroCasts.CastOf(Hero) is { SecondsLeft: > 0.2f and < 0.3f });
        Assert.DoesNotContain(Cleave, Families);
        HeroCasts.instance.Press(cleave.m_slotIndexAllShow);
        Wait(0.4);
        Assert.True(cleave.CooldownLeft > 0);

        Until(() => HeroCasts.CastOf(Hero) is { SecondsLeft: > 0.3f });
        Auto.StopAfterCast();
        Wait(0.2);
        Assert.True(Auto.AutoFightState);
        Until(() => !Auto.AutoFightState, 1);

        Press("UIMain/挂机");
        Assert.True(Auto.AutoFightState);
        Press("UIMain/挂机");
        Until(() => !Auto.AutoFightState, 1);

        Auto.Start();
        PressKey(Key.Left, 0.1);
        Assert.False(Auto.AutoFightState);
    }

    [Theory]
    [InlineData(SampleRole.Warrior, new[] { 1102, 1105 })]
    [InlineData(SampleRole.Mage, new[] { 1206, 1207 })]
    public void Area_skills_are_for_packs(SampleRole role, int[] areas)
    {
        EnterEmptyMap(role);
        Assert.Empty(FightPack(Common, 1).Intersect(areas));
        Assert.NotEmpty(FightPack(Common, 5).Intersect(areas));
    }

    [Theory]
    [InlineData(SampleRole.Mage, 120101)]
    [InlineData(SampleRole.Taoist, 130701)]
    public void Casters_attack_from_a_distance_under_their_buff(SampleRole role, int buffSkill)
    {
        EnterEmptyMap(role);
        Command($"spawn {Boss}");
        Command($"teleport {Hero.At.X + 10} {Hero.At.Z}");
        ClearSent();
        Auto.Start();
        long boss = MonsterManager.instance.All.Single().m_info.m_ID;
        Until(() => Sent<c2gs_use_skill>().Exists(cast => cast.targetid == boss));
        Assert.True(AttackSpot.Steps(Hero.At, MainCharacterController.Round(MonsterManager.instance.All.Single().m_info.m_pos)) > 1);
        Assert.True(MainCharacterBuffs.instance.HasBuffOf(MainCharacterSkills.instance.Find(buffSkill)!.m_info));
    }

    [Fact]
    public void A_taoist_poisons_only_the_boss_and_heals_only_below_his_threshold()
    {
        int[] poisons = [1304, 1313], heals = [1301, 1302];
        EnterEmptyMap(SampleRole.Taoist);
        Assert.Empty(FightPack(Common, 2).Intersect([.. poisons, .. heals]));

        Array.Clear(SettingData.instance.autoSetSliderVal);
        Command($"spawn {Boss}");
        Command("health 70%");
        Until(() => Families.Intersect(poisons).Any() && Families.Intersect(heals).Any(), 10);
    }

    [Theory]
    [InlineData(SampleRole.Warrior)]
    [InlineData(SampleRole.Mage)]
    [InlineData(SampleRole.Taoist)]
    public void Without_mana_he_fights_on(SampleRole role)
    {
        EnterEmptyMap(role);
        Array.Clear(SettingData.instance.autoSetSliderVal);
        Command("mana 0");
        Assert.NotEmpty(FightPack(Common, 1));
    }

    [Theory]
    [InlineData(SampleRole.Warrior, 1)]
    [InlineData(SampleRole.Warrior, 4)]
    [InlineData(SampleRole.Mage, 1)]
    [InlineData(SampleRole.Mage, 4)]
    [InlineData(SampleRole.Taoist, 1)]
    [InlineData(SampleRole.Taoist, 4)]
    public void Without_his_first_skill_he_comes_from_afar_and_fights_without_a_pause(SampleRole role, int enemies)
    {
        EnterEmptyMap(role);
        SkillSettingSaveFile.instance.SaveOrRemoveJson(MainCharacterSkills.instance.GetSlotSkill(1)!.m_info, isAllowed: false);
        Command($"spawn {Boss} {enemies}");
        Command($"teleport {Hero.At.X + 8} {Hero.At.Z}");
        Until(() => !Hero.IsHeld);
        ClearSent();
        Auto.Start();
        double pauses = 0;
        for (int i = 0; i < 10; i++)
        {
            pauses += FightWithoutPause(seconds: 2, reach: Math.Max(HeroCasts.instance.Reach(0), 2));
            Assert.True(Server.TryCommand("health 100%", out _));
        }
        Assert.True(pauses < 1, $"{Families.Count} casts, and {pauses:0.0} s without one");
    }

    [Theory]
    [InlineData(SampleRole.Warrior)]
    [InlineData(SampleRole.Mage)]
    public void Without_his_first_skill_he_strikes_as_often(SampleRole role)
    {
        EnterEmptyMap(role);
        SkillSettingSaveFile.instance.SaveOrRemoveJson(MainCharacterSkills.instance.GetSlotSkill(1)!.m_info, isAllowed: false);
        Command($"spawn {Boss}");
        Auto.Start();
        Until(() => Families.Count > 0);
        Wait(5);
        Assert.InRange(Families.Count, 6, 12);
    }

    [Theory]
    [InlineData(30)]
    [InlineData(144)]
    public void Both_kinds_of_potion_go_in_time_at_any_frame_rate_but_none_in_the_ring(int framesPerSecond)
    {
        EnterEmptyMap(SampleRole.Warrior);
        Assert.True(Server.TryCommand("health 25%", out _));
        Wait(1.55, 1.0 / framesPerSecond);
        Flush();
        Assert.Equal([20003, 20022], UsedItems.Distinct().Order());

        Command("map 1004");
        ClearSent();
        Command("health 25%");
        Wait(3);
        Assert.Empty(Sent<c2gs_use_item>());
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void The_escape_scroll_resumes_only_an_auto_fight_that_was_on(bool wasOn)
    {
        EnterEmptyMap(SampleRole.Warrior);
        Command("map 1002");
        new[] { 0, 0, 0, 90, 0, 0 }.CopyTo(SettingData.instance.autoSetSliderVal, 0);
        LocallySaveFile.instance.AutoRandomFly = true;
        Command("health 25%");
        if (wasOn)
            Auto.Start();
        TaskUnderWay.StayHere();
        Until(() => UsedItems.Contains(RandomScroll), 10);
        Wait(1.3);
        Assert.Equal(wasOn, Auto.AutoFightState);
        Assert.InRange(Hero.At.StepsTo(Auto.HuntingPlace!.Value), 0, 10);

        Command("teleport 17 22");
        Wait(2);
        Assert.False(Auto.AutoFightState);
    }

    /// <summary>He would run away from the NPC to whom he has flown.</summary>
    [Fact]
    public void An_ignored_scroll_starts_no_auto_fight_at_the_end_of_a_later_flight()
    {
        EnterEmptyMap(SampleRole.Warrior);
        Command("map 1002");
        Auto.Start();
        Command($"silent {nameof(c2gs_use_item)}");
        var scroll = ItemManager.instance.GetPackageIDItem(RandomScroll)[^1];
        Press($"UIMain/slot{scroll.PackagePos - Helpers.MaxPackage + 1}");
        Assert.False(Auto.AutoFightState);
        Wait(10);
        Command("clear");
        Command("teleport 17 22");
        Wait(2);
        Assert.False(Auto.AutoFightState);
    }

    [Fact]
    public void He_passes_excluded_loot_and_says_that_the_bag_is_full()
    {
        EnterEmptyMap(SampleRole.Warrior);
        SystemSettingManager.instance.AddItemInNoPick(20001, SystemSettingManager.NoPickup);
        Command("fillbag");
        Command("loot 20001");
        Command("loot 10212");
        Auto.Start();
        Until(() => Tips.Contains(Helpers.Language(10071), StringComparison.Ordinal), 3);
        Assert.NotEmpty(FightPack(Common, 1));
        Assert.Equal(2, DropItemManager.instance.Dic.Values.Count(piece => piece.ItemID is 20001 or 10212));
    }

    [Fact]
    public void A_copy_of_the_automatic_kind_starts_it_also_after_a_new_login_and_the_town_ends_it()
    {
        Enter();
        TaskUnderWay.StayHere();
        Command("copy 30002");
        Assert.Equal((true, null), (Auto.AutoFightState, Auto.HuntingPlace));
        Until(() => Families.Count > 0);
        Enter();
        Assert.True(Auto.AutoFightState);
        Command("leave");
        Assert.False(Auto.AutoFightState);
    }

    [Fact]
    public void Searching_an_empty_map_allocates_nothing_between_routes()
    {
        EnterEmptyMap(SampleRole.Warrior);
        Auto.Start();
        Wait(1);
        Until(() => Auto.GetPathPosList.Count > 1);
        long before = GC.GetAllocatedBytesForCurrentThread();
        for (int frame = 0; frame < 600; frame++)
            AutoFight.instance.Tick(Hero);
        Assert.Equal(0, GC.GetAllocatedBytesForCurrentThread() - before);
    }

    [Fact]
    public void Ticks_and_thresholds_hold_after_a_new_login_and_after_raising_the_skill()
    {
        const int Heal = 130102;
        Enter(SampleRole.Taoist);
        Open<UISetting>();
        Press("UISetting/挂机");
        Press("UISetting/灵符/selectObj");
        Press("UISetting/回春术/hpSlider");
        Press("UISetting/拾取");
        Press("UISetting/药品/selected");
        int threshold = HealThresholds.Of(Heal);
        Assert.InRange(threshold, 45, 55);
        Press("UISetting/close");

        Enter(SampleRole.Taoist);
        Command($"learn {Heal + 1}");
        Assert.Equal(threshold, HealThresholds.Of(Heal + 1));
        HealThresholds.Set(Heal + 1, 30);
        MainCharacterSkills.instance.LearnSkill(Heal + 1);
        Assert.Equal(30, HealThresholds.Of(Heal + 1));
        Assert.False(SkillSettingSaveFile.instance.IsAllowed(SkillDefManager.GetDataByID(130303)!));
        Assert.Contains(20001, SystemSettingManager.instance.dic_noAutoPickup);
    }

    [Theory]
    [InlineData("{\"id_arr\": [11010")]
    [InlineData("{\"id_arr\": [11010, 11020], \"val_arr\": [false]}")]
    public void A_damaged_file_of_ticks_is_set_aside_and_allows_all_skills(string text)
    {
        Enter();
        File.WriteAllText(SkillSettingSaveFile.cur_path, text);
        Assert.True(SkillSettingSaveFile.instance.IsAllowed(SkillDefManager.GetDataByID(110101)!));
        Assert.Contains("ZsSkillJson.json", Assert.Single(TakeErrors()));
        Assert.Equal(text, File.ReadAllText(SkillSettingSaveFile.cur_path + ".broken"));
    }
}
