using System.Text.RegularExpressions;
using Movra.Engine.Drawing;
using Movra.Shot;

if (ShotOptions.Read(args) is not { } options)
{
    Console.Error.WriteLine(ShotOptions.Usage);
    return 2;
}
using var game = new SampleGame(new WindowOptions { Width = options.Width, Height = options.Height }, options.Language);
if (options.Folder is not { } folder)
    return TakeScreenshot(options.Name, options.Arguments, options.File) ? 0 : 1;

Directory.CreateDirectory(folder);
var screens = game.Screens.Where(screen => Regex.IsMatch(screen, options.ScreenPattern)).ToList();
var faultyCount = screens.Count(screen => !TakeScreenshot(screen, null, Path.Combine(folder, screen + ".png")));
Console.WriteLine($"{screens.Count} screens in {folder}, {faultyCount} broken");
return faultyCount == 0 ? 0 : 1;

bool TakeScreenshot(string name, string? arguments, string file)
{
    var faults = game.Show(name, arguments);
    game.SaveScreenshot(file);
    Console.WriteLine($"{name}: {(faults.Count == 0 ? "ok" : string.Join("\n    ", faults))}");
    return faults.Count == 0;
}
