using Xunit.Abstractions;

namespace Willowgate.Tests.WholeGame;

public sealed class HostileServerFloodTests(ITestOutputHelper output) : WithHostileServer
{
    const int MessagesInFlood = 20;

    /// <summary>Each adds a thing under an id of the server's, which stays until the server removes it or the role leaves.</summary>
    static readonly int[] s_keptForServer =
    [
        gs2c_look_info_monster.Id, gs2c_look_info_npc.Id, gs2c_look_info_player.Id, gs2c_look_info_item.Id, gs2c_look_info_trap.Id, gs2c_look_info_pet.Id,
        gs2c_create_player_ret.Id, gs2c_exchang_special_item_res.Id, gs2c_buffer_attach.Id, gs2c_friend_add.Id, gs2c_league_auction_add.Id,
        gs2c_army_add.Id, gs2c_mail_info.Id, gs2c_add_team_member.Id,
    ];

    readonly CollectionSizes _sizes = new();

    /// <summary>Each kind of message comes hundreds of times: the same ones again and again, and ever new ones.</summary>
    [Fact]
    public void No_list_grows_without_bound()
    {
        const int KindsInFlood = 31;
        Messages.IsFlooding = true;
        GoToLoginScreen();
        for (int run = 0; run <= LongRun.Times / 4; run++)
            foreach (var routes in Shuffled(Routes.Where(route => !LastWords.Contains(route.Id))).Chunk(KindsInFlood))
            {
                LogOut();
                Enter();
                Message[] same = [.. routes.Concat(routes).Select(Make)];
                CheckGrowth(routes, kinds => same.Where(message => kinds.Contains(message.Route)));
                CheckGrowth([.. routes.Where(route => !s_keptForServer.Contains(route.Id))], kinds => kinds.Select(Make));
            }
        output.WriteLine($"{SentCount} messages of {Routes.Length} kinds");
        Faults.AssertNone();
    }

    /// <summary>Where something grows flood after flood, the kinds are halved until one is left; that one must come to a limit.</summary>
    void CheckGrowth(MessageRoute[] routes, Func<MessageRoute[], IEnumerable<Message>> messagesOf)
    {
        const int BeyondAllLimits = 1200;
        var first = _sizes.Measure();
        var last = first;
        string[]? growing = null;
        for (int floods = 1; routes.Length == 1 || floods <= 2; floods *= 2)
        {
            for (int flood = 0; flood < floods; flood++)
                Flood(messagesOf(routes));
            var sizes = _sizes.Measure();
            growing = [.. CollectionSizes.Grown(last, sizes, floods * MessagesInFlood / 5).Where(list => growing?.Contains(list) != false)];
            last = sizes;
            if (growing.Length == 0)
                return;
            if (floods > 8 && CollectionSizes.Grown(first, last, BeyondAllLimits).Intersect(growing).Any())
                break;
        }
        if (routes.Length > 1)
        {
            foreach (var half in routes.Chunk((routes.Length + 1) / 2))
                CheckGrowth(half, messagesOf);
            return;
        }
        // Timers and animations may end first.
        Wait(70, frame: 0.2);
        var kept = CollectionSizes.Grown(first, _sizes.Measure(), BeyondAllLimits / 2).Intersect(growing!);
        Faults.Add(kept.Select(list => $"{(GameCode)routes[0].Id} makes {list} grow without bound"), LastSteps);
    }

    void Flood(IEnumerable<Message> messages)
    {
        for (int repeat = 0; repeat < MessagesInFlood; repeat++)
            foreach (var message in messages)
                Send(message);
        Step(0.2);
    }
}
