using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class DailyPrizeTests : InHall
{
    const int Town = 1001, Chest = 3, Feast = 8, Siege = 10, Trial = 74, Castle = 75, HomeStone = 10002, Raider = 80013;
    const string Question = "UICommonHint/确定", Revival = "UICommonHint/回城复活";

    readonly Dictionary<string, Action> _ways;

    public DailyPrizeTests() => _ways = new()
    {
        ["exit"] = () => Send(new c2gs_pre_leave_copy_map()),
        ["scroll"] = () => ItemUse.Use(ItemManager.instance.GetPackageItemByConID(HomeStone)!),
        ["boss"] = () => BossTravel.Begin(WorldBossManager.instance.GetBossById(80001)!),
        ["call"] = () => NpcOperations.Send(NpcOperation.GoToMap, "1002,0,0"),
        ["activity"] = () => Join(Chest),
        ["role"] = () =>
        {
            Enter(SampleRole.Mage);
            Enter();
        },
        ["login"] = () =>
        {
            long key = ChoiceRoleData.instance.useKey;
            NetworkHelper.ReturnLogin(true, "");
            Until(() => ChoiceRoleData.instance.useKey != key && IsInWorld, 60);
        },
        ["line"] = () =>
        {
            Server.Command("drop node");
            Server.Command("drop 0");
            Wait(310, frame: 0.5);
            Server.Command("clear");
            Press(Question);
            Until(IsOpen<UILogin>);
            Enter();
        },
        ["death"] = () =>
        {
            // The ring that would raise him on the spot cools down.
            Command($"value 48 {Server.NowSeconds + 300}");
            Command("die");
            Until(() => Sees(Revival));
            Press(Revival);
        },
        ["close"] = () => Command($"activity {_activity} close"),
    };

    int _activity;

    static int Map => SceneHelper.bIsChangeScene ? 0 : GameGlobalData.instance.mapData.m_mapID;

    [Fact]
    public void What_the_hall_shows_comes_once_a_day_whichever_way_he_leaves()
    {
        (int Activity, string Way)[] visits =
        [
            (Chest, "role"), (Feast, "scroll"), (57, "exit"), (63, "login"), (64, "boss"), (65, "call"), (67, "boss"), (68, "role"), (73, "scroll"),
            (Siege, "exit"), (69, "close"), (Castle, "call"), (76, "boss"), (79, "activity"),
            .. _ways.Keys.Select(way => (Trial, way)),
        ];
        Enter();
        Assert.Equal(Catalogue.Data.Values.Where(record => record.mapId != 0).Select(record => record.id).Order(),
            visits.Select(visit => visit.Activity).Distinct().Order());
        List<string> faults = [];
        foreach (var (activity, way) in visits)
        {
            Command($"day {Server.Day + 1}");
            Command("value 50 0");
            foreach (string expected in (string[])["once", "never"])
            {
                var before = Held(activity);
                Join(activity);
                Do();
                if (expected == "once")
                    _ways[way]();
                else
                    Send(new c2gs_pre_leave_copy_map());
                Wait(0.5, frame: 0.1);
                AgreeIfAsked();
                Until(() => Map is not 0);
                Wait(1, frame: 0.1);
                var shown = ((DailyActivityDataBase)Catalogue.GetActivity(activity)!).props;
                var gained = Held(activity).Zip(before, static (now, then) => now - then);
                var due = shown.Where(IsItem).Select(prop => expected == "once" ? prop.number : 0L);
                if (!gained.SequenceEqual(due))
                    faults.Add($"{activity} {way} {expected}: {string.Join(' ', gained)}");
            }
        }
        Assert.Empty(faults);
    }

    void AgreeIfAsked()
    {
        if (Sees(Question))
            Press(Question);
    }

    static bool IsItem(PropData prop) => !Purse.IsCurrency(prop.id);

    static void Send(IMessage request) => GatewayClient.Inst.Send(request);

    List<long> Held(int activity)
    {
        var items = ((DailyActivityDataBase)Catalogue.GetActivity(activity)!).props.Where(IsItem).Select(static prop => prop.id).ToList();
        return OnServer(session => items.ConvertAll(session.CountOf));
    }

    void Join(int activity)
    {
        _activity = activity;
        Command($"activity {activity} open");
        Catalogue.SkipToDailyActivity(Catalogue.GetActivity(activity));
        Press("UIDailyActivity/m_button");
        AgreeIfAsked();
        int map = ActivityVisit.MapOf(ActivityDefManager.GetDataByID(activity)!);
        Until(() => Map == map && OnServer(session => session.Of<ActivityVisit>().Run is not null));
        Wait(0.5, frame: 0.1);
        AutoRealize.instance.CloseAutoFight();
    }

    /// What the activity's rules ask for. Nobody is left who could hurt him.
    void Do()
    {
        if (_activity is Feast or Castle)
            Wait(61, frame: 0.5);
        OnServer(session =>
        {
            foreach (var entity in session.Server.Shared<Population>().Entities.ToList())
                if (entity.Map == session.Of<RoleLocation>().Map && entity.CanBeFought
                    && (_activity != Siege || entity is WildMonster { Row.m_id: Raider }))
                    session.Server.Shared<Fights>().Strike(session, entity, 1_000_000);
        });
        Wait(0.5, frame: 0.1);
    }
}
