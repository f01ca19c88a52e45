using System.Text.Json.Nodes;
using Movra.Engine;
using Movra.Game;
using Movra.Shot;

if (ShotOptions.Read(args) is not { } options)
{
    Console.Error.WriteLine(ShotOptions.Usage);
    return 2;
}
var samples = new Samples(Path.Combine(FindRoot(), "content", "samples"));
using var game = new SampleGame(options.Width, options.Height, samples);
if (options.Folder is not { } folder)
    return Shoot(options.Name, options.Arguments, options.File) ? 0 : 1;

Directory.CreateDirectory(folder);
var broken = 0;
var screens = Directory.EnumerateFiles(Path.Combine(GameHost.Current.Options.ContentFolder, "UI"), "*.xml").Select(file => Path.GetFileNameWithoutExtension(file))
    .Where(UIRegistry.IsScreen).Order(StringComparer.Ordinal).ToList();
foreach (var screen in screens)
{
    if (!Shoot(screen, null, Path.Combine(folder, screen + ".png")))
        broken++;
    UIMgr.instance.ResetAllUI();
}
Console.WriteLine($"{screens.Count} screens in {folder}, {broken} broken");
return broken == 0 ? 0 : 1;

bool Shoot(string name, string? arguments, string file)
{
    var sample = samples.Of(name);
    if (sample["player"] is JsonObject player)
        game.UsePlayer(player);
    using var check = new ScreenCheck();
    var ps = JsonTree.Parse(arguments ?? sample["args"]?.ToJsonString() ?? "{}") ?? new JsonTree();
    SceneObject? shown = null;
    if (UIRegistry.IsScreen(name))
        shown = UIMgr.instance.ShowUI(name, ps);
    else
        GlobalManager.instance.GotoState(name, ps);
    game.Run(1);
    game.SavePicture(file);
    var fine = sample["fine"]?.AsArray().Select(text => (string?)text) ?? [];
    var faults = check.Finish(shown).Except(fine).ToList();
    Console.WriteLine(faults.Count == 0 ? $"{name}: ok" : $"{name}: {string.Join("\n    ", faults)}");
    if (sample["player"] != null)
        game.UsePlayer(null);
    return faults.Count == 0;
}

static string FindRoot()
{
    for (var folder = AppContext.BaseDirectory; folder != null; folder = Path.GetDirectoryName(folder))
        if (Directory.Exists(Path.Combine(folder, "content", "UI")) && Directory.Exists(Path.Combine(folder, "src")))
            return folder;
    throw new DirectoryNotFoundException("the content folder isn't above the program");
}
