using System.Collections;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Game.Tests.Alliance;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Lovers;
using Movra.Game.Tests.World;
using Raylib_cs;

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
        GlobalManager.instance.StartRoutine(Play(Environment.GetEnvironmentVariable(Bot.Variable)!));
    }

    private static IEnumerator Play(string stage)
    {
        // From then on steps are taken by the thread that the window belongs to.
        yield return Wait.Until(static () => WindowHost.Current != null);
        // A small picture is drawn four times as fast where there is no graphics card.
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") == null)
            Raylib.SetWindowSize(320, 512);
        yield return stage switch
        {
            WorldMapBot.Leave or WorldMapBot.Return => WorldMapBot.Play(stage),
            NeighbourBot.Stage => NeighbourBot.Play(),
            DefenderBot.Stage => DefenderBot.Play(),
            FounderBot.Stage => FounderBot.Play(),
            SuitorBot.Stage => SuitorBot.Play(),
            _ => Bot.Walk(stage),
        };
    }
}
