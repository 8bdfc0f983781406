namespace Engine.Tests;

static class EntryPoint
{
    static int Main(string[] args) => TestRunning.TestRunner.Run(args);
}
