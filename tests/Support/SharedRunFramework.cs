using System.Reflection;
using Xunit.Abstractions;
using Xunit.Sdk;

namespace OVMod.Tests.Support;

/// <summary>Makes a class fixture for each value of the method's first argument, and not one for all its cases.</summary>
[AttributeUsage(AttributeTargets.Method)]
public sealed class OneFixtureForEachAttribute : Attribute;

/// <summary>
/// Lets several processes share the tests of a project. Each process goes through all tests, and runs those that it claims
/// first by creating a file in the folder of OVMOD_TEST_CLAIMS. Without that variable a process runs every test.
/// </summary>
public sealed class SharedRunFramework(IMessageSink diagnostics) : XunitTestFramework(diagnostics)
{
    private static readonly string? s_claims = Environment.GetEnvironmentVariable("OVMOD_TEST_CLAIMS");

    static SharedRunFramework() => Tools.ToolComponents.Register();

    protected override ITestFrameworkExecutor CreateExecutor(AssemblyName assemblyName) =>
        new Executor(assemblyName, SourceInformationProvider, DiagnosticMessageSink);

    private static bool Claim(IXunitTestCase test)
    {
        if (s_claims == null)
            return true;
        var path = Path.Combine(s_claims, test.UniqueID);
        try
        {
            File.Open(path, FileMode.CreateNew, FileAccess.Write, FileShare.ReadWrite).Dispose();
        }
        catch (IOException) when (File.Exists(path))
        {
            return false;
        }

        // The test script reads this name when the process crashes.
        File.WriteAllText(Path.Combine(Path.GetTempPath(), "last-test"), test.DisplayName);
        return true;
    }

    private static bool HasClassFixture(IXunitTestCase test) =>
        test.TestMethod.TestClass.Class.ToRuntimeType().GetInterfaces().Any(type => type.IsGenericType && type.GetGenericTypeDefinition() == typeof(IClassFixture<>));

    /// <summary>Tests with the same name here run one after another in one process.</summary>
    private static string ShareOf(IXunitTestCase test) => !HasClassFixture(test) ? test.UniqueID
        : test.TestMethod.TestClass.Class.Name + (test.TestMethod.Method.ToRuntimeMethod().IsDefined(typeof(OneFixtureForEachAttribute)) ? test.TestMethodArguments?[0] : "");

    private sealed class Executor(AssemblyName name, ISourceInformationProvider sources, IMessageSink diagnostics)
        : XunitTestFrameworkExecutor(name, sources, diagnostics)
    {
        protected override async void RunTestCases(IEnumerable<IXunitTestCase> tests, IMessageSink results, ITestFrameworkExecutionOptions options)
        {
            // A test without its own data folder must not share one with other processes.
            if (s_claims != null)
                App.DataPath = Directory.CreateTempSubdirectory("ovmod-data-").FullName;
            using var runner = new Runner(TestAssembly, tests, DiagnosticMessageSink, results, options);
            await runner.RunAsync();
        }
    }

    private sealed class Runner(ITestAssembly assembly, IEnumerable<IXunitTestCase> all, IMessageSink diagnostics, IMessageSink results, ITestFrameworkExecutionOptions options)
        : XunitTestAssemblyRunner(assembly, all, diagnostics, results, options)
    {
        /// <summary>Claims single tests; those that share a class fixture are claimed together.</summary>
        protected override async Task<RunSummary> RunTestCollectionAsync(IMessageBus bus, ITestCollection collection, IEnumerable<IXunitTestCase> tests, CancellationTokenSource cancel)
        {
            var summary = new RunSummary();
            var shares = tests.OrderBy(test => test.UniqueID, StringComparer.Ordinal).GroupBy(ShareOf);
            foreach (var share in shares)
                if (!cancel.IsCancellationRequested && Claim(share.First()))
                    summary.Aggregate(await base.RunTestCollectionAsync(bus, collection, share, cancel));
            return summary;
        }
    }
}
