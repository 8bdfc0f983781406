using Willowgate.PracticeServer;

namespace Willowgate.Tests.Growth;

public sealed class PetTests : InGame
{
    const int Fox = 40021, Deer = 40024;

    static GraceBase? Companion => GraceManager.instance.Find(Helpers.PlayerInfo.curBuff, Helpers.PlayerInfo.m_ID);
    static PetBase OwnBeast => PetManager.instance.All.Single(pet => pet.m_info.masterId == Helpers.PlayerInfo.m_ID);

    static float CellsFromHero(CharacterBase unit) => Vector3.Distance(unit.Owner.Position, Hero.Owner.Position) / Define.MapGridX;

    void GoToField(int map = 1002)
    {
        Command($"map {map}");
        Until(() => GameGlobalData.instance.mapData.m_mapID == map && !SceneHelper.bIsChangeScene);
    }

    [Fact]
    public void A_beast_follows_obeys_by_one_request_a_click_and_takes_its_panel_along()
    {
        Enter(SampleRole.Taoist);
        Assert.False(Sees("m_pet_parent/attack"));
        var skill = OnServer(session => session.Of<SkillBook>().Entries.First(entry => entry.Row.Kind == CommonType.Summon).Row);
        GatewayClient.Inst.Send(new c2gs_use_skill { skill_id = skill.m_id });
        Until(() => PetManager.instance.All.Count == 2);
        Assert.Equal(1, PetManager.instance.HavePetTotal());

        Press("m_pet_parent/rest");
        Command("place 62 50");
        Wait(3);
        Assert.True(CellsFromHero(OwnBeast) > 8);
        Press("m_pet_parent/guard");
        Until(() => CellsFromHero(OwnBeast) < 3);
        Assert.Equal([7, 1], Sent<c2gs_petuseskill>().Select(request => request.skillId));

        // It rests on the next map too, with the health that it had.
        Press("m_pet_parent/rest");
        OnServer(session => session.Server.Shared<Population>().Entities.OfType<PetEntity>().Single(pet => pet.Master is not null).Health = 77);
        GoToField();
        Until(() => Sees("m_pet_parent/attack"));
        var home = MonsterrefreshDefManager.data.Values.First(spot => spot.m_map_id == 1002);
        Command($"place {home.m_bornx} {home.m_borny}");
        Wait(3);
        Assert.True(CellsFromHero(OwnBeast) > 8);
        Assert.Equal(77, OwnBeast.m_info.m_HP);
        Press("m_pet_parent/attack");
        Until(() => MonsterManager.instance.All.Any(monster => monster.m_info.m_HP < monster.m_info.m_maxHP));

        // It goes on following him and fighting for him after a lost connection.
        long key = ChoiceRoleData.instance.useKey;
        Server.Command("drop 0");
        Until(() => ChoiceRoleData.instance.useKey != key && ClientSession.State == SessionState.Playing, 40);
        Settle();
        Command($"place {home.m_bornx + 8} {home.m_borny}");
        Until(() => CellsFromHero(OwnBeast) < 3);
        OnServer(session => Monsters(session).ForEach(static monster => monster.Health = monster.MaxHealth));
        Command($"place {home.m_bornx} {home.m_borny}");
        Until(() => OnServer(session => Monsters(session).Exists(static monster => monster.Health < monster.MaxHealth)));

        Command("pet off");
        Until(() => !Sees("m_pet_parent/attack"));

        static List<WildMonster> Monsters(Session session) => [.. session.Server.Shared<Population>().Entities.OfType<WildMonster>()];
    }

    [Fact]
    public void A_beast_that_is_out_grows_with_the_skill_that_summoned_it()
    {
        Enter(SampleRole.Taoist);
        int skill = OnServer(static session => session.Of<SkillBook>().Entries.First(entry => entry.Row.Kind == CommonType.Summon).Row.m_id);
        GatewayClient.Inst.Send(new c2gs_use_skill { skill_id = skill });
        Until(() => PetManager.instance.HavePetTotal() == 1);
        int before = PercentOfBlow();
        GatewayClient.Inst.Send(new c2gs_level_up_skill { skill_id = skill });
        Until(() => PetManager.instance.HavePetTotal() == 1 && PercentOfBlow() > before);

        static int PercentOfBlow() =>
            SkillDefManager.GetDataByID(int.Parse(PetDefManager.GetDataByID(OwnBeast.m_info.m_configID)!.m_skillid, null))!.m_powerPercent;
    }

    [Theory]
    [InlineData(1)]
    [InlineData(7)]
    public void What_stands_in_its_way_keeps_no_beast_from_its_master(int width)
    {
        Enter(SampleRole.Taoist);
        Command("pet 40001");
        Wait(3);
        var beast = OnServer(_ => Enumerable.Range(0, 10_000).Select(static index => new Cell(index % 100, index / 100)).First(cell =>
            IsFree(cell) && IsFree(cell with { X = cell.X - 1 }) && IsFree(cell with { X = cell.X + 6 })
            && Enumerable.Range(-width / 2, width).All(row => !IsFree(new(cell.X + 1, cell.Z + row)))));
        Command($"place {beast.X - 1} {beast.Z}");
        Until(() => CellsFromHero(OwnBeast) < 3);
        Press("m_pet_parent/rest");
        Command($"place {beast.X + 6} {beast.Z}");
        Wait(1);
        Assert.True(CellsFromHero(OwnBeast) > 4);
        Press("m_pet_parent/guard");
        Until(() => CellsFromHero(OwnBeast) < 3);

        static bool IsFree(Cell cell) => Ground.IsFree(GameGlobalData.instance.mapData.m_mapID, cell);
    }

    /// <summary>Up to two cells south of him it hides him, and north of him he hides it.</summary>
    [Fact]
    public void A_beast_stands_neither_in_its_enemy_nor_in_before_or_behind_its_master()
    {
        Enter(SampleRole.Taoist);
        GoToField(30001);
        Command("spawn 30009");
        Command("pet 40001");
        Until(() => OnServer(static session => session.Server.Shared<Population>().Entities.OfType<PetEntity>()
            .Any(pet => pet.Master is not null && !pet.IsNew)));
        Assert.False(IsInTheWay());
        foreach (int south in (int[])[0, 2, -2])
        {
            var at = OnServer(_ => Beast().At);
            Command($"place {at.X} {at.Z + south}");
            Wait(1.5);
            Assert.False(IsInTheWay());
        }

        PetEntity Beast() => Server.Shared<Population>().Entities.OfType<PetEntity>().Single(static pet => pet.Master is not null);
        bool IsInTheWay() => OnServer(session =>
        {
            var world = session.Server.Shared<Population>();
            var beast = Beast();
            var master = session.Of<RoleLocation>().At;
            return (beast.At.X == master.X && beast.At.Z - master.Z is >= -2 and <= 2) || world.HasMonsterOn(beast.Map, beast.At);
        });
    }

    [Fact]
    public void A_beast_also_fights_an_enemy_beside_which_a_crowd_leaves_no_room()
    {
        Enter(SampleRole.Taoist);
        GoToField(30001);
        Command("spawn 401052 24");
        Command("pet 40001");
        var enemy = OnServer(static session => session.Server.Shared<Population>().Entities.OfType<WildMonster>().Single(monster =>
            monster.Map == 30001 && monster.At == session.Of<RoleLocation>().At with { X = session.Of<RoleLocation>().At.X + 1 }));
        GatewayClient.Inst.Send(new c2gs_petuseskill { skillId = 8, targetId = enemy.Id });
        Until(() => OnServer(_ => enemy.Health < enemy.MaxHealth), 10);
    }

    [Fact]
    public void Another_players_beast_is_hidden_with_him_and_the_heros_own_never()
    {
        Enter(SampleRole.Taoist);
        Command("pet 40001");
        Until(() => PetManager.instance.All.Count(static pet => pet is { resObj: not null, mBind: not null }) == 2);
        var other = PetManager.instance.All.Single(static pet => pet != OwnBeast);
        foreach (bool isShown in (bool[])[false, true])
        {
            Press("UIMain/see");
            Assert.Equal((isShown, true), (other.resObj!.Active, OwnBeast.resObj!.Active));
        }
        PlayerManager.instance.SwitchPlayerOnChangeShowType(0);
        Assert.Equal((false, true), (other.resObj!.Active, OwnBeast.resObj!.Active));
    }

    [Fact]
    public void A_holy_pet_follows_over_teleport_map_change_and_a_lost_line_and_a_neighbours_leaves_with_him()
    {
        Enter();
        Until(() => GraceManager.instance.All.Any(static pet => pet is { resObj.Active: true }));
        var neighbours = GraceManager.instance.All.First(static pet => pet is { resObj.Active: true });
        Press("UIMain/see");
        Assert.False(neighbours.resObj!.Active);
        Press("UIMain/see");
        Assert.True(neighbours.resObj.Active);
        UICharacter.OpenOwn(CharacterDetailPanelType.shengchong);
        Press("UICharacter/_btnFollow");
        Assert.Equal(Fox, Companion!.CurBuffId);
        Press("UICharacter/踏云仙鹿");
        Assert.False(Sees("UICharacter/_btnFollow") || Sees("UICharacter/_btnnotFollow"));
        Press("UICharacter/close");

        Push(new gs2c_teleport { id = Hero.m_info.m_ID, pos_x = Ground.Wire(80), pos_y = Ground.Wire(50) });
        Wait(0.1);
        Assert.InRange(CellsFromHero(Companion), 0.1f, 1.5f);
        GoToField();
        Until(() => Companion is { } companion && companion.resObj is { Active: true });
        Assert.Single(GraceManager.instance.All);
        var before = Companion;
        Command("drop 0");
        Until(() => Companion != before && Companion is { resObj.Active: true });
        LocallySaveFile.instance.ShowPet = false;
        Assert.False(Companion.resObj!.Active);
    }

    [Fact]
    public void A_new_holy_pet_follows_by_itself_and_its_end_takes_the_pick_up_range()
    {
        Enter();
        Command($"buff {Deer} 2");
        Until(() => Companion?.CurBuffId == Deer);
        float range = DropItemManager.instance.pickUpVal;
        Assert.True(range > 0);
        Until(() => HolyPets.ShownBuffOf("holy_deer") is null);
        Assert.Equal(0, DropItemManager.instance.pickUpVal);

        // Its share of the attribute goes, and comes back with the next one.
        foreach (int share in (int[])[-1, 0])
            OnServer(session => session.Of<PracticeServer.Progress>().SetBonus("deer", ((int)Attribute_Type.Pick_Radius, share)));
        Assert.Equal(range, DropItemManager.instance.pickUpVal);
    }

    [Fact]
    public void Another_players_holy_pet_runs_out_while_it_is_looked_at()
    {
        Enter();
        LookedAtPlayer.Record = new()
        {
            name = "甲", career = 2, sex = 1, shenchong = Deer,
            all_shen = { new player_buff_info { buff_id = Deer, duration = 50_000, total_time = 60_000 } },
        };
        Open<UICharacter>().OpenPanel(UICharacter.CharacterTabType.HolyThings, CharacterDetailPanelType.shengchong);
        Wait(5);
        UIEventManager.instance.OnEvent(UIEventEnum.BuffsChanged);
        Wait(0.1);
        Assert.InRange(int.Parse(Read("UICharacter/txt_timer").Split(' ')[1].TrimEnd('s')), 40, 46);
    }

    /// <summary>The fox comes from the story alone.</summary>
    [Fact]
    public void The_page_sends_nobody_to_the_mall_for_a_holy_pet_that_it_does_not_sell()
    {
        Enter(SampleRole.New);
        Open<UICharacter>().OpenPanel(UICharacter.CharacterTabType.HolyThings, CharacterDetailPanelType.shengchong);
        Assert.Equal("使用“九尾灵狐”激活", Read("UICharacter/source"));
        Press("UICharacter/碧玉麒麟");
        Settle();
        Assert.Equal("使用“碧玉麒麟”激活，商城有售", Read("UICharacter/source"));
    }

    [Theory]
    [InlineData(0, 10, 9)]
    [InlineData(45, 9, 9)]
    [InlineData(67.5f, 10, 10)]
    [InlineData(200, 10, 11)]
    [InlineData(-90, 11, 10)]
    public void A_companions_place_is_the_cell_behind_its_owner(float degrees, int x, int z) =>
        Assert.Equal(new(x, 0, z), GraceBase.CellBehind(new(10, 0, 10), degrees));

    [Fact]
    public void The_members_that_only_scripts_call_work()
    {
        Enter(SampleRole.Taoist);
        Command("pet 40001");
        HolyPets.Summon(Fox);
        Until(() => Companion?.resObj is not null);
        Companion!.SwitchMaterial(transparent: true, kind: 2);
        Assert.Equal(MaterialKind.Outline, Companion.resObj!.Below<MeshRenderer>()!.Shared[0].Kind);
        Assert.Same(OwnBeast, PetManager.instance.GetNear(OwnBeast.m_info.m_pos, 0));

        Open<UIBinghun>();
        Press("UIBinghun/pageTabs/tab_4");
        var refine = UIManager.instance.GetUI<UIBinghun>()!.Owner.Below<UIBinghunXilianPanel>()!;
        var cost = Find("UIBinghun/body/cost").Get<CostLine>()!;
        FunctionDetailTip.SetMatData(cost, 40, 9999);
        Assert.False(cost.IsAffordable);
        refine.UpStartRef(0);
        Until(() => cost.IsAffordable);
    }

    [Fact]
    public void A_beast_that_rises_replaces_its_earlier_row()
    {
        Enter();
        Push(new gs2c_init_lingshou_info { pet_list = { 40001, 40003 } }, new gs2c_draw_card { pet_list = { 40002, 40003, 999 } });
        Wait(0.1);
        Assert.Equal([40003, 40002], GameGlobalData.instance.petData.m_info.pet_id_list);
    }
}
