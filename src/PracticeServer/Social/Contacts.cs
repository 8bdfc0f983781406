namespace Willowgate.PracticeServer;

/// <summary>A role's friends, friend requests, enemies and blacklist. All of them are neighbours.</summary>
public sealed class Contacts
{
    public List<Neighbour> Friends { get; } = [];
    public List<Neighbour> Requests { get; } = [];
    public List<Neighbour> Enemies { get; } = [];
    public List<Neighbour> Blacklist { get; } = [];
    public bool RefusesRequests { get; set; }

    /// <summary>Those whom a command has shown to this role as online or offline.</summary>
    public Dictionary<Neighbour, bool> Presence { get; } = [];

    public bool IsOnline(Neighbour neighbour) => Presence.GetValueOrDefault(neighbour, neighbour.IsOnline);

    /// <summary>In contact records, `camp_id` is the rebirth level.</summary>
    internal friend_info FriendInfo(Neighbour who) => new()
    {
        player_id = who.Id, name = who.Name, level = who.Level, career = who.Career, sex = who.Sex, fight = who.Power,
        camp_id = who.Rebirth, online = IsOnline(who) ? 1 : 0, leaguename = who.Guild,
    };

    internal army_info EnemyInfo(Neighbour who) => new()
    {
        player_id = who.Id, name = who.Name, level = who.Level, career = who.Career, sex = who.Sex, fight = who.Power,
        camp_id = who.Rebirth, online = IsOnline(who) ? 1 : 0, leaguename = who.Guild,
    };

    internal blacklistinfo BlacklistInfo(Neighbour who) => new()
    {
        playerId = who.Id, name = who.Name, level = who.Level, career = who.Career, sex = who.Sex, onLine = IsOnline(who) ? 1 : 0,
        reinlev = who.Rebirth, leaguename = who.Guild,
    };
}

static class SocialNeighbours
{
    extension(Neighbour neighbour)
    {
        public int Rebirth => neighbour.Of<GrowthState>().Rebirth;
    }

    extension(Session session)
    {
        /// <summary>For commands.</summary>
        public Neighbour NeighbourNamed(string name) => session.Server.Neighbours.Find(name)
            ?? throw new CommandException($"no such player; "
                + $"there are {string.Join(' ', session.Server.Neighbours.Select(other => other.Name))}");

        /// <summary>Where a neighbour stands in the town.</summary>
        public Cell CellOf(Neighbour neighbour) =>
            session.Server.Shared<Population>().Entities.FirstOrDefault(entity => entity.Id == neighbour.Id)?.At
                ?? MapGrids.StartCell(Travel.Town);
    }
}
