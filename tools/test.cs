#:property PublishAot=false
// Builds everything, checks the form of the code, runs all tests and closes with their sum.
using System.Diagnostics;
using System.Xml.Linq;

const string Results = "out/tests";
int passed = 0, failed = 0;

if (Directory.Exists(Results))
    Directory.Delete(Results, recursive: true);

if (Check("the build", "build", "Willowgate.slnx", "-c", "Release", "-v", "q", "--nologo")
    && Check("the content", "run", "--no-build", "-c", "Release", "--project", "tools/ContentBuilder"))
{
    Check("the form of the code (`dotnet format` mends it)", "format", "Willowgate.slnx", "--verify-no-changes", "--no-restore");

    bool ended = Run("test", "Willowgate.slnx", "--no-build", "-c", "Release", "--nologo", "--logger", "trx", "--results-directory", Results);
    int before = failed;
    foreach (string file in Directory.Exists(Results) ? Directory.GetFiles(Results, "*.trx") : [])
    {
        var results = XDocument.Load(file);
        var counters = results.Descendants().Single(e => e.Name.LocalName == "Counters");
        passed += (int)counters.Attribute("passed")!;
        failed += (int)counters.Attribute("executed")! - (int)counters.Attribute("passed")!;
        foreach (var said in results.Descendants().Where(e => e.Name.LocalName == "StdOut" && e.Parent?.Parent?.Name.LocalName == "UnitTestResult"))
            Console.WriteLine(said.Value.Trim());
    }
    // A run that broke off without naming a failed test has failed all the same.
    if (!ended && failed == before)
        failed++;
}

Console.WriteLine($"{passed} passed, {failed} failed");
return failed == 0 ? 0 : 1;

bool Check(string what, params string[] arguments)
{
    bool good = Run(arguments);
    if (good)
        passed++;
    else
        failed++;
    Console.WriteLine($"{(good ? "ok    " : "FAILED")} {what}");
    return good;
}

static bool Run(params string[] arguments)
{
    using var process = Process.Start("dotnet", arguments);
    process.WaitForExit();
    return process.ExitCode == 0;
}
