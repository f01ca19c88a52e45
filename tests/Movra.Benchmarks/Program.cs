/*
 * Runs the benchmark groups named on the command line, or all of them if there are no arguments.
 * Groups run one after another in the order of the table, whatever the order of the arguments.
 */
using Movra.Benchmarks.Core;
using Movra.Benchmarks.Data;
using Movra.Benchmarks.Drawing;
using Movra.Benchmarks.Engine;
using Movra.Benchmarks.Resources;
using Movra.Benchmarks.Server;
using Movra.Benchmarks.Ui;
using Movra.Benchmarks.Net;
using Movra.Benchmarks.Widgets;
using Movra.Benchmarks.World;

// Usage: tools/bench [GROUP ...]
(string Group, Action Run)[] groups =
[
    ("trees", TreeBenchmarks.Run),
    ("templates", TemplateBenchmarks.Run),
    ("widgets", WidgetBenchmarks.Run),
    ("screens", ScreenBenchmarks.Run),
    ("heroes", HeroBenchmarks.Run),
    ("lists", ListBenchmarks.Run),
    ("town", TownBenchmarks.Run),
    ("battle", BattleBenchmarks.Run),
    ("map", MapBenchmarks.Run),
    ("ticks", TickBenchmarks.Run),
    ("start", StartBenchmark.Run),
    ("memory", MemoryBenchmark.Run),
    ("socket", SocketBenchmarks.Run),
    ("server", ServerBenchmarks.Run),
    ("marches", MarchBenchmarks.Run),
    ("physics", PhysicsBenchmarks.Run),
];
foreach (var (group, run) in groups)
{
    // Prints the names only if --list is the sole argument. A name that isn't in the table matches
    // nothing and is ignored.
    if (args is ["--list"])
        Console.WriteLine(group);
    else if (args.Length == 0 || args.Contains(group))
        run();
}
