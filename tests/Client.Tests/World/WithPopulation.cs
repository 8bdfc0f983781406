using Willowgate.Tests.Config;

namespace Willowgate.Tests.World;

/// The world with the practice server's people, frame by frame. Time passes only when all that the server has said is heard:
/// a frame takes a millisecond here, so a socket's thread that must wait for its turn would be late by seconds of the game.
public abstract class WithPopulation : WithServer
{
    protected const double Frame = 1 / 30.0;

    int _timesHeard;

    protected WithPopulation()
    {
        ContentTables.Load();
        UIEventManager.instance.AddEvent<long>(UIEventEnum.PingChanged, OnServerTime);
    }

    void OnServerTime(long ping) => _timesHeard++;

    public override void Dispose()
    {
        UIEventManager.instance.RemoveEvent<long>(UIEventEnum.PingChanged, OnServerTime);
        CharacterManager.instance.Clear();
        IHeroUnit.Current = new NoHero();
        base.Dispose();
    }

    /// One frame on both sides. The server's time is its last word in it.
    protected void Step()
    {
        Server.Advance(Frame);
        Server.Invoke(() => Server.Sessions.Single(session => session.IsGame).SendServerTime());
        int told = Server.Record.Count(gs2c_servertime.Id);
        Until(() => _timesHeard >= told);
        App.Step(Frame);
    }

    protected void StepUntil(Func<bool> test, double seconds = 20)
    {
        for (double now = 0; !test(); now += Frame)
        {
            Assert.True(now < seconds, $"It did not happen within {seconds} s.");
            Step();
        }
    }
}
