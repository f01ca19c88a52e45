using Movra.Game;
using Movra.Game.Tests.Alliance;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Lovers;
using Movra.Game.Tests.World;

/// <summary>
/// The runtime calls this, by its name, in a program that a test has started with this assembly as
/// DOTNET_STARTUP_HOOKS.
/// </summary>
internal static class StartupHook
{
    public static void Initialize() => Log.Written += Begin;

    private static void Begin(LogKind kind, string text)
    {
        // The first line of a client that is ready for step routines.
        if (!text.StartsWith("screen size", StringComparison.Ordinal))
            return;
        Log.Written -= Begin;
        var stage = Environment.GetEnvironmentVariable(Road.Variable)!;
        GlobalManager.instance.StartRoutine(stage switch
        {
            Campaigner.Leave or Campaigner.Return => Campaigner.Play(stage),
            Neighbour.Stage => Neighbour.Play(),
            Defender.Stage => Defender.Play(),
            Founder.Stage => Founder.Play(),
            Suitor.Stage => Suitor.Play(),
            _ => Road.Walk(stage),
        });
    }
}
