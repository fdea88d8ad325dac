using BenchmarkDotNet.Running;

// dotnet run -c Release --project tests/Benchmarks -- --filter '*Motion*'
BenchmarkSwitcher.FromAssembly(typeof(Program).Assembly).Run(args);
