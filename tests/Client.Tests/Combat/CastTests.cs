using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

public sealed class CastTests : InFight
{
    [Fact]
    public void The_attack_button_runs_up_to_the_nearest_monster_and_strikes_until_it_falls()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
        LocallySaveFile.instance.ShowAutoDoubleHit = true;
        var wolf = Spawn(30007);
        StepAside(-5, 1);
        Press(Button(0));
        Assert.Same(wolf, GameGlobalData.instance.seleteCharacter);
        Until(() => wolf.m_bDead);
        Wait(0.4);
        Assert.Null(wolf.mBind);
        Assert.Contains(HUDText.instance.Shown, number => number.Unit == wolf.m_info.m_ID);
        Wait(1);
        Assert.False(HeroCasts.instance.IsEngaged || IsCasting);
        Assert.Empty(Refusals);
    }

    /// <summary>A blow, and a shield for himself.</summary>
    [Theory]
    [InlineData(120501)]
    [InlineData(120101)]
    public void He_looks_at_his_enemy_also_between_the_eight_directions(int skill)
    {
        EnterWastes(SampleRole.Mage);
        SwitchOffRepeats();
        var dummy = Spawn(Dummy);
        StepAside(-3, 1);
        GameGlobalData.instance.mSeleteCharacter = dummy;
        Press(Button(Skills.Find(skill)!.m_slotIndexAllShow));
        Wait(0.5);
        var way = Maths.Normal(dummy.Owner.Position - Hero.Owner.Position);
        Assert.Equal(1, Vector3.Dot(way, Hero.Owner.Forward), 0.01);
    }

    [Theory]
    [InlineData(SampleRole.Warrior, 9)]
    [InlineData(SampleRole.Mage, 9)]
    [InlineData(SampleRole.Taoist, 10)]
    public void Every_active_skill_is_accepted_and_shows_its_result(SampleRole role, int count)
    {
        EnterWastes(role);
        SwitchOffRepeats();
        var dummy = Spawn(Dummy);
        var home = Hero.At;
        Skill[] skills = [.. Skills.SkillDic.Values.Where(skill => !skill.IsPassivitySkill)];
        Assert.Equal(count, skills.Length);
        foreach (var skill in skills)
        {
            var row = skill.m_info;
            if (skill.m_slotIndexAllShow < 0)
                Skills.SetAllShowSlot(2, row.m_id);
            Numbers.Clear();
            ClearSent();
            Press(Button(skill.m_slotIndexAllShow));
            if (row.TargetType == CommonTargetType.MapUseAtSomePoint)
                PressWorld(dummy.Owner.Position);
            Wait(0.6);
            Assert.Equal(row.m_id, Assert.Single(Sent<c2gs_use_skill>()).skill_id);
            Assert.Equal(row.Family is 1202 or 1303 ? 1 : 0, Sent<c2gs_skill_effect_req>().Count);
            Assert.True(row.Kind switch
            {
                CommonType.AddBuff => MainCharacterBuffs.instance.HasBuffOf(row),
                CommonType.Summon => PetManager.instance.HavePetTotal() == 1,
                CommonType.ShoulderDash => Hero.At == home with { X = home.X + 4 },
                _ => Numbers.Exists(number => number.Unit == dummy.m_info.m_ID),
            }, row.m_name);
            if (Hero.At != home)
                StepAside(home.X - Hero.At.X, 0);
        }
        Assert.Empty(Refusals);
    }

    [Theory]
    [InlineData("standing")]
    [InlineData("in stance")]
    [InlineData("in mid-step")]
    public void A_press_is_answered_in_the_next_frame(string situation)
    {
        EnterWastes(SampleRole.Mage);
        SwitchOffRepeats();
        Spawn(Dummy);
        if (situation == "in stance")
            Hero.FightIdle();
        Fake.Hold(Key.Left, situation == "in mid-step");
        Wait(0.2);
        Assert.Equal(situation == "in mid-step", Hero.Next is not null);
        var skill = Skills.GetSlotSkill(SlotOf(1203))!;

        PressDown(Button(skill.m_slotIndexAllShow));
        Step();
        Assert.Equal(PoseKind.Cast, Hero.Pose.Kind);
        Assert.True(skill.GetCD() > 0 && Sees(Button(skill.m_slotIndexAllShow) + "/wait"));
        Flush();
        Assert.Single(Sent<c2gs_use_skill>());
        Release();
        Wait(1);
        Assert.Empty(Refusals);
    }

    /// <summary>They are round, and so close together that the square around one reaches into another.</summary>
    [Fact]
    public void Each_button_of_the_bar_takes_the_presses_on_its_whole_picture()
    {
        Enter(SampleRole.Mage);
        foreach (string path in Enumerable.Range(0, MainCharacterSkills.ButtonCount + 1).Select(Button))
        {
            var button = Find(path);
            float radius = button.Child("icon")!.Get<Sprite>()!.Width / 2f;
            for (int degrees = 0; degrees < 360; degrees += 15)
            {
                var (y, x) = MathF.SinCos(float.DegreesToRadians(degrees));
                Assert.Same(button, Ui.Top(Ui.ToScreen(button.ToWorld(new(x * radius, y * radius, 0)))));
            }
        }
    }

    [Fact]
    public void A_press_during_a_cast_follows_it_at_once_even_when_the_server_is_silent()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
        Spawn(Dummy);
        Command($"silent {nameof(c2gs_use_skill)}");
        PressDown(Button(0));
        Release();
        double began = Clock.Time;
        PressDown(Button(SlotOf(1102)));
        Step();
        Release();
        Until(() => !IsCasting, 2);
        Assert.InRange(Clock.Time - began, 1.0, 1.2);
        Assert.Equal([1001, 1102], Sent<c2gs_use_skill>().Select(request => request.skill_id / 100));
    }

    [Theory]
    [InlineData(0, 0.22, 0.32)]
    [InlineData(400, 0.62, 0.72)]
    public void A_number_comes_with_its_blow_or_on_arrival(int lag, double earliest, double latest)
    {
        EnterWastes(SampleRole.Mage);
        Spawn(Dummy);
        Command($"lag {lag}");
        PressDown(Button(0));
        Step();
        double began = Clock.Time;
        while (Numbers.Count == 0 && Clock.Time < began + 2)
            Step();
        Assert.InRange(Clock.Time - began, earliest, latest);
    }

    [Fact]
    public void An_early_report_waits_for_the_blow()
    {
        EnterWastes(SampleRole.Mage);
        long dummy = Spawn(Dummy).m_info.m_ID;
        Command("lag 5000");
        PressDown(Button(0));
        Step();
        Flush();
        var cast = Assert.Single(Sent<c2gs_use_skill>());
        Push(new gs2c_skill_effect
        {
            casterid = Hero.m_info.m_ID, skillid = cast.skill_id, time = cast.time, effectList = { Fights.Effects(dummy, (Effect_Type.Hit, 77)) },
        });
        Wait(0.1);
        Assert.Empty(Numbers);
        Wait(1);
        Assert.Equal([("-77", dummy)], Numbers);
    }

    [Fact]
    public void A_ground_skill_waits_for_its_place()
    {
        EnterWastes(SampleRole.Mage);
        SwitchOffRepeats();
        string wall = Button(SlotOf(1206));
        static int Flames() => Enumerable.Range(0, UnitRoot.instance.Owner.ChildCount).Count(i => UnitRoot.instance.Owner.Child(i).Name.StartsWith("huoq"));
        static bool SeesCircle() => EffectManager.instance.root.Child("ChangeSkillRange") is { Active: true };
        Press(wall);
        Assert.True(SeesCircle());
        Press(wall);
        Assert.False(SeesCircle());

        Press(wall);
        PressWorld(Define.CellToWorld(Hero.At with { X = Hero.At.X + 7 }));
        Assert.Contains("已超过技能释放范围", Tips);
        var cell = Hero.At with { X = Hero.At.X + 2 };
        PressWorld(Define.CellToWorld(cell));
        Assert.Equal(5, Flames());
        Wait(7);
        Assert.Equal(0, Flames());

        Press(wall);
        PressKey(Key.W);
        Assert.Equal([cell, Hero.At], Sent<c2gs_use_skill>().Select(request => SkillRows.CellOf(request.targetid)));

        Skills.GetSlotSkill(SlotOf(1206))!.SetCDToOver();
        Press(wall);
        Press("UIMain/挂机");
        Assert.False(SeesCircle());
    }

    [Fact]
    public void The_bar_and_the_buffs_show_his_state()
    {
        // No potion is drunk by itself there.
        EnterWastes(SampleRole.Mage, BattleGround);
        Assert.Equal(3, SlotOf(1201));
        PressKey(Key.Q);
        Wait(2);
        Assert.Equal("9|Q", Read(Button(3)));
        Assert.Equal(0, Find(Button(3) + "/icon").Get<Sprite>()!.Color.X);
        Assert.Equal("27s", Read("Buffs/main"));
        PressDown("Buffs/main/buff");
        Step();
        Assert.Contains("伤害降低40%", Read("Buffs/info"));
        Release();
        Assert.False(Sees("Buffs/info"));
        PressDown("Buffs/main/buff");
        Step();
        Hover(Button(3));
        Assert.False(Sees("Buffs/info"));
        Release();
        PressDown(Button(3));
        Wait(1.1);
        Release();
        Assert.False(IsOpen<UISkill>());

        ClearSent();
        Command("condition 15");
        Press(Button(0));
        Assert.Equal(0, Find(Button(1) + "/icon").Get<Sprite>()!.Color.X);
        Command("condition");
        Press(Button(SlotOf(1206)));
        Command("mana 0");
        PressKey(Key.W);
        Assert.Equal(SlotOf(1206), HeroCasts.instance.WaitingSlot);
        Press(Button(1));
        Assert.True(Sees(Button(1) + "/mask"));
        Assert.Contains("魔法值不足", Tips);
        Assert.Empty(Sent<c2gs_use_skill>());
    }

    [Fact]
    public void Switched_on_skills_are_cast_by_themselves_or_with_the_next_attack()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
        Spawn(Dummy);
        var save = LocallySaveFile.instance;
        save.ShowWarriorAutoSkillOne = save.ShowWarriorAutoSkillTwo = save.ShowWarriorAutoSkillThree = true;
        Wait(2);
        Assert.Equal([1103, 1107], Sent<c2gs_use_skill>().Select(request => request.skill_id / 100).Order());
        Assert.True(Sees(Button(SlotOf(1104)) + "/pickOnBg"));
        ClearSent();
        Press(Button(0));
        Wait(0.5);
        Press(Button(0));
        Assert.Equal([1104, 1001], Sent<c2gs_use_skill>().Select(request => request.skill_id / 100));
        Assert.Equal(0, MainCharacterBuffs.instance.RagingFireBuff);
    }

    [Theory]
    [InlineData(true, true)]
    [InlineData(true, false)]
    [InlineData(false, true)]
    public void A_mage_shields_himself_in_a_fight_if_he_is_to_and_a_new_login_shows_it(bool isOn, bool strikesOn)
    {
        EnterWastes(SampleRole.Mage);
        (LocallySaveFile.instance.AutoMoFaDun, LocallySaveFile.instance.ShowAutoDoubleHit) = (isOn, strikesOn);
        Spawn(Dummy);
        Wait(1);
        Assert.Empty(Sent<c2gs_use_skill>());
        Press(Button(0));
        Wait(4);
        Assert.Equal(isOn, MainCharacterBuffs.instance.HaveBuff(MainCharacterBuffs.MagicShield));
        Enter(SampleRole.Mage);
        Assert.Equal(isOn, Hero.mIsShield);
    }

    [Theory]
    [InlineData(60, true)]
    [InlineData(2, false)]
    public void A_stun_shows_after_a_new_login_as_long_as_it_lasts(int seconds, bool lasts)
    {
        const int Stun = 30118;
        Enter(SampleRole.Mage);
        Command($"buff {Stun} {seconds}");
        LoginFlow.ChangeRole();
        Wait(4);
        Enter(SampleRole.Mage);
        Assert.Equal(lasts, Hero.mIsDizziness);
    }

    [Fact]
    public void The_attack_button_casts_a_queued_ground_skill_on_the_target()
    {
        EnterWastes(SampleRole.Mage);
        var dummy = Spawn(Dummy);
        HeroCasts.SwitchAutoSkill(Skills.AutoSkills.ToList().FindIndex(skill => skill.m_info.Family == SkillFamily.IceStorm), true);
        Wait(0.3);
        Press(Button(0));
        var cast = Assert.Single(Sent<c2gs_use_skill>());
        Assert.Equal((SkillFamily.IceStorm, MainCharacterController.Round(dummy.m_info.m_pos)), (cast.skill_id / 100, SkillRows.CellOf(cast.targetid)));
    }

    [Fact]
    public void A_skill_that_the_map_forbids_says_so()
    {
        Enter(SampleRole.Warrior);
        Press(Button(SlotOf(SkillFamily.Charge)));
        Assert.Contains("该场景无法使用该操作", Tips);
    }

    [Fact]
    public void A_blow_at_a_player_whom_a_safe_area_protects_says_so_and_a_shield_does_not()
    {
        const int All = 4;
        const string Vain = "安全区域内此操作无效";
        Enter(SampleRole.Mage);
        SwitchOffRepeats();
        Command("partner same");
        Command($"prop 15 {All}");
        TargetChoice.instance.ChangePlayer();
        Press(Button(SlotOf(SkillFamily.MagicShield)));
        Until(() => MainCharacterBuffs.instance.HaveBuff(MainCharacterBuffs.MagicShield), 3);
        Assert.DoesNotContain(Vain, Tips);
        Press(Button(0));
        Until(() => Tips.Contains(Vain), 3);
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, false)]
    [InlineData(true, true)]
    public void In_peace_the_button_for_players_and_a_tap_lead_from_a_monster_to_a_player(bool isOnHisWayToIt, bool taps)
    {
        EnterWastes(SampleRole.Warrior);
        GameGlobalData.instance.mSeleteCharacter = Spawn(Dummy);
        StepAside(-4, 0);
        Command("partner same");
        Until(static () => PlayerManager.instance.All.Any());
        if (isOnHisWayToIt)
            HeroCasts.instance.Attack();
        Step();
        Assert.Equal(isOnHisWayToIt, HeroCasts.instance.Pending is not null);
        if (taps)
            PressWorld(PlayerManager.instance.All.Single().Owner.Position);
        else
            Press("SkillBar/changePlayerBtn");
        Assert.IsType<PlayerBase>(GameGlobalData.instance.seleteCharacter);
    }

    /// <summary>A mage has begun to cast at a monster.</summary>
    void CastBesideAPlayer()
    {
        EnterWastes(SampleRole.Mage);
        SwitchOffRepeats();
        Command("partner same");
        GameGlobalData.instance.mSeleteCharacter = Spawn(Dummy);
        Press(Button(0));
        Until(static () => IsCasting);
    }

    [Fact]
    public void A_player_who_strikes_him_in_peace_does_not_end_the_attack_that_comes_next()
    {
        CastBesideAPlayer();
        HeroCasts.instance.Attack();
        // As when it has fallen.
        GameGlobalData.instance.mSeleteCharacter = null;
        HeroCasts.instance.BeatBack(PlayerManager.instance.All.Single());
        Until(() => Sent<c2gs_use_skill>().Count == 2, 3);
        Assert.IsType<MonsterBase>(GameGlobalData.instance.seleteCharacter);
    }

    [Fact]
    public void Another_selection_keeps_the_shield_that_waits_for_the_end_of_a_cast()
    {
        CastBesideAPlayer();
        HeroCasts.instance.Press(SlotOf(SkillFamily.MagicShield));
        Assert.NotNull(HeroCasts.instance.Pending);
        Press("SkillBar/changePlayerBtn");
        Until(static () => MainCharacterBuffs.instance.HaveBuff(MainCharacterBuffs.MagicShield), 3);
    }

    [Fact]
    public void Whoever_cannot_mount_in_a_fight_can_still_run_away()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
        GameGlobalData.instance.mSeleteCharacter = Spawn(Dummy);
        HeroCasts.instance.Attack();
        Until(static () => IsCasting);
        var start = Hero.At;
        PressDown("UIMain/mount");
        Step();
        Release();
        PressKey(Key.Left, 0.9f);
        Assert.Contains("战斗中不能骑马", Tips);
        Assert.NotEqual(start, Hero.At);
    }

    [Fact]
    public void Two_presses_on_a_cooling_skill_bring_one_usual_attack()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
        Spawn(Dummy);
        foreach (int casts in (int[])[1, 1, 2])
        {
            Press(Button(SlotOf(1104)));
            Wait(0.9);
            Assert.Equal(casts, Sent<c2gs_use_skill>().Count);
        }
        Assert.Equal(SkillFamily.Assassinate, Sent<c2gs_use_skill>()[^1].skill_id / 100);
    }

    [Fact]
    public void A_switched_on_summoning_is_cast_once_and_the_beast_joins_the_fight()
    {
        EnterWastes(SampleRole.Taoist);
        var casters = new HashSet<long>();
        SkillUseCheckManager.instance.Shown += (caster, _, _) => casters.Add(caster);
        var summoning = Skills.GetSlotSkill(SlotOf(1306))!;
        HeroCasts.SwitchAutoSkill(Skills.AutoSkills.ToList().IndexOf(summoning), true);
        Wait(0.3);
        Press(Button(0));
        Until(() => PetManager.instance.HavePetTotal() == 1, 2);
        summoning.SetCDToOver();
        Wait(1);
        Assert.False(HeroCasts.instance.IsQueued(summoning));
        Spawn(30007);
        Until(() => casters.Any(caster => CharacterManager.instance.GetCharacter(caster)?.m_info.masterId == Hero.m_info.m_ID), 10);
    }

    [Theory]
    [InlineData(1301)]
    [InlineData(1302)]
    public void A_heal_reaches_a_team_mate(int family)
    {
        Enter(SampleRole.Taoist);
        long id = Server.Neighbours[0].Id;
        OnServer(session => session.Of<Teams>().Admit(session.Server.Neighbours[0]));
        Command($"team hurt {Server.Neighbours[0].Name}");
        Until(() => PlayerManager.instance.All.Any(player => player.m_info.m_ID == id));
        var mate = PlayerManager.instance.All.First(player => player.m_info.m_ID == id);
        Command($"place {(int)mate.m_info.m_pos.X} {(int)mate.m_info.m_pos.Z}");
        Wait(0.3);
        GameGlobalData.instance.mSeleteCharacter = mate;
        Press("UITeam/close");
        Press("UIMain/teamTog");
        float Listed() => FindAll("TeamTab/m_spriteHP").Min(bar => bar.Get<Slider>()!.Value);
        float before = Listed();
        Press(Button(SlotOf(family)));
        Wait(0.5);
        Assert.Equal(family == 1301 ? id : Hero.m_info.m_ID, Assert.Single(Sent<c2gs_use_skill>()).targetid);
        Assert.True(Listed() > before);
    }

    [Fact]
    public void His_sign_and_that_of_his_target_make_room_for_each_other()
    {
        EnterWastes(SampleRole.Warrior);
        var dummy = GameGlobalData.instance.mSeleteCharacter = Spawn(Dummy);
        HUDHead own = Hero.Owner.Below<HUDHead>()!, other = dummy.Owner.Below<HUDHead>()!;
        foreach (double seconds in (double[])[0.02, 0.5])
        {
            Wait(seconds);
            Assert.True(Math.Abs(own.Owner.WorldPosition.X - other.Owner.WorldPosition.X) / UIBind.Scale >= own.Extent.X + other.Extent.X);
        }
        GameGlobalData.instance.mSeleteCharacter = null;
        Wait(0.5);
        Assert.Equal((0, 0), (own.Owner.Position.X, other.Owner.Position.X));
    }

    [Fact]
    public void Numbers_start_above_his_guild_and_title()
    {
        EnterWastes(SampleRole.Warrior);
        Hero.OnShowDamage(5, true);
        Assert.True(HUDText.instance.Shown[^1].Area.Y > Hero.Owner.Below<HUDHead>()!.Extent.Y);
    }

    [Theory]
    [InlineData(1, false)]
    [InlineData(4, true)]
    public void He_strikes_back_at_a_player_unless_his_mode_is_peace(int mode, bool strikes)
    {
        EnterWastes(SampleRole.Warrior);
        LocallySaveFile.instance.ShowAutoBeatBack = true;
        Command($"prop 15 {mode}");
        Command("duel");
        Wait(3);
        Assert.Contains(Numbers, number => number.Unit == Hero.m_info.m_ID);
        Assert.Equal(strikes, Numbers.Exists(number => number.Unit != Hero.m_info.m_ID));
        Assert.Empty(Refusals);
    }

    /// <summary>By a bite, and by a blow that pushes him.</summary>
    [Theory]
    [InlineData(30004)]
    [InlineData(30006)]
    public void He_strikes_back_at_a_monster(int monster)
    {
        EnterWastes(SampleRole.Warrior);
        LocallySaveFile.instance.ShowAutoBeatBack = true;
        long attacker = Spawn(monster).m_info.m_ID;
        Until(() => Numbers.Exists(number => number.Unit == attacker), 10);
    }

    [Fact]
    public void A_rider_dismounts_first()
    {
        EnterWastes(SampleRole.Mage);
        Spawn(Dummy);
        Helpers.instance.UpOrDownMount(true);
        Until(Hero.IsMount);
        Press(Button(0));
        Assert.False(Hero.IsMount());
        Assert.Single(Sent<c2gs_use_skill>());
    }

    [Fact]
    public void Bad_messages_change_nothing()
    {
        EnterWastes(SampleRole.Warrior);
        int[] bar = [.. Skills.AllShowSlot];
        int skills = Skills.SkillDic.Count, lines = Lines.Count;
        Push(new gs2c_level_up_skill { ret_code = 1 }, new gs2c_level_up_skill { new_skill_id = 999901 }, new gs2c_buffer_attach { buff_id = 999 },
            new gs2c_skill_effect { casterid = 77, skillid = 999901, effectList = { Fights.Effects(78, (Effect_Type.Hit, 5)) } });
        Command("hit 99 5");
        UIEventManager.instance.OnEvent(UIEventEnum.SkillButton, 99, true);
        Skills.SetAllShowSlot(99, bar[1]);
        Wait(0.5);
        Assert.Equal(bar, Skills.AllShowSlot);
        Assert.Equal(skills, Skills.SkillDic.Count);
        Assert.Empty(Numbers);
        string[] warnings = [.. Lines.Skip(lines).Where(static line => line.StartsWith($"{LogKind.Warn}", StringComparison.Ordinal))];
        Assert.True(warnings.Length <= 2, string.Join('\n', warnings));
    }

    [Theory]
    [InlineData(0.1f)]
    [InlineData(0.5f)]
    [InlineData(0.8f)]
    public void A_ground_skill_aimed_at_a_body_strikes_it(float height)
    {
        EnterWastes(SampleRole.Mage);
        SwitchOffRepeats();
        var dummy = Spawn(Dummy);
        StepAside(-2, 0);
        Press(Button(SlotOf(SkillFamily.FireWall)));
        Step();
        var place = Camera.Main!.WorldToScreen(Space.Raise(dummy.Owner.WorldPosition, dummy.m_info.m_hight * height));
        Fake.Press(new(place.X, place.Y));
        Step();
        Release();
        Wait(3);
        Assert.Contains(dummy.m_info.m_ID, Numbers.Select(static number => number.Unit));
    }

    /// <summary>Neither the blows that repeat themselves nor auto-fight betray him, and he strikes nobody back.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Who_hides_in_a_fight_stays_hidden(bool isAutoFight)
    {
        EnterWastes(SampleRole.Taoist);
        Skills.SetAllShowSlot(2, Skills.SkillDic.Values.First(static skill => skill.m_info.Family == SkillFamily.Hiding).m_info.m_id);
        Command($"prop {(int)Property_Type.PkState} {(int)MainCharacterPkPattern.PkPattern_All}");
        Push(new gs2c_look_info_player { id = 7, name = "行者", leaguename = "", x = Ground.Wire(Hero.At.X), y = Ground.Wire(Hero.At.Z), hp = 9 });
        Until(static () => PlayerManager.instance.Find(7) is not null);
        MessageCharacterController[] attackers = [Spawn(Dummy), PlayerManager.instance.Find(7)!];
        GameGlobalData.instance.mSeleteCharacter = attackers[0];
        if (isAutoFight)
            AutoRealize.instance.Start();
        else
            Press(Button(0));
        Until(() => Sent<c2gs_use_skill>().Count > 2);
        Press(Button(2));
        Until(() => Sent<c2gs_use_skill>().Exists(static cast => cast.skill_id / 100 == SkillFamily.Hiding), 3);
        for (int blow = 0; blow < 50; blow++)
        {
            HeroCasts.instance.BeatBack(attackers[blow % 2]);
            Wait(0.1);
        }
        Assert.Equal((true, SkillFamily.Hiding), (Hero.mIsInvisible, Sent<c2gs_use_skill>()[^1].skill_id / 100));
    }

    /// <summary>Also when it is held until the stun is over.</summary>
    [Fact]
    public void A_press_on_the_attack_button_during_a_stun_keeps_the_enemy()
    {
        EnterWastes(SampleRole.Warrior);
        SwitchOffRepeats();
        Spawn(Dummy);
        var second = GameGlobalData.instance.mSeleteCharacter = Spawn(Dummy);
        Command("condition 27");
        Fake.Press(UiQuery.CentreOf(Find(Button(0))));
        Step();
        Command("condition");
        Fake.Release();
        Step();
        Assert.Same(second, GameGlobalData.instance.seleteCharacter);
    }

    [Fact]
    public void A_monster_that_ice_has_slowed_comes_on_without_halts()
    {
        const int Ice = 1204, Frames = 50, FewFrames = 10;
        EnterWastes(SampleRole.Mage);
        SwitchOffRepeats();
        var wolf = Spawn(2003);
        GameGlobalData.instance.mSeleteCharacter = wolf;
        OnServer(session =>
            session.Server.Shared<Population>().Entities.Single(entity => entity.Id == wolf.m_info.m_ID).Health = 1_000_000);
        float speed = wolf.m_info.m_speed;
        Press(Button(SlotOf(Ice)));
        Until(() => wolf.mIsSlowDown);
        StepAside(-8, 0);
        int halts = 0;
        for (int frame = 0; frame < Frames; frame++)
        {
            var place = wolf.Owner.Position;
            Step();
            halts += wolf.Owner.Position == place ? 1 : 0;
        }
        Assert.True(wolf.mIsSlowDown);
        Assert.InRange(halts, 0, FewFrames);
        Until(() => !wolf.mIsSlowDown);
        Step();
        Assert.Equal(speed, wolf.m_info.m_speed);
    }

    /// <summary>The shield waits until it is over.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_he_casts_by_himself_ends_neither_a_gesture_nor_a_gathering(bool gathers)
    {
        Enter(SampleRole.Mage);
        if (gathers)
            Gathering.instance.Begin(static () => { });
        else
            EventDeleManager.instance.intimateRoleSelectEvent!(Anim_State.SOLO, 1, Hero.m_info.m_ID);
        Wait(1);
        for (int i = 0; i < HeroCasts.instance.AutoSkills.Count; i++)
            HeroCasts.SwitchAutoSkill(i, true);
        Wait(1);
        Assert.Empty(Sent<c2gs_use_skill>());
        PressKey(Key.Right, 0.3);
        Until(() => Sent<c2gs_use_skill>().Count == 1, 2);
    }

    [Fact]
    public void A_blade_that_the_server_cannot_hear_of_does_not_cool_down()
    {
        EnterWastes(SampleRole.Warrior);
        Skills.SetAllShowSlot(3, Skills.AllShowSlot[SlotOf(SkillFamily.RagingFire)]);
        Server.Command($"silent {nameof(c2gs_reconnect)}");
        Server.Command("drop 0");
        Until(() => ClientSession.IsRestoring);
        PressKey(Key.Q);
        Assert.Equal(0, Skills.GetSlotSkill(3)!.CooldownLeft);
    }
}
