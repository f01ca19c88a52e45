using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;

Log.Written += static (kind, text) => (kind >= LogKind.Error ? Console.Error : Console.Out).WriteLine($"{kind}: {text}");
var folders = new HostOptions
{
    DataFolder = Path.Combine(Environment.GetFolderPath(Environment.SpecialFolder.LocalApplicationData), "Movra"),
};
using var window = new WindowHost(new WindowOptions { Title = "Movra" }, folders);
GlobalManager.Launch();
window.Run();
