namespace Willowgate.PracticeServer;

/// <summary>Moves a role to an older game server.</summary>
sealed class TransferFeature : IServerFeature
{
    const int Price = 1000, LeastLevel = 90;

    public void Register(Server server)
    {
        server.OnNpcOperation(NpcOperation.AskChangeServer, static (session, _) =>
            session.AnswerNpc(NpcResult.ServerChangeState, level: 1));
        server.OnNpcOperation(NpcOperation.ChangeServer, static (session, content) =>
        {
            if (!int.TryParse(content, out int target) || !MayMove(session, target))
                session.AnswerNpc(NpcResult.Invalid);
            else if (!session.TryPay(new Goods(Purse.Silver, Price)))
                session.AnswerNpc(NpcResult.CostNotEnough);
            else
                Move(session, target);
        });
        server.Command("moveto", "moves the role to another game server for nothing, such as 7, from which the ferryman can take it back",
            static (Session session, int target) =>
            {
                if (!LoginFeature.OpenServers.Contains(target))
                    throw new CommandException($"server {target} admits nobody; {string.Join(", ", LoginFeature.OpenServers)} do");
                if (!HasRoom(session, target))
                    throw new CommandException($"server {target} has {RolesFeature.MaxRoles} roles of this account already");
                Move(session, target);
            });
    }

    static bool MayMove(Session session, int target)
    {
        var role = session.Of<Role>();
        return target >= 1 && target < role.Server && target <= GlobalVariableDefManager.GetDataByID(1)?.m_transfer_service
            && HasRoom(session, target) && role.Level >= LeastLevel && role.Guild.Length == 0 && session.Of<Teams>().Own is null
            && session.Of<Mailbox>().Mails.All(mail => mail.read_state != Mailbox.Unread);
    }

    /// <summary>Beyond the list's last place nobody could choose the role again.</summary>
    static bool HasRoom(Session session, int target)
    {
        var role = session.Of<Role>();
        var roles = session.Server.Shared<Accounts>().Find(role.Owner)!.Roles;
        return roles.Count(other => other.Server == target && other != role) < RolesFeature.MaxRoles;
    }

    static void Move(Session session, int target)
    {
        var role = session.Of<Role>();
        role.Server = session.Server.Shared<Accounts>().Find(role.Owner)!.LastServer = target;
        session.AnswerNpc(NpcResult.ServerChanged);
    }
}
