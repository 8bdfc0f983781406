using Operation = Willowgate.PracticeServer.GuildsFeature.Operation;

namespace Willowgate.PracticeServer;

/// <summary>The typed command `guild`: what other members would do.</summary>
sealed class GuildCommands : IServerFeature
{
    enum Order { Apply, Quit, Role, Expel, Dissolve, Donate, Fund, Boss, Lot }

    const int ApplicantLevel = 60, DonatedFunds = 20_000;

    public void Register(Server server) => server.Command("guild",
        "apply|quit|donate NAME; role 0|1|2; expel; dissolve; fund N; boss open|enter|kill; lot add|outbid|sell", Run);

    static void Run(Session session, Order order, string value = "")
    {
        if (session.Of<Membership>() is not { Guild: { } guild, Member: { } self } membership)
            throw new CommandException("the hero has no guild");
        switch (order)
        {
            case Order.Apply: Apply(session.Server, guild, value); break;
            case Order.Quit: Remove(session.Server, guild, Operation.Leave, Named(guild, value)); break;
            case Order.Expel: Remove(session.Server, guild, Operation.Expel, self); break;
            case Order.Dissolve: GuildsFeature.Perform(session.Server, guild, Operation.Dissolve, guild.Leader); break;
            case Order.Role: SetRank(session.Server, guild, self, (GuildRank)Number(value, (int)GuildRank.Leader)); break;
            case Order.Boss: Boss(session, guild, value); break;
            case Order.Lot: GuildAuctionFeature.Type(session, guild.Lots, value); break;
            case Order.Fund:
                guild.Fund = Number(value, int.MaxValue);
                membership.PushRecord();
                break;
            case Order.Donate:
                guild.Tell($"{Named(guild, value).Name}为帮会捐献了{DonatedFunds}资金");
                guild.AddFund(DonatedFunds);
                guild.Send(new gs2c_devote_league { league_fund = guild.Fund });
                break;
        }
    }

    static int Number(string value, int most) =>
        int.TryParse(value, out int number) && number >= 0 && number <= most
            ? number
            : throw new CommandException($"a number from 0 to {most} is needed");

    static GuildMember Named(Guild guild, string name) =>
        guild.Members.Find(member => member.Name == name) ?? throw new CommandException($"the guild has no member \"{name}\"");

    static void Apply(Server server, Guild guild, string name)
    {
        if (name.Length == 0 || guild.Members.Concat(guild.Applicants).Any(member => member.Name == name))
            throw new CommandException("a name is needed that is neither a member's nor an applicant's");
        GuildsFeature.TakeApplication(server, guild, server.Neighbours.Find(name) is { Guild: "" } neighbour
            ? GuildMember.Of(neighbour)
            : server.Shared<Guilds>().MakeUp(ApplicantLevel, name));
    }

    static void Remove(Server server, Guild guild, Operation operation, GuildMember member)
    {
        StepDown(guild, member);
        GuildsFeature.Perform(server, guild, operation, member);
    }

    static void SetRank(Server server, Guild guild, GuildMember self, GuildRank rank)
    {
        if (rank == GuildRank.Leader)
        {
            GuildsFeature.HandOver(guild, self.Id);
            return;
        }
        StepDown(guild, self);
        GuildsFeature.Perform(server, guild, rank == GuildRank.ViceLeader ? Operation.Appoint : Operation.Dismiss, self);
    }

    /// <summary>A guild is never without a leader.</summary>
    static void StepDown(Guild guild, GuildMember member)
    {
        if (member.Rank == GuildRank.Leader)
            GuildsFeature.HandOver(guild,
                guild.Members.Find(other => other != member)?.Id ?? throw new CommandException("nobody else could lead the guild"));
    }

    static void Boss(Session session, Guild guild, string order)
    {
        string? refusal = null;
        switch (order, guild.Bosses.OpenBoss)
        {
            case ("open", _):
                refusal =
                GuildBossesFeature.Open(session, guild, guild.Bosses.States.FirstOrDefault(boss => boss.Value == 0).Key); break;
            case ("enter", { } id): refusal = GuildBossesFeature.Enter(session, guild, id); break;
            case ("kill", { } id): GuildBossesFeature.Kill(guild, id); break;
            default: throw new CommandException("usage: guild boss open|enter|kill; the last two need an open boss");
        }
        if (refusal is not null)
            throw new CommandException(refusal);
    }
}
