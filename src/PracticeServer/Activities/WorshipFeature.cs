namespace Willowgate.PracticeServer;

/// <summary>The holders of the six titles, and three worships a day for each of the two halls. The last
/// one earns the activity's prize.</summary>
sealed class WorshipFeature : IServerFeature
{
    const int WorshipsPerDay = 3, ExperiencePerLevel = 200, Careers = 3;

    /// <summary>The activity, the operations that ask for the holders and that worship, the type of the answer with the
    /// count, and the slots that are held.</summary>
    sealed record Hall(int Activity, NpcOperation Ask, NpcOperation Worship, NpcValue Left, int[] Slots);

    sealed class Worships : Dictionary<Hall, int>;

    static readonly Hall s_own = new(62, NpcOperation.AskWorshipped, NpcOperation.Worship, NpcValue.WorshipsLeft, [1, 2, 3, 4, 5, 6]);
    static readonly Hall s_crossServer =
        new(72, NpcOperation.AskWorshippedCrossServer, NpcOperation.WorshipCrossServer, NpcValue.CrossServerWorshipsLeft, [1, 2, 4, 6]);

    public void Register(Server server)
    {
        foreach (var hall in (Hall[])[s_own, s_crossServer])
        {
            server.OnNpcOperation(hall.Ask, (session, _) => SendHolders(session, hall));
            server.OnNpcOperation(hall.Worship, (session, _) => Worship(session, hall));
            server.Entered += session => SendCount(session, hall);
            server.TimeChanged += session => SendCount(session, hall);
        }
    }

    static int Made(Session session, Hall hall) => session.Today<Worships>().GetValueOrDefault(hall);

    static void SendCount(Session session, Hall hall) => session.AnswerNpc(hall.Left, WorshipsPerDay - Made(session, hall));

    static void Worship(Session session, Hall hall)
    {
        int level = ActivityDefManager.GetDataByID(hall.Activity)?.m_level ?? 0;
        if (session.Of<Progress>().Level < level)
        {
            session.Tip($"达到{level}级方可参加");
            return;
        }
        if (Made(session, hall) < WorshipsPerDay)
        {
            session.Today<Worships>()[hall] = Made(session, hall) + 1;
            int experience = session.Of<Progress>().Level * ExperiencePerLevel;
            session.Of<Progress>().GainExperience(experience);
            // The hall covers the main screen, and with it the line of the gain.
            session.Tip($"膜拜成功，经验+{experience}");
            if (Made(session, hall) == WorshipsPerDay && ActivityDefManager.GetDataByID(hall.Activity) is { } activity)
                session.GiveOrMail(activity.m_des, ActivityRun.PrizeOf(session, activity));
        }
        SendCount(session, hall);
    }

    /// <summary>Slots 1 to 3 are the highest men of the three careers, 4 to 6 the women. Other servers have
    /// the players who are no neighbours.</summary>
    static void SendHolders(Session session, Hall hall)
    {
        var server = session.Server;
        var players = hall == s_own ? server.Neighbours : server.Shared<Boards>().Players.Except(server.Neighbours);
        var message = new gs2c_mobai_info();
        foreach (int slot in hall.Slots)
        {
            int career = (slot - 1) % Careers + 1, sex = slot <= Careers ? 1 : 0;
            if (players.Where(player => player.Career == career && player.Sex == sex).MaxBy(player => player.Level) is not { } holder)
                continue;
            var record = new gs2c_mobai_baseinfo { id = holder.Id, name = holder.Name, index = slot, car = career, sex = sex };
            record.player_equip_item.AddRange(RankingsFeature.GearOf(holder));
            message.players.Add(record);
        }
        session.Send(message);
    }
}
