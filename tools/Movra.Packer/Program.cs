using System.Diagnostics;
using Movra.Packer;
using Movra.Packer.Art;

if (args is not [var content, var output])
{
    Console.Error.WriteLine("usage: Movra.Packer CONTENT-FOLDER OUTPUT-FOLDER");
    return 2;
}

var clock = Stopwatch.StartNew();
// Waits until no other build is packing, because both would write the same files. This can take minutes on a slow
// machine.
Directory.CreateDirectory(output);
using var outputLock = OutputLock.Acquire(Path.Combine(output, "lock"), TimeSpan.FromMinutes(30));
var steps = new ContentPacker(Path.GetFullPath(content), Path.GetFullPath(output), BakeCache.SharedFolder).Pack();
foreach (var fault in steps.Errors)
    Console.Error.WriteLine(fault);
if (steps.ExecutedSteps.Count > 0)
    Console.WriteLine($"Packed the content: {steps.ExecutedSteps.Count} steps in {clock.Elapsed.TotalSeconds:0.0} s");
return steps.Errors.Count == 0 ? 0 : 1;
