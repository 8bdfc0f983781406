namespace Willowgate.Tests;

/// <summary>The base of every test that touches the client: headless, reset, with the tables loaded and a clock that the test moves. A logged error
/// fails the test, unless the test takes it with `TakeErrors` or names it in `AllowErrors`. Field initializers run before the reset: what touches the
/// client belongs in the constructor.</summary>
public abstract class ClientTest(int width = 1280, int height = 720)
    : ClientHost(Headless with { Width = width, Height = height, Assemblies = [typeof(Game).Assembly, typeof(ClientTest).Assembly] });

/// <summary>The same with the whole game and a practice server. A test begins with `Enter`; `Driver` has the available actions. An unanswered request, or any
/// other protocol error that the server sees, fails it too.</summary>
public abstract class InGame : Driver
{
    protected InGame() : base(Headless) => WholeGame.LongRun.Prepare(this);
}
