using Willowgate.PracticeServer;

namespace Willowgate.Tests.ForScripts;

public sealed class PetControllerTests : InGame
{
    [Fact]
    public void The_client_driven_pet_reports_its_walk_and_casts_at_each_new_target()
    {
        Enter(SampleRole.Taoist);
        Command("place 70 50");
        var pet = GameUnitCreater.CreateGameUnit<PetCharacterController>();
        pet.m_info.SetInfo(new gs2c_look_info_pet { id = 77, data_id = 40001, x = Ground.Wire(65), y = Ground.Wire(50) });
        pet.SetGrow();
        Until(() => Sent<c2gs_petstopmove>().Count == 1);
        Assert.Equal(new(69, 0, 50), pet.m_info.m_pos);
        var moves = Sent<c2gs_petmoveto>();
        Assert.Equal((6_600_000, 5_000_000), (moves[0].pos_infos.x, moves[0].pos_infos.y));
        Assert.InRange(moves.Count, 4 * Define.MapGridX / 0.2 - 1, 4 * Define.MapGridX / 0.2 + 2);

        foreach (long id in (long[])[501, 502])
        {
            Push(new gs2c_look_info_monster { id = id, monster_data_id = 2002, hp = 9, hpmax = 9, x = Ground.Wire(68), y = Ground.Wire(50) });
            Wait(0.1);
            GameGlobalData.instance.m_pet_seleteChatacter = MonsterManager.instance.Find(id);
            pet.OnSkill();
            Wait(2);
        }
        Assert.Equal([501, 502], Sent<c2gs_petuseskill>().Select(request => request.targetId));
    }

    [Fact]
    public void A_pet_finds_the_loot_around_it_and_reports_no_walk_that_is_cut_short()
    {
        Enter(SampleRole.Taoist);
        Command("place 70 50");
        OnServer(session => session.Server.Shared<Loot>().Drop(1001, new(60, 50), [Bag.NewItem(new(40))], session.Role, Loot.ProtectionSeconds));
        Until(() => DropItemManager.instance.Dic.Values.Any(drop => drop.isCanPickUp));

        var pet = GameUnitCreater.CreateGameUnit<PetCharacterController>();
        pet.m_info.SetInfo(new gs2c_look_info_pet { id = 77, data_id = 40001, x = Ground.Wire(65), y = Ground.Wire(50) });
        pet.RangeDirection();
        pet.SetGrow();
        Until(() => pet.m_fsm_machine.m_curState is PetCharacterMoveState);
        pet.CheckDropItems();
        Assert.Single(pet.targetsPos);
        ((PetCharacterMoveState)pet.m_fsm_machine.m_curState!).StopSendMove();
        pet.m_fsm_machine.Enter(pet, new PetCharacterDeadState(killer: 0));
        Wait(0.3);
        Assert.Null(pet.Live());
        Assert.Empty(Sent<c2gs_petstopmove>());
    }
}
