/*
 * Runs xUnit tests class by class, as standard input asks for them. Run takes a class name, lets
 * the discoverer find its cases, runs those that match the filter and prints a closing mark. One
 * object serves as message sink and as both sets of options, so OnMessage hears from both phases:
 * it collects cases in _found, prints results and releases _done when a phase ends. Run waits on
 * _done after starting either phase, because the results arrive through messages and not as return
 * values.
 */
using Xunit.Abstractions;
using Xunit.Sdk;

namespace TestRunning;

/// <summary>A child process of `TestRunner`: reads class names from its input, runs their tests with xUnit and reports in marked lines.</summary>
sealed class TestWorker : Xunit.LongLivedMarshalByRefObject, IMessageSink, ITestFrameworkDiscoveryOptions, ITestFrameworkExecutionOptions
{
    public const string Switch = "--worker", Started = "##started ", Passed = "##passed", Failed = "##failed", ClassEnded = "##ended";
    const int MostStackLines = 14;

    readonly List<ITestCase> _found = [];
    readonly SemaphoreSlim _done = new(0);
    /// <summary>
    /// With this option xUnit calls the sink directly instead of through a queue on another thread.
    /// </summary>
    readonly Dictionary<string, object?> _options = new() { ["xunit.execution.SynchronousMessageReporting"] = true };

    public static bool Matches(string test, string name) => test.Contains(name, StringComparison.OrdinalIgnoreCase);

    public static int Run(string[] names)
    {
        var assembly = typeof(TestWorker).Assembly;
        var worker = new TestWorker();
        using var framework = new XunitTestFramework(worker);
        var discoverer = framework.GetDiscoverer(Reflector.Wrap(assembly));
        var executor = framework.GetExecutor(assembly.GetName());
        while (Console.ReadLine() is { } type)
        {
            worker._found.Clear();
            discoverer.Find(type, includeSourceInformation: false, worker, worker);
            worker._done.Wait();
            // An empty filter lets every case through. Otherwise "bagtests.add" selects the method
            // Adds of the class Tests.BagTests, since case is ignored and a part of the name is
            // enough.
            var wanted = worker._found.Where(test => names.Length == 0 || names.Any(name => Matches($"{type}.{test.TestMethod.Method.Name}", name)));
            executor.RunTests([.. wanted], worker, worker);
            worker._done.Wait();
            Console.WriteLine(ClassEnded);
        }
        // Failed tests do not change this code; they show in the marked lines.
        return 0;
    }

    public bool OnMessage(IMessageSinkMessage message)
    {
        switch (message)
        {
            case ITestCaseDiscoveryMessage found:
                _found.Add(found.TestCase);
                break;
            case ITestStarting starting:
                // A display name may contain line breaks from test data, which would split the
                // marked line.
                Console.WriteLine(Started + starting.Test.DisplayName.ReplaceLineEndings(" "));
                break;
            case ITestPassed passed:
                Console.WriteLine(passed.Output + Passed);
                break;
            case IFailureInformation failure:
                Console.WriteLine($"{Describe(failure)}\n{(message as ITestFailed)?.Output}{Failed}");
                break;
            case IDiscoveryCompleteMessage or ITestAssemblyFinished:
                _done.Release();
                break;
        }
        return true;
    }

    static string Describe(IFailureInformation failure)
    {
        // System frames are dropped before the limit is applied, so they do not use up the 14
        // lines.
        var stack = (ExceptionUtility.CombineStackTraces(failure) ?? "").Split('\n').Where(line => !line.Contains(" at System.", StringComparison.Ordinal));
        return string.Join('\n', [ExceptionUtility.CombineMessages(failure), .. stack.Take(MostStackLines)]);
    }

    /// <summary>
    /// An unset option yields the type's default, null for a nullable type, which makes xUnit use
    /// its own default.
    /// </summary>
    public T GetValue<T>(string name) => _options.TryGetValue(name, out object? value) ? (T)value! : default!;

    public void SetValue<T>(string name, T value) => _options[name] = value;
}
