namespace Willowgate.PracticeServer;

/// A role's teleports by the flying shoe item.
public sealed class Flight : RoleState
{
    public const int Shoe = 40000004;

    bool IsFree => GlobalVariableDefManager.GetDataByID(1) is { } row && Cells.Numbers(row.m_flyshoe) is [[var vip, var level]]
        && (Session.Of<Progress>()[Property_Type.VipLevel] >= vip || Session.Of<Progress>().Level >= level);

    internal bool TryAnnounce(c2gs_pre_transfer_shoes request)
    {
        var reason = (FlightReason)request.use_type;
        if (reason == FlightReason.ToWorldBoss)
            return Session.Server.Shared<WorldBosses>().TryTravel(Session, request.use_id);
        bool isRoute = reason is > 0 and <= FlightReason.Task or FlightReason.ToLinkedPosition;
        var cell = isRoute ? Ground.FromWire(request.x, request.y) : new(request.x, request.y);
        int price = reason is FlightReason.ToBoss or FlightReason.ToMap ? 2 : isRoute && reason != FlightReason.Task && !IsFree ? 1 : 0;
        if (!Session.Of<Travel>().MayEnter(request.map_data_id))
            return false;
        if (cell != default && !Ground.IsFree(request.map_data_id, MapGrids.FreeCellNear(request.map_data_id, cell)))
            return Refuse("目标点不可行走");
        if (Session.CountOf(Shoe) < price)
            return Refuse("小飞鞋不足");
        Session.Of<Travel>().Announce(TravelKind.Shoes, request.map_data_id, cell == default ? null : cell,
            arrived: () => Session.TryPay(new Goods(Shoe, price)));
        return true;
    }

    bool Refuse(string reason)
    {
        Session.Tip(reason);
        return false;
    }
}
