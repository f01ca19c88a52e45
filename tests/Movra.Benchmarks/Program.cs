using Movra.Benchmarks.Data;

// Usage: dotnet run -c Release --project tests/Movra.Benchmarks [GROUP]
(string Group, Action Run)[] groups = [("trees", TreeBenchmarks.Run)];
foreach (var (group, run) in groups)
{
    if (args.Length == 0 || args.Contains(group))
        run();
}
