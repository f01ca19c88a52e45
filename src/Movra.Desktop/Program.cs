using Movra.Engine;
using Movra.Engine.Drawing;
using Movra.Game;

Log.Written += static (kind, text) => (kind >= LogKind.Error ? Console.Error : Console.Out).WriteLine($"{kind}: {text}");
using var window = new WindowHost(new WindowOptions { Title = "Movra" });
GlobalManager.Launch();
window.Run();
