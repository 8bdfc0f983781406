using Willowgate.PracticeServer;
using Willowgate.Tables;

namespace Willowgate.Gallery;

static class BossScenes
{
    [Scene("boss-window")]
    static void Window(Driver game)
    {
        game.Enter();
        game.Open<UIWorldBoss>();
    }

    [Scene("boss-window-vip")]
    static void Vip(Driver game)
    {
        Window(game);
        game.Press("UIWorldBoss/至尊首领");
        game.Press("UIWorldBoss/玄冰骨皇");
    }

    [Scene("boss-window-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        WorldBossManager.instance.typeList.Clear();
        game.Open<UIWorldBoss>();
    }

    [Scene("boss-notice")]
    static void Notice(Driver game)
    {
        game.Enter();
        game.Command("boss 80001 alive");
        game.Command("callboss 600");
        game.Until(Driver.IsOpen<UIWorldBossRefresh>);
    }

    /// <summary>Open, killed, chosen and locked.</summary>
    [Scene("boss-guild-rows")]
    static void GuildRows(Driver game)
    {
        const int ChosenRow = 2, MapNameSeconds = 4;
        game.Enter();
        game.Wait(MapNameSeconds, frame: 0.2);
        var list = new SceneObject("rows", Ui.Root!.Owner) { Layer = 5 };
        list.Add<Panel>().Depth = 5000;
        (GuildInfo.instance.m_level, GuildInfo.instance.m_copyInfo[1]) = (2, GuildInfo.BossKilled);
        foreach (var (index, boss) in ((int[])[2, 1, 2, 3]).Index())
        {
            var row = Assets.Load<Template>("Activities/MonsterItem")!.Clone(list).Get<MonsterItem>()!;
            row.Owner.Position = new(0, 170 - 112 * index, 0);
            row.SetData(boss);
            if (index == ChosenRow)
                row.UpdateChoose(new SceneObject("marker"));
        }
    }

    [Scene("donation")]
    static void Donation(Driver game)
    {
        game.Enter();
        game.Open<UIDonateRank>();
    }

    [Scene("donation-rewards")]
    static void Rewards(Driver game)
    {
        Donation(game);
        game.Press("UIDonateRank/排名奖励");
    }

    [Scene("donation-empty")]
    static void EmptyBoard(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("board 13 0");
        game.Open<UIDonateRank>();
    }

    [Scene("donation-hall")]
    static void Hall(Driver game)
    {
        game.Enter();
        ActivityManager.instance.SkipToRewardActivity(ActivityManager.instance.GetActivity(80055));
        game.Settle();
    }

    [Scene("donation-dialog")]
    static void Dialog(Driver game)
    {
        Hall(game);
        game.Press("UIRewardActivity/donation/donate");
    }
}

static class ActivityMapScenes
{
    [Scene("activity-map-feast")]
    static void Feast(Driver game) => Join(game, 8, seconds: 8);

    [Scene("activity-map-treasure")]
    static void Treasure(Driver game) => Join(game, 3);

    [Scene("activity-map-brawl")]
    static void Brawl(Driver game) => Join(game, 73);

    [Scene("activity-map-brawl-empty")]
    static void EmptyBrawl(Driver game)
    {
        Join(game, 67);
        game.Push(new gs2c_rank_open { type = 23 });
    }

    [Scene("activity-map-hunt")]
    static void Hunt(Driver game)
    {
        Join(game, 65);
        game.Push(new gs2c_get_award { can_yu = 1, gui_shu_name = "楚天阔" });
    }

    [Scene("activity-map-trial")]
    static void Trial(Driver game)
    {
        Join(game, 74);
        game.Command("score 600");
    }

    [Scene("activity-map-castle")]
    static void Castle(Driver game) => Join(game, 75);

    static void Join(Driver game, int activity, double seconds = 1)
    {
        game.Enter();
        game.Command($"activity {activity} open");
        GatewayClient.Inst.Send(new c2gs_pre_enter_map_activity { activity_id = activity });
        game.Until(() => GameGlobalData.instance.mapData.m_mapID == ActivityDefManager.GetDataByID(activity)!.m_mapId && !SceneHelper.bIsChangeScene);
        game.Wait(seconds, frame: 0.1);
    }
}
