namespace Willowgate.PracticeServer;

sealed class CampFeature : IServerFeature
{
    internal sealed class Membership
    {
        public int Camp, Rank, Feats;
    }

    public void Register(Server server)
    {
        server.Furnishing += static (session, sample) =>
        {
            if (sample != SampleRole.New)
                Set(session, camp: 1, rank: 3, feats: 650);
        };
        server.Entering += static (session, property) =>
        {
            var member = session.Of<Membership>();
            (property.camp_id, property.military_rank, property.feats) = (member.Camp, member.Rank, member.Feats);
        };
        server.Reply<c2gs_camp_leader, gs2c_camp_leader>((_, _) => new()
        {
            leader_name_1 = server.Neighbours[1].Name, leader_name_2 = server.Neighbours[4].Name,
            leader_name_3 = server.Neighbours[13].Name, leader_name_4 = server.Neighbours[3].Name,
            leader_name_5 = server.Neighbours[9].Name, leader_name_6 = server.Neighbours[11].Name,
        });
        server.Command("camp", "sets the role's camp, military rank and feats", Set);
    }

    static void Set(Session session, int camp, int rank, int feats)
    {
        var member = session.Of<Membership>();
        session.Send(new gs2c_player_single_property { type = (int)Property_Type.CampID, value = member.Camp = camp });
        session.Send(new gs2c_player_single_property { type = (int)Property_Type.MilitaryRank, value = member.Rank = rank });
        session.Send(new gs2c_player_single_property { type = (int)Property_Type.Feats, value = member.Feats = feats });
    }
}
