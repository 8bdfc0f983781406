using Willowgate.PracticeServer;

namespace Willowgate.Tests.Combat;

public sealed class RevivalTests : InFight
{
    const int Town = 1001;

    static bool IsOffered => Sees("UICommonHint/回城复活");

    void Die()
    {
        Command("die");
        Until(() => Hero.mDead);
    }

    /// <summary>Uses the ring up, so that the next death brings the dialog.</summary>
    void DieTwice()
    {
        EnterWastes(SampleRole.Warrior);
        Die();
        // The command has let half a second of the ring's four pass.
        Wait(3.3);
        Assert.True(Hero.mDead && !IsOffered);
        Until(() => !Hero.mDead, 1);
        Die();
        Until(() => IsOffered, 1);
    }

    void UntilInTown() => Until(() => GameGlobalData.instance.mapData.m_mapID == Town && !SceneHelper.bIsChangeScene && !Hero.mDead, 40);

    [Fact]
    public void The_ring_revives_him_once_and_then_gold_or_the_town_do()
    {
        DieTwice();
        int gold = Helpers.playerData.m_gold;
        Press("UICommonHint/原地复活");
        Assert.True(Hero.mDead);
        Wait(3);
        Press("UICommonHint/原地复活");
        Assert.False(Hero.mDead || IsOffered);
        Assert.Equal(gold - 10, Helpers.playerData.m_gold);

        Die();
        Press("UICommonHint/回城复活");
        UntilInTown();
        Assert.Equal([1, 3, 4], Sent<c2gs_recover_life>().Select(request => request.recover_type));
    }

    [Fact]
    public void Left_alone_he_rises_in_the_town_after_half_a_minute()
    {
        DieTwice();
        Wait(28);
        Assert.True(IsOffered);
        UntilInTown();
    }

    [Fact]
    public void On_the_battle_ground_he_rises_after_a_second()
    {
        EnterWastes(SampleRole.Warrior, BattleGround);
        Die();
        Until(() => !Hero.mDead, 1.3);
        Assert.Equal(4, Assert.Single(Sent<c2gs_recover_life>()).recover_type);
        Assert.Equal(BattleGround, GameGlobalData.instance.mapData.m_mapID);

        Command($"silent {nameof(c2gs_recover_life)}");
        Die();
        Wait(8);
        Assert.False(IsOffered);
        Command("clear");
        Until(() => !Hero.mDead, 8);
    }

    [Theory]
    [InlineData($"refuse {nameof(c2gs_recover_life)} 2")]
    [InlineData($"silent {nameof(c2gs_recover_life)}")]
    public void The_offer_returns_without_the_ring(string drill)
    {
        EnterWastes(SampleRole.Warrior);
        Command(drill);
        Die();
        Wait(4.5);
        if (drill.StartsWith("refuse"))
        {
            Assert.Contains("元宝不足", Read("UICommonHint"));
            Press("UICommonHint/确定");
        }
        Until(() => IsOffered, 5);
        Assert.Single(Sent<c2gs_recover_life>());
    }

    [Fact]
    public void He_rises_though_the_answer_was_lost_with_the_connection()
    {
        DieTwice();
        Wait(3);
        foreach (int id in (int[])[gs2c_role_effect.Id, gs2c_recover_life.Id])
            Command($"late {id} 600000");
        Press("UICommonHint/原地复活");
        Assert.True(Hero.mDead);
        Command("clear");
        Command("drop 0");
        Until(() => !Hero.mDead);
    }

    [Fact]
    public void The_ring_revives_him_though_the_line_was_down_when_it_was_due()
    {
        EnterWastes(SampleRole.Warrior);
        Die();
        Command("drop 1");
        Command("drop 0");
        Wait(6);
        Command("clear");
        Until(() => !Hero.mDead, 10);
        Assert.Equal(1, Assert.Single(Sent<c2gs_recover_life>()).recover_type);
    }

    [Fact]
    public void Without_gold_the_offer_leads_to_the_recharge_window_and_returns_after_it()
    {
        Enter(SampleRole.New);
        Command("task none");
        Die();
        Press("UICommonHint/原地复活");
        Press("UICommonHint/前往充值");
        Wait(6);
        Assert.False(IsOffered);
        Press("UIRecharge/close");
        Until(() => IsOffered, 6);
    }

    [Fact]
    public void Without_health_he_falls_at_the_next_report_about_anybody()
    {
        EnterWastes(SampleRole.Warrior);
        long dummy = Spawn(Dummy).m_info.m_ID;
        Push(new gs2c_player_single_property_sync { player_id = Hero.m_info.m_ID, type = (int)Property_Type.Hp },
            new gs2c_role_effect { effectList = { Fights.Effects(dummy, (Effect_Type.Hit, 5)) } });
        Assert.True(Hero.mDead);
    }

    [Fact]
    public void A_role_that_enters_dead_gets_the_offer()
    {
        DieTwice();
        Enter(SampleRole.Mage);
        Enter(SampleRole.Warrior);
        Until(() => IsOffered, 10);
    }

    [Fact]
    public void Whoever_has_no_revival_left_pays_nothing_for_the_way_home()
    {
        const int NightBattle = 73, Revivals = 5, Price = 10;
        Enter();
        Command("money 2 100");
        Command($"activity {NightBattle} open");
        GatewayClient.Inst.Send(new c2gs_pre_enter_map_activity { activity_id = NightBattle });
        Until(() => IMapRules.Current.Type == Map_Type.NightFight && IsInWorld);
        for (int death = 0; death <= Revivals; death++)
        {
            Command("die");
            GatewayClient.Inst.Send(new c2gs_recover_life { recover_type = (int)Revival.ForGold });
            Wait(1, frame: 0.1);
        }
        Until(() => IMapRules.Current.Type == Map_Type.World_Map);
        Assert.Equal(100 - Revivals * Price, Helpers.playerData.m_gold);
    }

    [Theory]
    [InlineData("原地复活")]
    [InlineData("回城复活")]
    public void Who_has_risen_stays_up_though_his_health_comes_after_other_news(string way)
    {
        DieTwice();
        Wait(3);
        Command($"late {gs2c_player_single_property.Id} 1000");
        Press($"UICommonHint/{way}");
        Until(() => !Hero.mDead, 2);
        Spawn(Dummy);
        Wait(2);
        Assert.False(Hero.mDead || IsOffered);
    }
}
