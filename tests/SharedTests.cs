using System.Reflection;
using Xunit.Abstractions;
using Xunit.Sdk;

// There is one engine in a process, so its tests take turns, and ./test uses the other cores by starting more processes.
[assembly: CollectionBehavior(DisableTestParallelization = true)]

namespace Testing;

/// <summary>
/// Lets several processes share one assembly's tests. Each goes through all of them, and runs those for which it is the first to make a
/// file in the folder that VELMORA_TEST_CLAIMS names; how many there are stands in FOLDER.count. Without that variable, a process runs them
/// all.
/// </summary>
public sealed class SharedTests(IMessageSink sink) : XunitTestFramework(sink)
{
    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assemblyName) =>
        new Executor(assemblyName, SourceInformationProvider, DiagnosticMessageSink);

    static string? Claims => Environment.GetEnvironmentVariable("VELMORA_TEST_CLAIMS") is { Length: > 0 } folder ? folder : null;

    static bool Claim(IXunitTestCase test)
    {
        if (Claims == null)
            return true;
        string file = Path.Join(Claims, test.UniqueID);
        try
        {
            new FileStream(file, FileMode.CreateNew, FileAccess.Write, FileShare.ReadWrite).Dispose();
            return true;
        }
        catch (IOException) when (File.Exists(file))
        {
            return false;
        }
    }

    sealed class Executor(AssemblyName name, ISourceInformationProvider source, IMessageSink diagnostics)
        : XunitTestFrameworkExecutor(name, source, diagnostics)
    {
        protected override async void RunTestCases(IEnumerable<IXunitTestCase> tests, IMessageSink sink, ITestFrameworkExecutionOptions options)
        {
            if (Claims != null)
                File.WriteAllText($"{Claims}.count", $"{tests.Count()}\n");
            using var runner = new Runner(TestAssembly, tests, DiagnosticMessageSink, sink, options);
            await runner.RunAsync();
        }
    }

    sealed class Runner(
        ITestAssembly assembly, IEnumerable<IXunitTestCase> tests, IMessageSink diagnostics, IMessageSink sink,
        ITestFrameworkExecutionOptions options) : XunitTestAssemblyRunner(assembly, tests, diagnostics, sink, options)
    {
        protected override async Task<RunSummary> RunTestCollectionAsync(
            IMessageBus bus, ITestCollection collection, IEnumerable<IXunitTestCase> cases, CancellationTokenSource cancel)
        {
            var summary = new RunSummary();
            foreach (var test in JobByJob(cases).Where(Claim))
                summary.Aggregate(await base.RunTestCollectionAsync(bus, collection, [test], cancel));
            return summary;
        }

        /// <summary>
        /// The tests of one class that play the same job follow one another, and each process begins with other jobs: so it has already made
        /// most of what the next test needs. Every theory has its jobs in their order.
        /// </summary>
        static IEnumerable<IXunitTestCase> JobByJob(IEnumerable<IXunitTestCase> cases)
        {
            // Any number of processes begin about as far apart as they can.
            double begin = int.TryParse(Environment.GetEnvironmentVariable("VELMORA_TEST_SHARE"), out int share) ? share * 0.618034 % 1 : 0;
            return cases.GroupBy(test => test.TestMethod.Method.Name).Select(theory => theory.ToArray())
                .SelectMany(theory => theory.Select((test, i) => (test, place: (double)i / theory.Length)))
                .OrderBy(each => (each.place + 1 - begin) % 1).Select(each => each.test);
        }
    }
}
