using Movra.Engine.Assets;
using Movra.Engine.Tests.Assets;

namespace Movra.Game.Tests;

/// <summary>Base class of tests that need the whole client, started without a window.</summary>
public abstract class GameTest : HostTest
{
    protected GameTest()
    {
        AssetStore.Current.Mount(Files);
        Files.Add("config/misc.json", """{"relogin_threshold":12,"arena_max_battle_time":120}""");
        LocalizationMgr.language = LocalizationMgr.DEFAULT_LANGUAGE;
        GlobalManager.Launch();
        Game = GlobalManager.instance;
        // Stops the client's startup routines, which would continue during the test. Startup and login have tests of
        // their own.
        Game.StopAllRoutines();
        Host.RunFrame(1 / 60f);
    }

    protected GlobalManager Game { get; }

    /// <summary>Files that override the client's own content.</summary>
    protected MemorySource Files { get; } = new();

    /// <summary>Creates the scene object that represents the player, with the given data, as after a login.</summary>
    protected SceneObject CreatePlayer(JsonTree data)
    {
        // Stops sending requests. There is no server, so the player's first requests would lock the screen until they
        // fail.
        GlobalManager.requestMgr.StopAllRoutines();
        var creation = Game.StartStepRoutine<SceneObject>(ObjectBuilder.CreateMainPlayer(data));
        for (var i = 0; i < 60 && !creation.isOver; i++)
            Host.RunFrame(1 / 60f);
        UINetworkLoading.Hide("");
        return creation.Value!;
    }

    public override void Dispose()
    {
        // Resets static state, which outlives the host and would affect other tests.
        ResourceManager.serverConfig = new JsonTree();
        ResourceManager.InitServerUrl();
        UIMain.GoMainCity();
        GlobalManager.IS_ANCIENT = GlobalManager.SELF_IN_ANCIENT = false;
        WorldController.ChangeAncientWorldOrNormalWorld(false);
        base.Dispose();
        GC.SuppressFinalize(this);
    }
}
