using System.Numerics;

namespace Willowgate.PracticeServer;

sealed class SignInFeature : IServerFeature
{
    const int Serial = (int)SignInOrder.Serial, WrongDay = 1, CannotTake = 2;

    public void Register(Server server) => server.On<c2gs_get_sign_in_award>(static (session, request) =>
    {
        int code = session.Refusal != 0 ? session.Refusal
            : request.order > Serial ? TakeSerial(session, request.order - Serial) : Sign(session, request.order);
        session.Send(code == 0 && request.order > Serial
            ? new gs2c_continue_sign_in_award { order = request.order - Serial }
            : new gs2c_get_sign_in_award { order = request.order, ret_code = code });
        if (code == 0)
            PrizeRules.Report(session, Activity_Type.DaySign);
    });

    public static (PlayerValue, long)[] Values(Session session)
    {
        var book = session.Of<RewardBook>();
        return
        [
            (PlayerValue.SignedDays, book.SignedDays), (PlayerValue.DayOfMonth, session.Server.LocalTime.Day),
            (PlayerValue.SignedCount, CountOf(book)), (PlayerValue.SerialRewards, book.SerialRewards),
        ];
    }

    static int CountOf(RewardBook book) => BitOperations.PopCount((ulong)book.SignedDays);

    static int Sign(Session session, int day)
    {
        var book = session.Of<RewardBook>();
        if (day != session.Server.LocalTime.Day || SignInActivityDefManager.GetDataByID(day) is not { } row)
            return WrongDay;
        int times = row.m_vip_double > 0 && session.Of<Progress>()[Property_Type.VipLevel] >= row.m_vip_double ? 2 : 1;
        if ((book.SignedDays >> day & 1) != 0)
            return CannotTake;
        if (!session.Give(Goods.Parse(row.m_awardItems).Select(goods => goods with { Count = goods.Count * times })))
            return (int)PrizeResult.NoRoom;
        book.SignedDays |= 1L << day;
        return 0;
    }

    static int TakeSerial(Session session, int days)
    {
        var book = session.Of<RewardBook>();
        if (days > CountOf(book) || SignInActivityDefManager.GetDataByID(days) is not { m_c_awardItems.Length: > 0 } row)
            return WrongDay;
        if ((book.SerialRewards >> days & 1) != 0)
            return CannotTake;
        if (!session.Give(row.m_c_awardItems))
            return (int)PrizeResult.NoRoom;
        book.SerialRewards |= 1L << days;
        return 0;
    }
}
