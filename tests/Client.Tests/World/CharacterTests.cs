using System.Numerics;

namespace Willowgate.Tests.World;

public sealed class CharacterTests : InWorld
{
    /// <summary>Records which effects are played on which units.</summary>
    sealed class Effects : IUnitEffects
    {
        public List<string> Played { get; } = [];

        public SceneObject? On(SceneObject owner, string name, in EffectPlace place, bool once)
        {
            Played.Add(name);
            return new SceneObject(name, owner);
        }

        public SceneObject? At(Vector3 place, string name) => null;
        public bool Cast(MessageCharacterController caster, SkillDef skill, long target, long time) => false;
        public void PlaySound(int id, SceneObject from) { }
    }

    static PlayerBase Add(gs2c_look_info_player look)
    {
        Tell(look);
        return PlayerManager.instance.Find(look.id)!;
    }

    [Fact]
    public void A_record_holds_what_came_with_the_unit()
    {
        var look = Player(7, 3, 4);
        (look.value_flags, look.move_speed, look.coat) = (6, 25000, 10121);
        look.grade.AddRange([new() { id = 8, value = 2 }, new() { id = 10, value = 1 }, new() { id = 8, value = 3 }, new() { id = 81, value = 500 }]);
        var info = Add(look).m_info;
        Assert.Equal((CommonEnum.Career_Type.Master, 1, 2.5f, 3, true, "mage_man_1", 500),
            (info.m_career, info.m_sex, info.m_speed, info.m_jobLev, info.isHaveKuangbaoTitle, info.m_modelName, info.m_attackSpeed_add));

        // The highest of a monster's 32 condition bits is not a sign bit.
        var monster = Monster(8, 1, 1);
        monster.charstate = int.MinValue;
        Tell(monster);
        Assert.Equal(GameDefaultSet.seriouslyInjured, MonsterManager.instance.Find(8)!.m_info.m_state);
    }

    [Fact]
    public void The_health_event_is_raised_for_other_units_too()
    {
        var heard = new List<(int, int, long)>();
        void Hear(int health, int most, long id) => heard.Add((health, most, id));
        UIEventManager.instance.AddEvent<int, int, long>(UIEventEnum.HeroHealth, Hear);
        Add(Player(7, 3, 4));
        Tell(new gs2c_player_single_property_sync { player_id = 7, type = (int)Property_Type.HpMax, value = 200 });
        Tell(new gs2c_player_single_property_sync { player_id = 7, type = (int)Property_Type.Hp, value = 40 });
        UIEventManager.instance.RemoveEvent<int, int, long>(UIEventEnum.HeroHealth, Hear);
        Assert.Equal((40, 200, 7), heard[^1]);
        Assert.Equal(2, heard.Count);
    }

    [Fact]
    public void Only_new_conditions_start_their_effects()
    {
        var effects = new Effects();
        IUnitEffects.Current = effects;
        var unit = Add(Player(7, 3, 4));
        Run(0.1);
        effects.Played.Clear();
        void Sync(long mask) => Tell(new gs2c_player_single_property_sync { player_id = 7, type = 9, value = mask });

        Sync(GameDefaultSet.posion | GameDefaultSet.seriouslyInjured | GameDefaultSet.Lucency_STATE);
        Sync(GameDefaultSet.posion | GameDefaultSet.fireBorn);
        Assert.Equal(["FX_debuff_zhongdu", "FX_debuff_zhongshang", "FX_debuff_ranshao"], effects.Played);
        Assert.True(unit is { mIsPosion: true, mIsFireBorn: true, mIsLucency: false, mIsSeriouslyInjured: false });
        Assert.Null(unit.Owner.Child("FX_debuff_zhongshang"));
        unit.CloseAllStateEffect();
        Assert.False(unit.mIsPosion);
        Assert.Equal(GameDefaultSet.posion | GameDefaultSet.fireBorn, unit.m_info.m_state);
    }

    [Fact]
    public void The_locks_of_several_conditions_end_with_the_last()
    {
        var hero = StandingHero.At(0, 0);
        string heard = "";
        void Off() => heard += "skills off ";
        void On() => heard += "skills on ";
        SceneEventManager.instance.AddEvent(SceneEventEnum.StopSkillControl, Off);
        SceneEventManager.instance.AddEvent(SceneEventEnum.StartSkillControl, On);
        foreach (long mask in (long[])[GameDefaultSet.SILENCE, GameDefaultSet.SILENCE | GameDefaultSet.dizziness, GameDefaultSet.dizziness, 0])
            hero.SwitchState(mask);
        Assert.Equal("skills off skills on ", heard);
        SceneEventManager.instance.RemoveEvent(SceneEventEnum.StopSkillControl, Off);
        SceneEventManager.instance.RemoveEvent(SceneEventEnum.StartSkillControl, On);
    }

    [Theory]
    [InlineData(true, GameDefaultSet.DEAD_STATE, 1)]
    [InlineData(false, GameDefaultSet.DEAD_STATE, 0)]
    [InlineData(true, 0, 0)]
    public void A_hero_still_dead_after_a_reconnect_is_offered_revival_once(bool isDead, long mask, int expected)
    {
        StandingHero.At(0, 0).IsInDeadState = isDead;
        Add(Player(7, 3, 4));
        int offers = 0;
        void Offer() => offers++;
        CharacterManager.instance.HeroStillDead += Offer;
        (ChoiceRoleData.instance.b, CommonHint.m_autoSend) = (true, false);
        Tell(new gs2c_player_single_property_sync { player_id = 7, type = 9, value = mask });
        Assert.True(ChoiceRoleData.instance.b);
        Tell(new gs2c_player_single_property { type = 9, value = mask });
        Tell(new gs2c_player_single_property { type = 9, value = mask });
        CharacterManager.instance.HeroStillDead -= Offer;
        Assert.Equal((expected, expected > 0, false), (offers, CommonHint.m_autoSend, ChoiceRoleData.instance.b));
        CommonHint.m_autoSend = false;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Only_auto_fight_drops_a_target_that_joins_the_heros_camp(bool isAutoFighting)
    {
        var hero = StandingHero.At(0, 0);
        (hero.m_info.m_camp, hero.IsAutoFighting) = (1, isAutoFighting);
        IMapRules.Current = new PlainMap { Type = Map_Type.NightFight };
        GameGlobalData.instance.mSeleteCharacter = Add(Player(7, 3, 4));
        Tell(new gs2c_player_single_property_sync { player_id = 7, type = (int)Property_Type.CampID, value = 1 });
        Assert.Equal(isAutoFighting, GameGlobalData.instance.seleteCharacter is null);
    }

    /// <summary>10 is in the hero's team, 11 in his guild, 12 red-named and behind him, 13 at his side and in his camp.</summary>
    [Theory]
    [InlineData(1, false, 0, "10 11 12 13")]
    [InlineData(2, false, 0, "11 12 13")]
    [InlineData(3, false, 0, "10 12 13")]
    [InlineData(5, false, 0, "12")]
    [InlineData(0, false, 0, "")]
    [InlineData(4, true, 0, "10 11")]
    [InlineData(4, false, 24, "10 11 12")]
    public void The_PK_mode_filters_the_targets(int mode, bool isForward, int map, string expected)
    {
        var hero = StandingHero.At(10, 10).m_info;
        (hero.m_leagueName, hero.m_camp, Helpers.playerData.m_info.m_pkState) = ("松风社", 1, mode);
        Relations.instance.Team = () => [10];
        IMapRules.Current = new PlainMap { Type = (Map_Type)map };
        Add(Player(10, 10, 11));
        Add(Player(11, 12, 12)).m_info.m_leagueName = "松风社";
        Add(Player(12, 10, 9)).m_info.m_pkValue = Helpers.instance.PkValueInterval[1];
        Add(Player(13, 11, 10)).m_info.m_camp = 1;
        Add(Player(14, 10, 13));
        Dictionary<CharacterBase, float> found = [];
        PlayerManager.instance.GetNearList(found, hero.m_pos, 2, isForward);
        Assert.Equal(expected, string.Join(' ', found.Keys.Select(unit => unit.m_info.m_ID).Order()));
    }

    [Fact]
    public void An_invisible_player_is_neither_a_target_nor_a_dot_on_the_small_map()
    {
        var hero = StandingHero.At(10, 10);
        Helpers.playerData.m_info.m_pkState = (int)MainCharacterPkPattern.PkPattern_All;
        Dictionary<CharacterBase, float> found = [];
        List<MiniPosInfo> dots = [];
        // His figure has not loaded yet.
        var look = Player(7, 10, 11);
        look.charstate = (int)GameDefaultSet.INVISIBLE_STATE;
        var other = Add(look);
        foreach (long? state in (long?[])[null, 0, GameDefaultSet.INVISIBLE_STATE])
        {
            if (state is { } mask)
                other.SwitchState(mask);
            GameGlobalData.instance.mSeleteCharacter ??= other;
            bool isSeen = state == 0;
            found.Clear();
            dots.Clear();
            PlayerManager.instance.GetNearList1(found, hero.Owner.Position, 7);
            PlayerManager.instance.GetPlayerPos(7, dots);
            Assert.Equal((isSeen, isSeen, isSeen), (found.Count > 0, dots.Count > 0, GameGlobalData.instance.seleteCharacter is not null));
        }
    }

    [Theory]
    [InlineData(2, new long[] { 15, 16 }, new long[] { 15, 16 })]
    [InlineData(4, new long[] { 15, 16 }, new long[] { 10, 11, 15, 16 })]
    [InlineData(1, new long[] { 16, 15 }, new long[] { 16 })]
    [InlineData(0, new long[] { 15 }, new long[0])]
    public void The_team_is_drawn_first_then_the_nearest(int most, long[] team, long[] drawn)
    {
        StandingHero.At(0, 0);
        LocallySaveFile.instance.GetAcc("test");
        LocallySaveFile.instance.ScreenNumLevel = 99;
        Relations.instance.Team = () => team;
        for (long id = 10; id < 17; id++)
            Tell(Player(id, (int)(id - 8), 0));
        Run(0.2);
        LocallySaveFile.instance.ScreenNumLevel = most;
        Assert.Equal(drawn, PlayerManager.instance.All.Where(unit => unit.resObj is { Active: true }).Select(unit => unit.m_info.m_ID));
    }

    /// <summary>The selected one does not vanish because others are nearer now.</summary>
    [Theory]
    [InlineData(0, new long[] { 17, 18 })]
    [InlineData(10, new long[] { 10, 18 })]
    public void The_visibility_cap_is_resorted_as_the_hero_moves(long selected, long[] drawn)
    {
        var hero = StandingHero.At(0, 0);
        LocallySaveFile.instance.GetAcc("test");
        LocallySaveFile.instance.ScreenNumLevel = 2;
        for (long id = 10; id < 20; id++)
            Tell(Player(id, (int)(id - 8), 0));
        GameGlobalData.instance.mSeleteCharacter = PlayerManager.instance.Find(selected);
        hero.m_info.m_pos = new(9.6f, 0, 0);
        Run(5.5);
        Assert.Equal(drawn, PlayerManager.instance.All.Where(unit => unit.resObj is { Active: true }).Select(unit => unit.m_info.m_ID));
    }

    [Fact]
    public void Of_equally_distant_players_the_first_are_drawn()
    {
        LocallySaveFile.instance.GetAcc("test");
        LocallySaveFile.instance.ScreenNumLevel = 3;
        for (long id = 10; id < 50; id++)
            Tell(Player(id, 4, 4));
        PlayerManager.instance.ShowPlayerTypeChange();
        Run(0.3);
        Assert.Equal([10, 11, 12], PlayerManager.instance.All.Where(unit => unit.resObj is { Active: true }).Select(unit => unit.m_info.m_ID));
    }

    [Theory]
    [InlineData(12)]
    [InlineData(30)]
    public void A_player_beyond_the_cap_is_drawn_at_once_when_he_or_his_pet_is_selected(long selected)
    {
        LocallySaveFile.instance.GetAcc("test");
        LocallySaveFile.instance.ScreenNumLevel = 2;
        for (long id = 10; id < 13; id++)
            Tell(Player(id, 1, 1));
        Tell(new gs2c_look_info_pet { id = 30, master_id = 12, data_id = 40001, x = Wire(2), y = Wire(1), hp = 9 });
        Run(0.2);
        GameGlobalData.instance.mSeleteCharacter = PlayerManager.instance.Find(selected) ?? (MessageCharacterController?)PetManager.instance.Find(selected);
        Run(0.2);
        Assert.Equal([10, 12], PlayerManager.instance.All.Where(unit => unit.resObj is { Active: true }).Select(unit => unit.m_info.m_ID));
        Assert.True(PetManager.instance.Find(30)!.resObj!.Active);
    }

    /// <summary>But not the selected one.</summary>
    [Theory]
    [InlineData(0, 10)]
    [InlineData(10, 11)]
    public void A_late_teammate_displaces_another_player_at_the_cap(long selected, long displaced)
    {
        LocallySaveFile.instance.GetAcc("test");
        LocallySaveFile.instance.ScreenNumLevel = 2;
        Relations.instance.Team = () => [12];
        for (long id = 10; id < 13; id++)
        {
            Tell(Player(id, 1, 1));
            GameGlobalData.instance.mSeleteCharacter ??= PlayerManager.instance.Find(selected);
        }
        Run(0.2);
        var hidden = PlayerManager.instance.All.Single(static unit => unit.resObj is not { Active: true });
        Assert.Equal(displaced, hidden.m_info.m_ID);

        // A hidden player's effects are hidden too.
        hidden.SwitchState(GameDefaultSet.frozon);
        Assert.False(hidden.Owner.Child(0).Active);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void A_removed_unit_is_deselected_and_can_be_selected_when_it_returns(bool isAlone)
    {
        List<long?> targets = [];
        void Note(MessageCharacterController? target) => targets.Add(target?.m_info.m_ID);
        EventDeleManager.instance.characterControllerEvent += Note;
        GameGlobalData.instance.mSeleteCharacter = Add(Player(7, 3, 4));
        if (isAlone)
            Tell(new gs2c_actor_disapearlist { id_list = { 7 } });
        else
            CharacterManager.instance.Clear();
        Run(0.1);
        GameGlobalData.instance.mSeleteCharacter = Add(Player(7, 3, 4));
        EventDeleManager.instance.characterControllerEvent -= Note;
        Assert.Equal([7, null, 7], targets);
    }

    [Fact]
    public void Searches_skip_the_dead_the_unreachable_and_the_dummy()
    {
        StandingHero.At(10, 10);
        foreach (var (id, x, row) in (ReadOnlySpan<(long, int, int)>)[(1001, 11, 401052), (1002, 12, 2003),
            (1003, 13, 2003), (1004, 14, 2002), (1005, 16, 2002)])
            Tell(Monster(id, x, 10, row));
        var monsters = MonsterManager.instance;
        long? Near(float range, bool dummy = false) => monsters.GetNear(new(10, 0, 10), range, true, dummy)?.m_info.m_ID;

        Assert.Equal(1002, Near(5));
        Assert.Equal(1001, Near(5, dummy: true));
        monsters.Find(1002)!.OnDead(0);
        monsters.CantFindPathMonsterList.Add(1003);
        Assert.Equal((1004, (long?)null), (Near(4), Near(3.9f)));
        monsters.MonsterDoNotWalkClear2();
        Assert.Equal(1003, Near(5));
        Assert.Equal([1001, 1003, 1004], monsters.GetNearGridAll(new(12, 0, 10), 2).Select(unit => unit.m_info.m_ID));
        Assert.Equal(1003, monsters.GetNear(new(0, 0, 0), species: 2003)!.m_info.m_ID);
    }

    [Fact]
    public void A_paired_gesture_moves_the_partner_and_returns_her_afterwards()
    {
        var her = Player(8, 5, 4);
        her.value_flags = 1;
        CharacterBase[] both = [Add(Player(7, 3, 4)), Add(her)];
        Run(0.2);
        Tell(new gs2c_player_action_play { player_id = 7, other_role_id = 8, action_id = 4 });
        Run(0.5);
        Assert.Equal([PoseKind.Gesture, PoseKind.Gesture], both.Select(unit => unit.Pose.Kind));
        Assert.Equal(3, PlaceOf(both[0]).X);
        Assert.InRange(Vector3.Distance(both[0].Owner.Position, both[1].Owner.Position), 0.2f, 0.5f);

        Tell(new gs2c_player_action_play { player_id = 7, other_role_id = 8 });
        Run(0.2);
        Assert.Equal([PoseKind.Stand, PoseKind.Stand], both.Select(unit => unit.Pose.Kind));
        Assert.Equal(new(5, 4), PlaceOf(both[1]));
    }

    [Fact]
    public void Money_changes_update_the_balance_and_show_tips()
    {
        var told = new List<string>();
        UIEventManager.instance.AddEvent<string>(UIEventEnum.SideTip, told.Add);
        var player = GameGlobalData.instance.playerData;
        player.baseAttr[32] = 5000;
        Tell(new gs2c_money_changed { money_type = 1, money_value = 300 });
        Tell(new gs2c_money_changed { money_type = 1, money_value = 120 });
        Tell(new gs2c_money_changed { money_type = 5, money_value = 150, change_reason = 1001 });
        Assert.Equal(["消耗：金币*180"], told);
        Assert.Equal((120, 150, 150L, 50L), (player.m_coin, player.m_yinliang, player.changeCount, player.jiachengVal));
        UIEventManager.instance.RemoveEvent<string>(UIEventEnum.SideTip, told.Add);
    }

    [Theory]
    [InlineData(120, 190, "[ffffff]攻击：[-][00ff00]20[-]-[ff0000]10[-]")]
    [InlineData(int.MinValue + 100, 200, "[ffffff]攻击：[-][ff0000]2147483648[-]-[00ff00]0[-]")]
    public void A_changed_attribute_pair_is_shown_in_one_line(int min, int max, string line)
    {
        UIManager.instance.OpenUI<UIMessageNew>();
        Run(0.1);
        var attributes = GameGlobalData.instance.playerData.baseAttr;
        (attributes[6], attributes[7]) = (100, 200);
        Tell(new gs2c_player_fight_property { element_properity = { new() { id = 7, value = max }, new() { id = 6, value = min } } });
        Assert.True(UIMessageNew.IsSameAttrStr(line));
    }

    [Fact]
    public void A_tap_on_an_NPC_opens_the_service_of_its_row()
    {
        StandingHero.At(3, 3);
        var lines = new List<string>();
        NpcServices.Register(NpcServices_Type.NPC_OpenUI, npc => lines.Add($"{npc.m_info.m_name}: service"));
        NpcServices.instance.GatheringTask = npc =>
        {
            lines.Add($"{npc.m_info.m_name}: gathering");
            return null;
        };
        UIEventManager.instance.AddEvent<string>(UIEventEnum.NewMessage, lines.Add);
        foreach (int row in (int[])[3001, 3002, 3003])
            Tell(new gs2c_look_info_npc { id = row, npc_data_id = row, x = Wire(4), y = Wire(4) });
        Run(0.1);
        lines.Clear();
        foreach (var npc in NpcManager.instance.All)
            npc.OnClick();
        UIEventManager.instance.RemoveEvent<string>(UIEventEnum.NewMessage, lines.Add);
        Assert.Equal(["仓库掌柜: service", "草药丛: gathering", "功能暂未开放"], lines);
    }

    /// <summary>The petals of a dance, the cloud under his new beast and the blood of a blow.</summary>
    [Theory]
    [InlineData(false, 3)]
    [InlineData(true, 0)]
    public void A_hidden_player_has_no_effects(bool isHidden, int expected)
    {
        IUnitEffects.Current = new UnitEffects();
        var dancer = Add(Player(7, 3, 4));
        Run(0.3);
        GameGlobalData.instance.m_isShowPlayerMesh = !isHidden;
        PlayerManager.instance.ShowPlayerTypeChange();
        Tell(new gs2c_player_action_play { player_id = 7, action_id = 3 });
        Tell(new gs2c_look_info_pet { id = 9, master_id = 7, data_id = 40001, x = Wire(5), y = Wire(4), hp = 9, first = 1 });
        Run(0.3);
        dancer.PlayHurt();
        var free = EffectManager.instance.root;
        SceneObject?[] effects = [dancer.Owner.Child("effect_petals(Clone)"), .. Enumerable.Range(0, free.ChildCount).Select(free.Child)];
        Assert.Equal(expected, effects.Count(static effect => effect is { Active: true }));
    }
}
