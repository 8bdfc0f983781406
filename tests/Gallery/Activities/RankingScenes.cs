namespace Willowgate.Gallery;

static class RankingScenes
{
    [Scene("ranking")]
    static void Levels(Driver game)
    {
        game.Enter();
        game.Open<UIRankingList>();
    }

    [Scene("ranking-menu")]
    static void PowerWithMenu(Driver game)
    {
        Levels(game);
        game.Press("UIRankingList/warriorPower");
        game.Press("UIRankingList/row#4");
    }

    [Scene("ranking-empty")]
    static void Empty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("board 7 0");
        game.Open<UIRankingList>();
    }

    [Scene("ranking-contest")]
    static void Contest(Driver game)
    {
        game.Enter();
        ActivityManager.instance.SkipToRewardActivity(ActivityManager.instance.GetActivity(131));
        game.Wait(1);
    }

    [Scene("ranking-recharge")]
    static void Recharge(Driver game)
    {
        game.Enter();
        game.Open<UIRechargeRanking>();
    }

    [Scene("ranking-recharge-empty")]
    static void RechargeEmpty(Driver game)
    {
        game.Enter(SampleRole.New);
        game.Command("activity 47 end");
        game.Push(new gs2c_rushval_rank_info());
        game.Open<UIRechargeRanking>();
    }

    [Scene("worship")]
    static void Worship(Driver game)
    {
        game.Enter();
        game.Open<UIMobai>();
        game.Press("UIMobai/card2/worship");
    }

    [Scene("worship-cross-server")]
    static void CrossServerWorship(Driver game)
    {
        game.Enter();
        game.Open<UIMobai>().SetCommand("72");
        game.Wait(1);
    }

    [Scene("arena")]
    static void Arena(Driver game)
    {
        game.Enter();
        game.Open<UIArena>();
    }

    [Scene("arena-empty")]
    static void ArenaEmpty(Driver game)
    {
        Arena(game);
        game.Push(new gs2c_open_arena());
        game.Wait(0.2);
    }

    [Scene("arena-fight")]
    static void ArenaFight(Driver game)
    {
        Arena(game);
        game.Press("UIArena/opponent2/challenge");
        game.Until(() => game.Sent<c2gs_mirror_use_skill>().Count > 1);
        game.Wait(0.3);
    }
}
