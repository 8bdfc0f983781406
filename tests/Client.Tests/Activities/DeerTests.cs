using Willowgate.PracticeServer;

namespace Willowgate.Tests.Activities;

public sealed class DeerTests : InGame
{
    [Fact]
    public void The_deer_gives_its_prize_once_a_day_to_a_role_that_comes_near()
    {
        const int Deer = 80066, PrizeItem = 20204;
        Enter();
        Command("map 1002");
        long before = OnServer(session => session.CountOf(PrizeItem));
        long Gained()
        {
            Wait(2.2, frame: 0.1);
            return OnServer(session => session.CountOf(PrizeItem)) - before;
        }
        Assert.Equal(0, Gained());

        var place = Cells.Numbers(NpcDefManager.data[Deer].m_des)[0];
        OnServer(session => session.Of<RoleLocation>().At = new(place[1] + 2, place[2]));
        Assert.Equal(1, Gained());
        Command("day 6");
        Assert.Equal(2, Gained());
    }
}
