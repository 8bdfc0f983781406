namespace Willowgate.PracticeServer;

/// <summary>Owning and wearing titles.</summary>
public sealed class TitlesFeature : IServerFeature
{
    /// <summary>False when the role has the title already.</summary>
    public static bool Grant(Session session, int title)
    {
        if (!session.Of<GrowthState>().Titles.Add(title))
            return false;
        GrowthState.Recount(session);
        session.Send(new gs2c_get_title { title_id = title });
        SendList(session);
        return true;
    }

    public void Register(Server server)
    {
        server.Entering += static (session, property) => property.title = session.Of<GrowthState>().WornTitle;
        server.Entered += SendList;
        server.On<c2gs_open_title>(static (session, _) => SendList(session));
        server.On<c2gs_change_title>(Wear);
        server.OnUseItem(ItemUse_Type.Title, static use =>
        {
            use.Limit(1);
            return Grant(use.Session, use.Row.m_param1) || use.Refuse("已经拥有这个称号");
        });
        server.Command("title", "the hero gains this title", static (Session session, int id) =>
            _ = Grant(session, TitleDefManager.GetDataByID(id)?.m_id ?? throw new CommandException($"there is no title {id}")));
    }

    static void SendList(Session session)
    {
        var list = new gs2c_open_title();
        list.title_list.AddRange(session.Of<GrowthState>().Titles.Select(id => new title_infos { id = id, state = 1 }));
        session.Send(list);
    }

    static void Wear(Session session, c2gs_change_title request)
    {
        var state = session.Of<GrowthState>();
        if (request.title_id == 0
            || (state.Titles.Contains(request.title_id)
                && TitleDefManager.GetDataByID(request.title_id)?.m_type == (int)Title_Type.Wearable))
            session.Of<Progress>().Set(Property_Type.TitleId, state.WornTitle = request.title_id);
        else
            session.Tip("无法佩戴这个称号");
    }
}
