namespace Willowgate.PracticeServer;

/// A role's teleports by the flying shoe item. They are paid on arrival.
public sealed class Flight : RoleState
{
    public const int Shoe = 40000004;

    const int ForTask = 4, ToWorldBoss = 6, ToBoss = 7, ToMap = 8;

    int _price;

    bool IsFree => GlobalVariableDefManager.GetDataByID(1) is { } row && Cells.Numbers(row.m_flyshoe) is [[var vip, var level]]
        && (Session.Of<Progress>()[Property_Type.VipLevel] >= vip || Session.Of<Progress>().Level >= level);

    internal bool TryAnnounce(c2gs_pre_transfer_shoes request)
    {
        if (request.use_type == ToWorldBoss)
        {
            _price = 0;
            return Session.Server.Shared<WorldBosses>().TryTravel(Session, request.use_id);
        }
        bool isRoute = request.use_type is >= 1 and <= 4;
        var cell = isRoute ? Ground.FromWire(request.x, request.y) : new(request.x, request.y);
        int price = request.use_type is ToBoss or ToMap ? 2 : isRoute && request.use_type != ForTask && !IsFree ? 1 : 0;
        if (!Session.Of<Travel>().MayEnter(request.map_data_id))
            return false;
        if (cell != default && !Ground.IsFree(request.map_data_id, MapGrids.FreeCellNear(request.map_data_id, cell)))
            return Refuse("目标点不可行走");
        if (Session.CountOf(Shoe) < price)
            return Refuse("小飞鞋不足");
        _price = price;
        Session.Of<Travel>().Announce(TravelKind.Shoes, request.map_data_id, cell == default ? null : cell);
        return true;
    }

    internal void Complete(int map)
    {
        Session.Of<Travel>().Complete(TravelKind.Shoes, map);
        if (_price > 0)
            Session.TryPay(new Goods(Shoe, _price));
        _price = 0;
    }

    /// The flight will not take place.
    internal void Forget() => _price = 0;

    bool Refuse(string reason)
    {
        Session.Tip(reason);
        return false;
    }
}
