using System.Collections;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Game.Tests.Alliance;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Lovers;
using Movra.Game.Tests.World;
using Raylib_cs;

/// <summary>
/// Starts a bot inside the client. The runtime finds this class by its name if DOTNET_STARTUP_HOOKS names this
/// assembly.
/// </summary>
internal static class StartupHook
{
    public static void Initialize() => Log.Written += OnLog;

    private static void OnLog(LogSeverity severity, string text)
    {
        // The client logs this line first, and can run coroutines from then on.
        if (!text.StartsWith("screen size", StringComparison.Ordinal))
            return;
        Log.Written -= OnLog;
        GlobalManager.instance.StartRoutine(Play(Environment.GetEnvironmentVariable(Bot.ScenarioVariable)!));
    }

    private static IEnumerator Play(string scenario)
    {
        // Waits for the window. From then on, coroutines run on the window's thread.
        yield return Wait.Until(static () => WindowHost.Current != null);
        // Makes the window small unless screenshots are taken. Without a graphics card, this is four times as fast.
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") == null)
            Raylib.SetWindowSize(320, 512);
        yield return scenario switch
        {
            WorldMapBot.LeaveScenario or WorldMapBot.ReturnScenario => WorldMapBot.Play(scenario),
            NeighbourBot.Scenario => NeighbourBot.Play(),
            DefenderBot.Scenario => DefenderBot.Play(),
            FounderBot.Scenario => FounderBot.Play(),
            SuitorBot.Scenario => SuitorBot.Play(),
            _ => Bot.Play(scenario),
        };
    }
}
