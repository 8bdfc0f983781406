namespace Willowgate.PracticeServer;

/// <summary>What the main screen and the settings ask for: PK mode, thresholds, a monster's owner,
/// a summon, and the gifts of NPCs.</summary>
sealed class MainScreenFeature : IServerFeature
{
    const int ThresholdCount = 6, GiftCoins = 1000, SampleStack = 20;
    const int RandomStone = 51, TownStone = 10002;

    sealed class State
    {
        public List<int> Thresholds = [];

        /// <summary>The monster whose owner the client asked for last.</summary>
        public long Target;
    }

    sealed class Gift
    {
        public bool IsTaken;
    }

    public void Register(Server server)
    {
        server.Furnishing += Furnish;
        server.Entering += static (session, property) =>
        {
            property.hpSetting.AddRange(ThresholdsOf(session));
            property.pk_state = (int)Math.Max(session.Of<Progress>()[Property_Type.PkState], 1);
        };
        server.On<c2gs_quick_item_set>(SetThresholds);
        server.On<c2gs_change_pk_state>(SetPkMode);
        server.Ignore<c2gs_trade_require>();
        server.Ignore<c2gs_change_line>();
        server.OnNpcOperation(NpcOperation.MainScreenShown, static (_, _) => { });
        server.OnNpcOperation(NpcOperation.Heal, static (session, _) =>
        {
            var progress = session.Of<Progress>();
            progress.Set(Property_Type.Hp, progress.MaxHealth);
            progress.Set(Property_Type.Mp, progress.MaxMana);
        });
        server.OnNpcOperation(NpcOperation.TakeDailyGift, GiveDailyGift);
        server.OnNpcOperation(NpcOperation.AskMonsterOwner, static (session, monster) =>
        {
            session.Of<State>().Target = long.TryParse(monster, out long id) ? id : 0;
            SendOwner(session);
        });

        server.Command("power", "sets the hero's power", static (Session session, int power) =>
        {
            CommandException.ThrowIfOutside(power, 0, int.MaxValue);
            session.Of<Progress>().Set(Property_Type.FightPower, power);
        });
        server.Command("owner", "that neighbour owns the selected monster", static (Session session, string name) =>
        {
            var neighbour = session.Server.Neighbours.Find(name) ?? throw new CommandException($"there is no neighbour {name}");
            (TargetOf(session) ?? throw new CommandException("no monster is selected")).FirstAttacker = neighbour.Id;
            SendOwner(session);
        });
        server.Command("rally", "somebody calls the hero to that place", static (Session session, string name, int map, int x, int z) =>
            session.Send(new gs2c_get_string_value { value = $"1;{name};{map};{x};{z}" }));
    }

    static void Furnish(Session session, SampleRole sample)
    {
        if (sample == SampleRole.New)
            return;
        foreach (int item in (int[])[Flight.Shoe, RandomStone, TownStone])
            if (SampleStack - session.CountOf(item) is > 0 and var missing)
                session.Give(new Goods(item, (int)missing));
    }

    static IEnumerable<properity> ThresholdsOf(Session session) =>
        session.Of<State>().Thresholds.Select(static percent => new properity { id = percent });

    static void SetThresholds(Session session, c2gs_quick_item_set request)
    {
        if (request.hp.Count == ThresholdCount && request.hp.TrueForAll(static entry => entry.id is >= 0 and <= 100))
            session.Of<State>().Thresholds = request.hp.ConvertAll(static entry => entry.id);
        var reply = new gs2c_quick_item_set();
        reply.hp.AddRange(ThresholdsOf(session));
        session.SendSurely(reply);
    }

    static void SetPkMode(Session session, c2gs_change_pk_state request)
    {
        var map = MapDefManager.GetDataByID(session.Of<RoleLocation>().Map)?.Kind;
        if (request.pk_state is < 1 or > 5 || map is Map_Type.Feast or Map_Type.SandCityWar or Map_Type.TeamTower)
            session.Tip("当前地图不能切换该模式");
        else if (request.pk_state == (int)MainCharacterPkPattern.PkPattern_Faction && session.Of<Role>().Guild.Length == 0)
            session.Tip("你还没有加入帮会");
        else
            session.Of<Progress>().Set(Property_Type.PkState, request.pk_state);
    }

    static void GiveDailyGift(Session session, string npc)
    {
        if (session.Today<Gift>().IsTaken)
        {
            session.Tip("今天已经领过了，明天再来吧");
            return;
        }
        session.Today<Gift>().IsTaken = true;
        session.Give(new Goods(Purse.Coin, GiftCoins));
    }

    static WildMonster? TargetOf(Session session) =>
        session.Server.Shared<Population>().Entities.OfType<WildMonster>()
            .FirstOrDefault(monster => monster.Id == session.Of<State>().Target);

    static void SendOwner(Session session)
    {
        long owner = TargetOf(session) is { Health: > 0 } monster ? monster.FirstAttacker : 0;
        string? name = session.Server.Neighbours.Find(owner)?.Name
            ?? session.Server.Playing.FirstOrDefault(other => other.Role == owner)?.Of<Role>().Name;
        session.Send(new gs2c_monster_belong { playerid = owner, playername = name ?? "" });
    }
}
