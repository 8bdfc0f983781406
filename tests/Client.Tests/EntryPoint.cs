namespace Willowgate.Tests;

static class EntryPoint
{
    static int Main(string[] args) => args is [StartUp.Saver.Switch, var folder] ? StartUp.Saver.Run(folder) : TestRunning.TestRunner.Run(args);
}
