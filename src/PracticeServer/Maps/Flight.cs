namespace Willowgate.PracticeServer;

/// <summary>A role's teleports by the flying shoe item.</summary>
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
        var (map, cell) = (request.map_data_id, isRoute ? Ground.FromWire(request.x, request.y) : new Cell(request.x, request.y));
        // It leads through a door, as the way on foot does.
        if ((isRoute || reason == FlightReason.ToCell) && MapsFeature.DoorAt(map, cell, cellsBeside: 0) is { } door)
            (map, cell) = (door.m_desMapId, MapsFeature.ExitOf(door) ?? default);
        int price = reason is FlightReason.ToBoss or FlightReason.ToMap ? 2 : isRoute && reason != FlightReason.Task && !IsFree ? 1 : 0;
        if (!Session.Of<Travel>().MayEnter(map))
            return false;
        if (cell != default && !Ground.IsFree(map, MapGrids.FreeCellNear(map, cell)))
            return Refuse("目标点不可行走");
        if (Session.CountOf(Shoe) < price)
            return Refuse("小飞鞋不足");
        Session.Of<Travel>().Announce(TravelKind.Shoes, map, cell == default ? null : cell,
            arrived: () => Session.TryPay(new Goods(Shoe, price)));
        return true;
    }

    bool Refuse(string reason)
    {
        Session.Tip(reason);
        return false;
    }
}
