using System.Collections;
using Movra.Engine.Drawing;
using Movra.Game;
using Movra.Game.Tests.Alliance;
using Movra.Game.Tests.City;
using Movra.Game.Tests.Lovers;
using Movra.Game.Tests.World;
using Raylib_cs;

/// <summary>
/// Starts a bot in the real program. The runtime finds this class by its name if DOTNET_STARTUP_HOOKS names this
/// assembly.
/// </summary>
internal static class StartupHook
{
    public static void Initialize() => Log.Written += OnLog;

    private static void OnLog(LogKind kind, string text)
    {
        // The client logs this line first, and can run step routines from then on.
        if (!text.StartsWith("screen size", StringComparison.Ordinal))
            return;
        Log.Written -= OnLog;
        GlobalManager.instance.StartRoutine(Play(Environment.GetEnvironmentVariable(Bot.StageVariable)!));
    }

    private static IEnumerator Play(string stage)
    {
        // Once there is a window, step routines run on its thread.
        yield return Wait.Until(static () => WindowHost.Current != null);
        // Without a graphics card, a small window is drawn four times as fast.
        if (Environment.GetEnvironmentVariable("MOVRA_PICTURES") == null)
            Raylib.SetWindowSize(320, 512);
        yield return stage switch
        {
            WorldMapBot.LeaveStage or WorldMapBot.ReturnStage => WorldMapBot.Play(stage),
            NeighbourBot.Stage => NeighbourBot.Play(),
            DefenderBot.Stage => DefenderBot.Play(),
            FounderBot.Stage => FounderBot.Play(),
            SuitorBot.Stage => SuitorBot.Play(),
            _ => Bot.Play(stage),
        };
    }
}
