using System.Net;

namespace Willowgate.Tests;

static class EntryPoint
{
    static int Main(string[] args)
    {
        // Every test's server is on this machine, so a proxy that does not answer changes nothing.
        HttpClient.DefaultProxy = new WebProxy("http://127.0.0.1:9");
        if (args is [Apps.Saver.Switch, var folder])
            return Apps.Saver.Run(folder);
        if (args is [Apps.Saver.AccountSwitch, var shared, var name])
            return Apps.Saver.AddAccount(shared, name);
        // The first reset records the clean state, so it must come before any test.
        if (args is [TestRunning.TestWorker.Switch, ..])
            new ClientHost(ClientHost.Headless).Dispose();
        return TestRunning.TestRunner.Run(args);
    }
}
