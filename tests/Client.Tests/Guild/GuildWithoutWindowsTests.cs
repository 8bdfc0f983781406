using Willowgate.PracticeServer;

namespace Willowgate.Tests.Guilds;

/// <summary>Castle war, auction, warehouse and bosses, through the store alone.</summary>
public sealed class GuildWithoutWindowsTests : GuildTest
{
    public GuildWithoutWindowsTests() => Enter(SampleRole.Warrior);

    void Ask(Action send)
    {
        send();
        Wait(0.3);
    }

    [Fact]
    public void The_castle_war_has_three_phases_and_an_award_is_claimed_once()
    {
        Ask(() => Store.SendApplyCastleWarMsg(3));
        Ask(Store.SendCastleApplyListMsg);
        Assert.Equal((3, "青柳会"), (Store.m_Temple_Num, Store.m_CastleApplyList.Single().name));

        List<int> phases = [];
        string holder = "";
        UIEventEnum.CastlePhase.Subscribe((_, phase, _) => phases.Add(phase));
        UIEventEnum.CastleHolderChanged.Subscribe(name => holder = name);
        foreach (string time in (string[])["18:00", "19:30", "20:30", "21:30"])
        {
            Tell($"clock {time}");
            Ask(Store.SendOpenCastleMsg);
        }
        Assert.Equal([1, 2, 3], phases);
        Ask(Store.SendApplyCastleMsg);
        Assert.Contains(Helpers.Language(70387), Tips);

        Tell("castle holder 青柳会");
        Tell("castle award 1");
        Assert.Equal(("青柳会", true, true), (holder, Store.CanGetReward, TipsManager.instance.m_sandRe));
        int coins = Helpers.playerData.m_coin;
        Ask(() => Store.SendGetCastleAward(1));
        Ask(() => Store.SendGetCastleAward(1));
        Assert.Equal((coins + 50_000, 2, false), (Helpers.playerData.m_coin, Store.host_player_award, Store.CanGetReward));
    }

    [Theory]
    [InlineData("青柳会", true, 80123)]
    [InlineData("长风镖局", true, 80124)]
    [InlineData("长风镖局", false, 0)]
    public void A_decided_castle_war_mails_one_prize_to_those_who_took_part(string winner, bool applies, int prize)
    {
        if (applies)
            Ask(Store.SendApplyCastleMsg);
        Tell($"castle holder {winner}");
        Tell($"castle holder {winner}");

        var mails = OnServer(session => session.Of<Mailbox>().Mails.Where(mail => mail.title == "夺城之约").ToList());
        var expected = Goods.Parse(ActivityPrizeDefManager.GetDataByID(prize)?.m_awardItems ?? "");
        Assert.Equal(expected.Select(goods => goods.Id), mails.SelectMany(mail => mail.items).Select(item => item.item_data_id));
    }

    [Fact]
    public void Lots_are_bid_on_outbid_and_sold()
    {
        Ask(Store.SendOpenGuildAuctionMsg);
        var lot = Store.m_GuildAuctionInfo.Values.First();
        Assert.Equal((5, 2, 1), (Store.m_GuildAuctionInfo.Count, Store.MaxTable, Store.CurTable));
        // An addition is to the player's own bid.
        Ask(() => Store.SendGuildItemAuctionMsg(lot.m_id, 61));
        Assert.Equal((61, 61, true), (lot.m_bidding, lot.m_total, Tips.Contains("加价成功")));
        Tell("guild lot outbid");
        Ask(() => Store.SendGuildItemAuctionMsg(lot.m_id, 1));
        Assert.Equal((61, 71, true), (lot.m_bidding, lot.m_total, Tips.Contains("加价失败")));
        Tell($"money 2 {lot.m_total + 1}");
        Ask(() => Store.SendGuildItemAuctionMsg(lot.m_id, lot.m_total - lot.m_bidding + 1));
        Assert.Equal((72, 72), (lot.m_bidding, lot.m_total));

        Store.CurTable = 2;
        Tell("guild lot add");
        Tell("guild lot sell");
        Receive(new gs2c_league_auction_del { ids = { 999, 2 } });
        Assert.Equal((4, 1, 1), (Store.m_GuildAuctionInfo.Count, Store.MaxTable, Store.CurTable));
        Ask(Store.SendCloseGuildAuctionMsg);
        Ask(Store.SendCloseGuildAuctionMsg);
        Assert.Single(Sent<c2gs_close_league_auction>());
    }

    [Fact]
    public void An_item_is_donated_exchanged_and_recycled()
    {
        const int Coat = 10111;
        Tell($"give {Coat}");
        Ask(() => Store.SendHouseSetLimitLevel(30));
        Ask(Store.SendHouseOpen);
        Assert.Equal((30, 80), (Store.limit_lv, Store.warehouse_total_num));
        int held = UIHelper.GetItemNumber(Coat), fund = Store.m_fund;
        Store.warehouse_CurrentID = ItemManager.instance.GetPackageItemByConID(Coat)!.ID;

        Ask(() => Store.SendHouseItemDonate(Store.warehouse_CurrentID));
        Assert.Equal((Coat, held - 1, true), (Store.warehouse_Items.Single().item_id, UIHelper.GetItemNumber(Coat), Store.m_roleDevote > 3000));
        Ask(Store.SendHouseItemExChange);
        Assert.Equal((0, held, true), (Store.warehouse_Items.Count, UIHelper.GetItemNumber(Coat), Store.m_roleDevote < 3000));
        Ask(() => Store.SendHouseItemDonate(Store.warehouse_CurrentID));
        Ask(Store.SendHouseItemRecycle);
        Ask(Store.SendHouseLogs);
        Assert.Equal((0, true), (Store.warehouse_Items.Count, Store.m_fund > fund));
        Assert.Equal([1, 2, 1, 3], Store.warehouse_logs.Select(line => line.type));
    }

    [Fact]
    public void The_reminders_know_donations_skill_rows_and_gems()
    {
        var tips = TipsManager.instance;
        var skills = MainCharacterSkills.instance.GetSkillListByType(SkillType.Actively);
        Wait(0.5);
        Assert.Equal((true, 1), (tips.m_devoteRe, tips.m_skillIndexDicA[skills[1].m_info.m_name]));
        Assert.Equal(1, tips.m_skillIndexDicP.Values.Min());
        skills.ForEach(static skill => skill.exp = -1);
        Assert.Equal((false, 1), (tips.HavCanSkillUp, tips.m_rowIndex));
        skills[3].exp = skills[3].m_info.m_proficiency;
        Assert.Equal((true, 3), (tips.HavCanSkillUp, tips.m_rowIndex));

        Tell($"give {StoneDefManager.data.First(row => row.Value.m_compose_id != 0).Key} 3");
        Assert.True(tips.HavCanGemCompound);
        Helpers.playerData.m_coin = -1;
        Assert.False(tips.HavCanGemCompound);
    }

    [Fact]
    public void In_the_cave_the_steward_is_out_of_reach_and_the_leave_button_leads_home()
    {
        Tell("guild boss open");
        Tell("guild boss enter");
        Until(() => Sent<c2gs_enter_league>().Count > 0);
        Wait(2);
        Open<UIGuild>();
        Use("tab_4", "steward");
        Assert.Contains("帮会总管在青柳镇", Tips);
        Press("UIMain/离开");
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1001);
    }

    [Fact]
    public void An_open_boss_shows_the_badge_and_its_cave_has_a_door_home()
    {
        Ask(Store.SendOpenCopyLeagueMsg);
        Assert.Equal((3, false), (Store.m_copyInfo.Count, Sees("UIMain/BossPush")));
        Ask(() => Store.SendCopyLeague(1));
        Assert.True(Sees("UIMain/BossPush"));

        Ask(() => Store.SendPreEnterCopyLeague(1));
        Until(() => Sent<c2gs_enter_league>().Count > 0);
        Wait(1);
        OnServer(session => session.Server.Shared<Fights>().Strike(session, session.Server.Shared<Population>().Entities.Single(e => e.Map == 70001), 500));
        Until(() => Store.m_currentDamage == 500);
        Tell("guild boss kill");
        Assert.Equal((2, false), (Store.m_copyInfo[1], Store.IsHaveOpenBoss));

        AutoRealize.instance.CloseAutoFight();
        AutoRealize.instance.WalkTo(new(70001, TransdoorsDefManager.GetTransdoorsInfo(70001)[70001]));
        Until(() => GameGlobalData.instance.mapData.m_mapID == 1001);
        Assert.Single(Sent<c2gs_enter_league>());
    }
}
